#pragma once
#include "engine/ui/controls.h"
#include "game/progression/achievements/unlockable_mode.h"
#include "game/ui/widgets/object_enable.h"

namespace turnsong {

class OneTimeClick;
class SomethingWentWrong;

// The sign of a way to play in the hub. `mode` is all that it is told: the rest stands in the mode's row of the table. It is
// seen while the mode is switched on, and opens it.
class ModeSign : public ObjectEnableController {
public:
    GameMode mode = GameMode::FreePlay;

protected:
    void Start() override;
    std::string RemoteKey() const override {
        const std::string_view flag = ModeOf(mode).flag;
        return flag.empty() ? ObjectEnableController::RemoteKey() : std::string(flag);
    }

    FIELDS(ModeSign, ObjectEnableController, mode)
};

// Sits beside the button of a way to play that opens with the story. While that is closed, a press tells what is
// missing. One that opens meanwhile is seen when the scene starts anew, and has a mark until the player looked at it.
class ModeLocker : public Component {
public:
    // set in the scene
    Ref<Object> lockIcon;
    Ref<OneTimeClick> newMark;
    Ref<SomethingWentWrong> modeWarning; // or else the scene's

    void ShowLockedWarning();

protected:
    void Start() override;
    virtual GameMode Mode() const { return object->Need<ModeSign>().mode; }

private:
    void MarkAsNew(Button&);

    FIELDS(ModeLocker, Component, lockIcon, newMark, modeWarning)
    OPERATIONS(ShowLockedWarning)
};

class ChallengeModeLocker : public ModeLocker {
    GameMode Mode() const override { return GameMode::Challenge; }
    FIELDS(ChallengeModeLocker, ModeLocker)
};
class CharacterTestModeLocker : public ModeLocker {
    GameMode Mode() const override { return GameMode::CharacterTest; }
    FIELDS(CharacterTestModeLocker, ModeLocker)
};
class CharacterTestV2ModeLocker : public ModeLocker {
    GameMode Mode() const override { return GameMode::CharacterTestV2; }
    FIELDS(CharacterTestV2ModeLocker, ModeLocker)
};
class NodeUpModeLocker : public ModeLocker {
    GameMode Mode() const override { return GameMode::FreePlayNoteUp; }
    FIELDS(NodeUpModeLocker, ModeLocker)
};
class ShottingGameModeLocker : public ModeLocker {
    GameMode Mode() const override { return GameMode::FreePlayShottingGame; }
    FIELDS(ShottingGameModeLocker, ModeLocker)
};
class PlinkaroModeLocker : public ModeLocker {
    GameMode Mode() const override { return GameMode::PlinkaroFreePlay; }
    FIELDS(PlinkaroModeLocker, ModeLocker)
};
class TwoZorbelModeLocker : public ModeLocker {
    GameMode Mode() const override { return GameMode::TwoZorbel; }
    FIELDS(TwoZorbelModeLocker, ModeLocker)
};

}
