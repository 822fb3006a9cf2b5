#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// A panel that asks one of the services for something, and stays until the answer has come.
class AskingPanel : public Component {
public:
    std::vector<Ref<Button>> buttons; // set in the scene: all that wait with it, also the way back

    void Hide() { object->SetActive(false); }

protected:
    void Open(); // unless another one is open: who has two thumbs opens only one
    void Wait(bool isNow);
    bool IsWaiting() const { return isWaiting; }
    void Disable() override { Wait(false); } // another scene came

private:
    bool isWaiting = false;

    FIELDS(AskingPanel, Component, buttons)
    OPERATIONS(Hide)
};

}
