#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// A panel that sends a request to an online service, and stays open until the response has arrived.
class RequestPanel : public Component {
public:
    std::vector<Ref<Button>> buttons; // set in the template; disabled during a request, so include the back button

    void Hide() { object->SetActive(false); }

protected:
    void Open(); // does nothing if another panel is open, because two thumbs can tap two buttons at the same time
    void Wait(bool isNow);
    bool IsWaiting() const { return isWaiting; }
    // Otherwise the loading sign would stay if the scene changes during a request.
    void Disable() override { Wait(false); }

private:
    bool isWaiting = false;

    FIELDS(RequestPanel, Component, buttons)
    OPERATIONS(Hide)
};

}
