#pragma once
#include "engine/base/signal.h"
#include "engine/ui/controls.h"
#include "game/catalogue/reward_data.h"
#include <deque>

namespace turnsong {

class CharacterResource;
class RewardReceivedPopup;

// Gives rewards to the player, and shows them one after the other. Mark a reward as claimed in the frame in which you
// give it: both are then saved together, unless something calls Settings::Save in between.
//
//     RewardSystem::ins->HandleReceivedRewards(week.rewards);
class RewardSystem : public Component {
public:
    // `ins` works like a pointer to the RewardSystem, which is created on first use, and kept from scene to scene.
    struct Shared {
        RewardSystem* operator->() const;
    };
    static constexpr Shared ins{};

    // Gives rewards immediately. They are shown after those that were received earlier.
    void HandleReceivedReward(IReward&);
    void HandleReceivedRewards(const Rewards&);
    void ClaimReward(std::shared_ptr<RewardData>); // the same, for buttons and other events in scenes

    // Stores a reward that is given later, when a wheel has stopped or a notice is shown. If the game is closed
    // before that, the player gets it at the next start.
    void StoreForLater(IReward&);
    bool GiveStored(IReward&);       // false if it was already given
    void GiveStored(const Rewards&); // gives those that weren't given yet

    // Downloads the current lists of cosmetic items, so that new ones can be won. Does this only once per start of the
    // game.
    Routine CheckAndDownloadResources();

    // Whether the player would get anything from this reward now.
    bool CanGive(IReward&) const;

    void ShowAsReward(const std::string& prefix, const CharacterResource& bought); // for an item that the player bought
    void ShowRewardReceivedPopup(); // shows the next item in the queue; call this only while none is shown
    bool IsShowing() const;
    void PutOnShown(); // equips the item that is shown

    Signal<> onItemsChanged; // raised when the player gets any reward other than coins

protected:
    void Wake() override;

private:
    struct Piece { // a received item, as the popup shows it
        std::shared_ptr<Picture> icon;
        std::string message, amountText, descriptionText;
        CheckedPtr<CharacterResource> toWear; // null if it can't be equipped
        std::string prefix;                   // the kind of `toWear`
    };

    void FollowScene(const std::string& scene);
    Routine ShowAboveItsPage();
    void GiveAllStored(); // gives the rewards that were still stored when the game was closed
    void Grant(IReward&);
    RewardReceivedPopup* PopupForScreen();

    bool isResourceDownloadStarted = false;
    std::deque<Piece> popupQueue; // the oldest first
    Piece shown;
    Ref<RewardReceivedPopup> rewardReceivedPopup, rewardReceivedLandscapePopup;

    FIELDS(RewardSystem, Component)
    OPERATIONS(ClaimReward)
};

}
