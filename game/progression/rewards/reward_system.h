#pragma once
#include "engine/base/signal.h"
#include "engine/ui/controls.h"
#include "game/catalogue/reward_data.h"
#include <deque>

namespace turnsong {

class CharacterResource;
class RewardReceivedPopup;

// Gives the player what he has earned, and shows it piece by piece. Whoever hands something out calls it; what a frame
// changes is stored together, so a claim and its rewards stay together if nothing is saved in between.
//
//     RewardSystem::ins->HandleReceivedRewards(week.rewards);
class RewardSystem : public Component {
public:
    // Made when it is first asked for, and kept from then on.
    struct Shared {
        RewardSystem* operator->() const;
    };
    static constexpr Shared ins{};

    // The player's at once. What was received earlier is shown first.
    void HandleReceivedReward(IReward&);
    void HandleReceivedRewards(const Rewards&);

    // The player's from now on, but handed out later, when a wheel has stopped or a notice is shown. If the game is
    // closed before that, he has it at the next start.
    void Owe(IReward&);
    bool HandOver(IReward&);                                                    // false: it wasn't owed any more
    void Celebrate(const std::string& prefix, const CharacterResource& bought); // shows it like a reward
    void HandOver(const Rewards&);                                              // several

    // Fetches newer things to wear, once in a run of the game, so that all of them can be won.
    Routine CheckAndDownloadResources();

    // Whether it would give him something now.
    bool CanGive(IReward&) const;

    void ShowRewardReceivedPopup(); // the next piece, if none is shown
    bool IsShowing() const;
    void PutOnShown(); // what was just received

    Signal<> onItemsChanged; // tickets, and what can be worn

protected:
    void Wake() override;

private:
    struct Piece { // one thing received, as it is shown
        std::shared_ptr<Picture> icon;
        std::string message, amountText, descriptionText;
        std::shared_ptr<CharacterResource> toWear; // if it can be worn at once
        std::string prefix;                        // of its kind
    };

    void FollowScene(const std::string& scene);
    Routine ShowAboveItsPage();
    void HandOverAll(); // what an earlier run of the game still owes
    void Grant(IReward&);
    RewardReceivedPopup* PopupForScreen();

    bool isResourceDownloadStarted = false;
    std::deque<Piece> popupQueue; // the oldest first
    Piece shown;
    Ref<RewardReceivedPopup> rewardReceivedPopup, rewardReceivedLandscapePopup;

    FIELDS(RewardSystem, Component)
};

}
