#pragma once
#include "engine/base/signal.h"
#include "engine/ui/controls.h"
#include "game/progression/achievements/challenge_achievement.h"

namespace turnsong {

// A task of a challenge, on the road map.
class ChallengeAchievementItemController : public Component {
public:
    // set in the template
    Ref<Image> icon; // pale until the task is solved or skipped
    Ref<Label> txtTitle, txtDifficulty;
    Ref<Object> byPassIcon, collectedIcon; // signs for a task that was skipped with an advert, and for a solved one
    Ref<Button> closed;                    // covers a locked task; a touch explains why it is locked

    Signal<std::shared_ptr<ChallengeAchievement>> OnPlayingChallengeEvent;

    void Show(std::shared_ptr<ChallengeAchievement>, const std::string& challengeId, bool isLocked);
    void OnClick() { OnPlayingChallengeEvent.Invoke(achievement); }
    void OnClickClosed();

private:
    std::shared_ptr<ChallengeAchievement> achievement;

    FIELDS(ChallengeAchievementItemController, Component, icon, txtTitle, txtDifficulty, byPassIcon, collectedIcon,
           closed)
    OPERATIONS(OnClick, OnClickClosed)
};

}
