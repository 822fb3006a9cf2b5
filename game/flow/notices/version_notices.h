#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Demands an update once the player has cleared the first story weeks; the configuration says how many of them.
class NoticeForceUpdateController : public Component {
public:
    Ref<Object> container; // set in the scene: the visible part

    void OnUpdateNow();

protected:
    void Start() override;

private:
    FIELDS(NoticeForceUpdateController, Component, container)
    OPERATIONS(OnUpdateNow)
};

// Asks players in certain countries to write to the developers.
class NoticeContactAdmin : public Component {
public:
    Ref<Object> bg; // set in the scene: the visible part

protected:
    void Start() override;

private:
    FIELDS(NoticeContactAdmin, Component, bg)
};

class GameVersionInfo : public Component {
public:
    Ref<Label> gameVersionText; // set in the scene

protected:
    void Start() override;

private:
    FIELDS(GameVersionInfo, Component, gameVersionText)
};

}
