#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Asks for an update that must be made, once the player has cleared as many weeks of the story as the makers say.
class NoticeForceUpdateController : public Component {
public:
    Ref<Object> container; // set in the scene: all that is seen

    void OnUpdateNow();

protected:
    void Start() override;

private:
    FIELDS(NoticeForceUpdateController, Component, container)
    OPERATIONS(OnUpdateNow)
};

// Asks players in some countries to write to the makers.
class NoticeContactAdmin : public Component {
public:
    Ref<Object> bg; // set in the scene: all that is seen

protected:
    void Start() override;

private:
    FIELDS(NoticeContactAdmin, Component, bg)
};

// Tells which version of the game this is.
class GameVersionInfo : public Component {
public:
    Ref<Label> gameVersionText; // set in the scene

protected:
    void Start() override;

private:
    FIELDS(GameVersionInfo, Component, gameVersionText)
};

}
