#pragma once
#include "engine/base/asset.h"
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Picture;
}

namespace turnsong {
using namespace engine;

// What a reward gives. From UNLOCK_CHARACTER_BF on, the UNLOCK_ types give the item `specialRewardId`, or `num` random
// items of that kind if `specialRewardId` is empty.
enum class RewardType {
    UNLOCK_SONG_FREE_PLAY, // the first six give nothing
    UNLOCK_SONG_PLINKARO,
    UNLOCK_SONG_SHOOTING_GAME,
    UNLOCK_SONG_TWO_ZORBEL,
    UNLOCK_SONG_CHARACTER_TEST,
    UNLOCK_SONG_RANDOM_MODE,
    UNLOCK_CHARACTER_BF, // the player's singer
    UNLOCK_CHARACTER_GF, // a companion
    UNLOCK_CHARACTER_OP,
    UNLOCK_NOTE,
    UNLOCK_BACKGROUND, // a song's stage, which can then be chosen for other songs
    UNLOCK_MUSIC_SONG,
    GET_COIN,
    GET_ITEM, // tickets
    UNLOCK_TOUCH_EFFECT,
    UNLOCK_COMBO_TEXT,
    UNLOCK_HEALTH_BAR,
    UNLOCK_WEEK,
};
NAMED_VALUES(RewardType, UNLOCK_SONG_FREE_PLAY, UNLOCK_SONG_PLINKARO, UNLOCK_SONG_SHOOTING_GAME, UNLOCK_SONG_TWO_ZORBEL,
             UNLOCK_SONG_CHARACTER_TEST, UNLOCK_SONG_RANDOM_MODE, UNLOCK_CHARACTER_BF, UNLOCK_CHARACTER_GF,
             UNLOCK_CHARACTER_OP, UNLOCK_NOTE, UNLOCK_BACKGROUND, UNLOCK_MUSIC_SONG, GET_COIN, GET_ITEM,
             UNLOCK_TOUCH_EFFECT, UNLOCK_COMBO_TEXT, UNLOCK_HEALTH_BAR, UNLOCK_WEEK)

// Something that the player can receive. RewardSystem grants it.
class RewardData : public Asset {
public:
    std::string id;
    RewardType rewardType = RewardType::GET_COIN;
    int num = 1; // amount of coins or tickets, or number of items that are unlocked
    std::string title, description;
    std::vector<std::string> descriptions; // one for each language; if there are none, `description` is translated
    std::string specialRewardId;           // the id of the item to give; empty for random ones. For tickets see ItemId
    std::shared_ptr<Picture> icon;

    RewardData() = default;
    RewardData(std::string id, RewardType type, int num) : id(std::move(id)), rewardType(type), num(num) {}

    std::string Description() const; // in the player's language
    // The ticket that GET_ITEM gives
    const std::string& ItemId() const { return specialRewardId.empty() ? id : specialRewardId; }

    FIELDS(RewardData, Asset, id, rewardType, num, title, description, descriptions, specialRewardId, icon)
};

using IReward = const RewardData; // for code that only shows or grants rewards
using Rewards = std::vector<std::shared_ptr<RewardData>>;

// Returns whether all rewards exist and no amount is negative. Otherwise logs a fault in the owner's field.
bool AreValid(const Rewards&, const Asset& owner, const std::string& field);

// Rewards that are handed out one after another.
class ListRewardData : public Asset {
public:
    Rewards listRewardData;

    FIELDS(ListRewardData, Asset, listRewardData)
};

// A kind of ticket. Turning a wheel costs tickets; songs give some.
class ItemMaster : public Asset {
public:
    std::string id;
    std::shared_ptr<Picture> icon;

    FIELDS(ItemMaster, Asset, id, icon)
};

// Tickets that the player received for a song.
struct GachaItemData {
    std::shared_ptr<ItemMaster> itemMaster;
    int num = 0;
};

}
