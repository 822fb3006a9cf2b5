#pragma once
#include "engine/ui/scroll.h"
#include "game/modes/challenge/challenge_item_controller.h"

namespace turnsong {

// The road map of challenges: a page of the hub and of the result screen, or a scene of its own. It is rebuilt whenever
// it opens. Branches don't join again: a challenge that several others lead to appears below each of them.
class ChallengeController : public Component {
public:
    // set in the template
    CheckedPtr<ChallengeRoadMap> challengeRoadMap;
    Ref<Object> rootContainer; // parent of the first challenge, in the scroll view
    TemplateWith<"ChallengeItemController"> singleChallengePrefab;
    TemplateWith<"RectArea"> forkChallengePrefab; // holds branches side by side
    Ref<ChallengeAchievementDetail> challengeAchievementDetail;
    Ref<ScrollView> scrollContainer;

    void Show() { object->SetActive(true); }
    void OnBack(); // returns to the hub; only for the map's own scene, which has a back button

protected:
    void Enable() override;
    void Step() override;

private:
    using NodePosition = ChallengeItemController::NodePosition;

    void BuildBranch(Object& parent, const std::vector<ChallengePtr>&, bool isOpen);
    void BuildFork(Object& parent, const std::vector<ChallengePtr>&, bool isOpen);
    Object& AddNode(Object& parent, const ChallengePtr&, NodePosition, bool isOpen);
    void RememberScrollPosition();
    void RestoreScrollPosition();

    bool scrollRestoreDone = false;

    FIELDS(ChallengeController, Component, challengeRoadMap, rootContainer, singleChallengePrefab, forkChallengePrefab,
           challengeAchievementDetail, scrollContainer)
    OPERATIONS(OnBack)
};

}
