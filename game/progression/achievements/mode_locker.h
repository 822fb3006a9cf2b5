#pragma once
#include "engine/ui/controls.h"
#include "game/progression/achievements/unlockable_mode.h"
#include "game/ui/widgets/object_enable.h"

namespace turnsong {

class OneTimeClick;
class SomethingWentWrong;

// The button of a game mode in the hub, visible while the mode is switched on. Content only sets `mode`; all the rest
// is in the table of modes.
class ModeSign : public ObjectEnableController {
public:
    GameMode mode = GameMode::FreePlay;

protected:
    void Start() override;
    std::string RemoteKey() const override {
        const std::string_view flag = ModeOf(mode).remoteKey;
        return flag.empty() ? ObjectEnableController::RemoteKey() : std::string(flag);
    }

    FIELDS(ModeSign, ObjectEnableController, mode)
};

// Belongs to the button of a game mode that the story unlocks. While the mode is locked, a press explains how to unlock
// it. After that, the button has a mark until the player has pressed it. If the mode is unlocked while the scene is
// open, the button changes only when the scene is loaded again.
class ModeLocker : public Component {
public:
    // set in the template
    Ref<Object> lockIcon;
    Ref<OneTimeClick> newMark;
    Ref<SomethingWentWrong> modeWarning; // if null, another panel in the scene is used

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
