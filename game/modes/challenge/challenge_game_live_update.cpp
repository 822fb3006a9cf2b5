#include "game/modes/challenge/challenge_game_live_update.h"
#include "engine/base/register.h"
#include "game/gameplay/run/game_controller.h"
#include "game/progression/achievements/challenge.h"
#include "game/progression/activity/game_activity_center.h"

namespace turnsong {

void ChallengeGameLiveUpdate::Start() {
    GameActivityCenter::Instance().Register(*this);
    Show({});
}

void ChallengeGameLiveUpdate::Gone() { GameActivityCenter::Instance().Unregister(*this); }

// Ignores activities of an earlier run, which may still be pending.
bool ChallengeGameLiveUpdate::Accepts(const GameActivity& news) const {
    const auto* progress = dynamic_cast<const MatchProgressActivity*>(&news);
    return progress && GameController::THIS && progress->Recorder == TheRun().matchRecorder;
}

void ChallengeGameLiveUpdate::Handle(const GameActivity& news) {
    Show(*static_cast<const MatchProgressActivity&>(news).Recorder);
}

void ChallengeGameLiveUpdate::Show(const MatchRecorder& record) {
    const auto& task = PlayingChallenge::Instance().achievement;
    txtChallengeGameInformation->text = task ? task->DescribeFiltersForRecord(record) : "";
}

REGISTER(ChallengeGameLiveUpdate)

}
