#pragma once
#include "engine/scene/component.h"

namespace turnsong {
using namespace engine;

// For buttons that lead to the game's page in the app store. They are hidden if there is no such page.
class UiUtil : public Component {
public:
    void OpenStore();
    void NoticeAndOpenStore(); // asks first

protected:
    void Start() override;

private:
    FIELDS(UiUtil, Component)
    OPERATIONS(OpenStore, NoticeAndOpenStore)
};

}
