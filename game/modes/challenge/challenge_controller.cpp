#include "game/modes/challenge/challenge_controller.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "engine/ui/layout.h"
#include "game/core/debug_log.h"
#include "game/core/objects/scene_object_extensions.h"
#include "game/flow/scene_controller.h"
#include "game/flow/sub_screen.h"

namespace turnsong {

constexpr float glideTime = 1;    // seconds to scroll to where the player left the map
constexpr float branchSpace = 16; // space between two branches, in units

void ChallengeController::Enable() {
    CommonExtensions::DestroyAllChildren(*rootContainer);
    if (const ChallengePtr start = challengeRoadMap->StartChallenge()) BuildBranch(*rootContainer, {start}, true);
    scrollContainer->content->object->Need<Layout>().Arrange();
}

void ChallengeController::OnBack() {
    SubScreen.Delete(SceneController::SCENE_MODE_SELECT());
    object->NeedAbove<SceneController>().LoadScene(SceneController::SCENE_MODE_SELECT());
}

// ---- building the map

void ChallengeController::BuildBranch(Object& parent, const std::vector<ChallengePtr>& list, bool isOpen) {
    if (!list.empty()) DebugLog::Log("{}", list.front()->id);
    if (list.size() > 1) return BuildFork(parent, list, isOpen);
    for (const ChallengePtr& only : list)
        BuildBranch(AddNode(parent, only, NodePosition::Alone, isOpen), only->nextChallenges, only->IsGotOver());
}

// The branches share the fork's width, and the fork is as high as its highest branch.
void ChallengeController::BuildFork(Object& parent, const std::vector<ChallengePtr>& list, bool isOpen) {
    Object& fork = *Instantiate(*forkChallengePrefab->object, &parent);
    const float share = 1 / float(list.size());
    float height = 0;
    for (const ChallengePtr& one : list) {
        const NodePosition position = one == list.front()  ? NodePosition::Left
                                      : one == list.back() ? NodePosition::Right
                                                           : NodePosition::Center;
        Object& branch = AddNode(fork, one, position, isOpen);
        BuildBranch(branch, one->nextChallenges, one->IsGotOver());
        RectArea& area = branch.Need<RectArea>();
        area.anchorMax.x = share;
        area.sizeDelta.x = -branchSpace * (1 - share);
        branch.Need<Layout>().Arrange();
        height = std::max(height, area.Size().y);
    }
    RectArea& whole = fork.Need<RectArea>();
    whole.SetSize({whole.Size().x, height});
}

// A challenge can appear several times, but is open only below a challenge that the player has passed. So `CanPlay` is
// set again for each node.
Object& ChallengeController::AddNode(Object& parent, const ChallengePtr& challenge, NodePosition position, bool isOpen) {
    Object& made = *Instantiate(*singleChallengePrefab->object, &parent);
    auto& node = made.Need<ChallengeItemController>();
    challenge->CanPlay = isOpen;
    node.Show(challenge, position, *challengeAchievementDetail);
    node.OnChallengeItemClickedEvent.Add(this, [this] { RememberScrollPosition(); });
    return made;
}

// ---- scroll position

void ChallengeController::RememberScrollPosition() {
    PlayingChallenge::Instance().verticalMapScrollValue = scrollContainer->Position().y;
}

void ChallengeController::Step() {
    if (!std::exchange(scrollRestoreDone, true) && PlayingChallenge::Instance().challenge) RestoreScrollPosition();
}

// Scrolls smoothly to where the player left the map, and stops if the player scrolls.
void ChallengeController::RestoreScrollPosition() {
    const float from = scrollContainer->Position().y, to = PlayingChallenge::Instance().verticalMapScrollValue;
    Animate(this, glideTime, [this, from, to, isLeft = true](float t) mutable {
        isLeft = isLeft && !scrollContainer->IsMoving();
        if (isLeft) scrollContainer->SetPosition({0, Lerp(from, to, t)});
    });
}

REGISTER(ChallengeController)

}
