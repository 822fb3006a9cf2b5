#pragma once
#include "engine/scene/template.h"
#include "game/modes/challenge/challenge_achievement_detail.h"

namespace turnsong {

// A challenge on the road map, with a row for each of its tasks.
class ChallengeItemController : public Component {
public:
    // Position among the challenges that follow the same one
    enum class NodePosition { Alone, Left, Center, Right };

    // set in the template
    Ref<Image> left, right; // connecting lines to the neighbours
    Ref<Object> bottom;     // connecting line to the next challenges
    Ref<Object> challengeAchievementContainer;
    TemplateWith<"ChallengeAchievementItemController"> challengeAchievementPrefab;
    Ref<Object> lockObject;

    Signal<> OnChallengeItemClickedEvent; // called before a task's panel opens

    void Show(ChallengePtr, NodePosition, ChallengeAchievementDetail&);

private:
    void AddRow(const std::shared_ptr<ChallengeAchievement>&, bool isLocked);
    void OnAchievementRowPlay(const std::shared_ptr<ChallengeAchievement>&);

    ChallengePtr shownChallenge;
    Ref<ChallengeAchievementDetail> detailPanel;

    FIELDS(ChallengeItemController, Component, left, right, bottom, challengeAchievementContainer,
           challengeAchievementPrefab, lockObject)
};

}
