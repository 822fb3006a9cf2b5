#include "game/modes/challenge/challenge_item_controller.h"
#include "engine/base/register.h"
#include "game/modes/challenge/challenge_achievement_item.h"

namespace turnsong {

void ChallengeItemController::Show(ChallengePtr challenge, NodePosition position, ChallengeAchievementDetail& panel) {
    shownChallenge = std::move(challenge);
    detailPanel = &panel;
    const bool isLocked = shownChallenge->Locked();
    left->isVisible = position == NodePosition::Center || position == NodePosition::Right;
    right->isVisible = position == NodePosition::Center || position == NodePosition::Left;
    lockObject->SetActive(isLocked);
    bottom->SetActive(shownChallenge->HasNextChallenge());
    for (const auto& task : shownChallenge->challengeAchievements) AddRow(task, isLocked);
}

void ChallengeItemController::AddRow(const std::shared_ptr<ChallengeAchievement>& task, bool isLocked) {
    Object* made = Instantiate(*challengeAchievementPrefab->object, challengeAchievementContainer.Get());
    auto& row = made->Need<ChallengeAchievementItemController>();
    row.Show(task, shownChallenge->id, isLocked);
    row.OnPlayingChallengeEvent.Add(this, [this](const auto& touched) { OnAchievementRowPlay(touched); });
}

void ChallengeItemController::OnAchievementRowPlay(const std::shared_ptr<ChallengeAchievement>& task) {
    OnChallengeItemClickedEvent.Invoke();
    detailPanel->Show(shownChallenge, task);
}

REGISTER(ChallengeItemController)

}
