#pragma once
#include "engine/ui/controls.h"
#include "game/progression/record/play_activities.h"

namespace turnsong {

// Shows the goals of the current task during the song, and the progress of each.
class ChallengeGameLiveUpdate : public Component, public IGameActivityHandler {
public:
    Ref<Label> txtChallengeGameInformation; // set in the scene

    bool Accepts(const GameActivity&) const override;
    void Handle(const GameActivity&) override;

protected:
    void Start() override;
    void Gone() override;

private:
    void Show(const MatchRecorder&);

    FIELDS(ChallengeGameLiveUpdate, Component, txtChallengeGameInformation)
};

}
