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

// Those that unlock something give the thing that `specialRewardId` names, or else `num` others of their kind.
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
    UNLOCK_BACKGROUND, // a song's stage, for other songs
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
    int num = 1; // coins, tickets, or how many things are unlocked
    std::string title, description;
    std::vector<std::string> descriptions; // by language, where the table of texts isn't enough
    std::string specialRewardId;           // the one thing that it gives: an id of its kind
    std::shared_ptr<Picture> icon;

    RewardData() = default;
    RewardData(std::string id, RewardType type, int num) : id(std::move(id)), rewardType(type), num(num) {}

    std::string Description() const; // in the player's language
    const std::string& ItemId() const { return specialRewardId.empty() ? id : specialRewardId; } // of tickets

    FIELDS(RewardData, Asset, id, rewardType, num, title, description, descriptions, specialRewardId, icon)
};

using IReward = const RewardData; // as those see it who show or grant it
using Rewards = std::vector<std::shared_ptr<RewardData>>;

// Whether all of them are there and none takes something away; else the log tells whose field it is.
bool AreSound(const Rewards&, const Asset& owner, const std::string& field);

// Rewards that are handed out one after another.
class ListRewardData : public Asset {
public:
    Rewards listRewardData;

    FIELDS(ListRewardData, Asset, listRewardData)
};

// Tickets of one kind: what a wheel is turned for. Songs give some.
class ItemMaster : public Asset {
public:
    std::string id;
    std::shared_ptr<Picture> icon;

    FIELDS(ItemMaster, Asset, id, icon)
};

// Some that a song has given.
struct GachaItemData {
    std::shared_ptr<ItemMaster> itemMaster;
    int num = 0;
};

}
