#include "game/catalogue/song.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/base/text.h"
#include "engine/draw/picture.h"
#include "engine/store/files.h"
#include "game/catalogue/level_controller.h"
#include "game/catalogue/timed_asset.h"
#include "game/core/game_config.h"
#include "game/core/storage_registry.h"
#include "game/core/stored.h"
#include "game/core/text_utils.h"
#include <algorithm>

namespace turnsong {

REGISTER(Song)

namespace {

// Songs in which the player can take the opponent's part without unlocking this option
constexpr std::string_view OPEN_SWAPS[] = {"tutorial", "slowboat"};

PlayerStorage& Player() { return StorageRegistry::Instance().GetPlayerStorage(); }

// Returns the selected difficulty, or normal if there is no session.
DifficultMode CurrentDifficulty() {
    return LevelController::ins ? LevelController::ins->gameDifficultMode : DifficultMode::normal;
}

// The key starts with the mode's name, except for free play.
constexpr Stored<bool, std::string, std::string> NoteUpUnlock{"{}unlock-note_up-{}"};
std::string PrefixOf(GameMode mode) { return mode == GameMode::FreePlay ? "" : NameOf(mode) + "-"; }

constexpr Stored<bool, std::string> SwapUnlock{"IsUnlockChar2{}"};

}

Song::Song(std::string id, std::string fileId, std::string songName, std::string singer, bool unlock, bool IsOnline,
           bool hasSongData, bool hasVocal)
    : id(std::move(id)), fileId(std::move(fileId)), songName(std::move(songName)), singer(std::move(singer)),
      hasVocal(hasVocal), hasSongData(hasSongData), unlock(unlock), IsOnline(IsOnline) {
    UpdateSearchNames();
    name = BuildDisplayName();
}

Song::Song(const Song& other)
    : Asset(), id(other.id), fileId(other.fileId), songName(other.songName), singer(other.singer), week(other.week),
      weekId(other.weekId), myCharacterIcon(other.myCharacterIcon), opCharacterIcon(other.opCharacterIcon),
      speedMultipleEasy(other.speedMultipleEasy), speedMultiple(other.speedMultiple),
      speedMultipleHard(other.speedMultipleHard), speedMultipleHell(other.speedMultipleHell),
      startTime(other.startTime), endTime(other.endTime), hasVocal(other.hasVocal), isDataSwap(other.isDataSwap),
      isSelectBackground(other.isSelectBackground), isIncludeInBuild(other.isIncludeInBuild),
      hasNoteUpMode(other.hasNoteUpMode), isFreePlayOnly(other.isFreePlayOnly), songType(other.songType),
      songUrlCollection(other.songUrlCollection) {
    name = BuildDisplayName();
}

void Song::UpdateSearchNames() {
    songNameUnicode = TextUtils::RemoveVietnameseAccents(songName);
    singerUnicode = TextUtils::RemoveVietnameseAccents(singer);
}

std::string Song::BuildDisplayName() const {
    const std::string size = bundleFileSize > 0 ? Format("{}MB - ", bundleFileSize) : "";
    return Format("{}{} - {}{} - {} - {} -  - {} - {}", isIncludeInBuild ? "☑" : "☐", week, size, songName, singer,
                  weekId, modName, modId);
}

Date Song::CreatedDate() const { return ReadMoment(createdDate).value_or(Date::min()); }

float Song::GetSpeedMultiple(DifficultMode difficulty) const {
    switch (difficulty) {
    case DifficultMode::easy: return speedMultipleEasy;
    case DifficultMode::hard: return speedMultipleHard;
    case DifficultMode::hell: return speedMultipleHell;
    default: return speedMultiple;
    }
}

int Song::GetCoinBonus(DifficultMode difficulty) const {
    switch (difficulty) {
    case DifficultMode::easy: return numCoinBonusEasy;
    case DifficultMode::hard: return numCoinBonusHard;
    case DifficultMode::hell: return numCoinBonusHell;
    default: return numCoinBonusNormal;
    }
}

int Song::GetCoinPrice() const { return numCoinUnlock == -1 ? GameConfig::NUM_COIN_UNLOCK_EACH_SONG : numCoinUnlock; }

std::string Song::GetMapAssetName() const { return id + LevelController::GetDifficultyText(CurrentDifficulty()); }

std::string Song::GetMapAssetPath(DifficultMode difficulty) const {
    return "maps/" + songUrlCollection.GetAssetFileName(id, difficulty);
}

std::string Song::GetLocalAssetPath(DifficultMode difficulty) const {
    return songUrlCollection.GetLocalAssetPath(id, difficulty);
}

std::string Song::AssetUrl() const { return songUrlCollection.GetAssetUrl(CurrentDifficulty()); }
std::string Song::BackupAssetUrl() const { return songUrlCollection.GetBackupAssetUrl(CurrentDifficulty()); }
bool Song::NeedToDownloadAsset() const { return !isIncludeInBuild && !AssetUrl().empty(); }

bool Song::HasCachedAsset() const {
    return NeedToDownloadAsset() && The<Files>().Has(GetLocalAssetPath(CurrentDifficulty()));
}

bool Song::IsAssetExpired() const { return Player().IsSongAssetExpired(id); }

void Song::ClearCachedAsset() const {
    songUrlCollection.DeleteLocalAssets(id);
    Player().DeleteSongAssetCachedTime(id);
}

bool Song::IsNoteUpUnlocked(GameMode mode) const {
    return GameConfig::IS_LOCK_NOTE_UP < 1 || NoteUpUnlock(PrefixOf(mode), id);
}

void Song::UnlockNoteUp(GameMode mode) const { NoteUpUnlock.Set(PrefixOf(mode), id, true); }

bool Song::IsSwapCharacterUnlocked() const {
    return GameConfig::IS_LOCK_SWAP_CHARACTER < 1 || std::ranges::find(OPEN_SWAPS, id) != std::end(OPEN_SWAPS) ||
           SwapUnlock(id);
}

void Song::UnlockSwapCharacter() const { SwapUnlock.Set(id, true); }

void Song::LogInfo() const {
    const auto show = [](bool flag) { return flag ? "True" : "False"; };
    engine::LogInfo("id :: {} - fileID :: {} - songName :: {} - singer :: {} - unlock :: {} - isOnline :: {} "
                    "- hasSongData :: {}",
                    id, fileId, songName, singer, show(unlock), show(IsOnline), show(hasSongData));
}

}
