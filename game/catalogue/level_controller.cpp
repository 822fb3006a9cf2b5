#include "game/catalogue/level_controller.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/scene/scenes.h"
#include "engine/store/files.h"
#include "engine/store/resources.h"
#include "game/catalogue/saved_week.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/services/remote/feature_flag.h"
#include "game/services/remote/remote_config.h"

namespace turnsong {

REGISTER(LevelController)

static constexpr Stored<int> ShippedCatalogue{"shippedCatalogue"}; // a hash of the catalogue that ships with the game

// Deletes the downloaded catalogue after an update of the game, because it may lack the new version's songs. It will be
// downloaded again.
static void ForgetCatalogueOfOlderGame() {
    const auto file = The<Resources>().FindFile("SongData.json");
    if (!file) return;
    const int now = int(std::hash<std::string>()(ReadFile(*file)));
    if (ShippedCatalogue.Has() && ShippedCatalogue() != now) The<Files>().Delete(SongData::CACHED_SONG_DATA);
    ShippedCatalogue.Set(now);
}

void LevelController::Wake() {
    if (ins) {
        if (eventSongData) ins->eventSongData = eventSongData;
        if (!ins->songData) ins->songData = songData;
        if (!ins->songDataAds) ins->songDataAds = songDataAds;
        object->Destroy();
        return;
    }
    TheOne::Wake();
    provided.emplace(*this);
    The<Scenes>().Keep(*object);

    Resources& resources = The<Resources>();
    songDataCharacterTest = resources.Find<SongData>("SongDataCharacterTest");
    if (auto ads = resources.Find<SongData>("SongDataAds")) UpdateSongDataAds(ads);
    ForgetCatalogueOfOlderGame();
    if (auto downloaded = SongData::LoadCached(SongData::CACHED_SONG_DATA)) {
        songData = downloaded;
        songData->DeleteExpiredSongAssets();
        DebugLog::Log("Load list song from cache");
    }
    if (!songData) songData = resources.Find<SongData>("SongData");

    PrepareListSong();
    ResetDifficultMode();
    SavedWeek::SelectItsDifficulty();
    UnlockFirstWeek();
    ConvertHighScoreOldToNew();
    if (RemoteConfig::ins) RemoteConfig::ins->onRemoteConfigLoad.Add(this, [this] { OnRemoteConfigLoaded(); });
}

void LevelController::OnRemoteConfigLoaded() { PrepareListSong(); }

void LevelController::ResetDifficultMode() {
    const int remote = GameConfig::DEFAULT_GAME_DIFFICULT_MODE;
    const bool isKnown = remote >= 0 && remote < int(NamesOf(DifficultMode()).size());
    gameDifficultMode = defaultDifficulty = isKnown ? DifficultMode(remote) : DifficultMode::normal;
}

void LevelController::ClearAllCachedSongAssets() {
    The<Files>().Delete(SongData::CACHED_SONG_DATA);
    The<Files>().Delete(SongData::CACHED_SONG_DATA_ADS);
    if (songData) songData->DeleteAllSongAssets();
    if (songDataAds) songDataAds->DeleteAllSongAssets();
}

bool LevelController::IsTutorialSong() const {
    const SongPtr song = GetCurrentSong();
    return song && song->id == Song::TutorialId;
}

void LevelController::BeginPlay(SongPlay play) {
    ResetCustomSong();
    static_cast<SongPlay&>(*this) = std::move(play);
    if (ownDifficulty) chosenDifficulty = std::exchange(gameDifficultMode, *ownDifficulty);
}

void LevelController::ResetCustomSong() {
    static_cast<SongPlay&>(*this) = {};
    if (chosenDifficulty) gameDifficultMode = *std::exchange(chosenDifficulty, std::nullopt);
}

std::vector<Session::SongEntry> LevelController::SongEntries() const {
    std::vector<SongEntry> entries;
    for (const SongPtr& song : listSong) entries.push_back({song->id, song->weekId});
    return entries;
}

// Returns the current mode or, in a challenge, the mode in which the challenge is played.
static Mode PlayedMode(const LevelController& level) {
    return ModeOf(level.gameMode == GameMode::Challenge ? level.gameModeChallenge : level.gameMode);
}

bool LevelController::IsIgnoreHealthChangeFromTool() const {
    const Mode played = PlayedMode(*this);
    return played.ignoresHealthEvents && (gameMode != GameMode::Challenge || !played.challengeScene.empty());
}

bool LevelController::HasHealth() const { return PlayedMode(*this).hasHealth; }

bool LevelController::HasLuckyStarBoostItem() const {
    const std::string key = CommonExtensions::GetDescription(FeatureFlag::LUCKY_STAR_BOOST_ITEM);
    return PlayedMode(*this).hasLuckyStars && RemoteConfig::GetRemoteInt(key, 1) >= 1;
}

bool LevelController::HasGhostTappingItem() const { return PlayedMode(*this).isOnLanes; }

bool LevelController::CanShowRecommendAdjustLatencyAudioDialog() const {
    return !IsPCMode() && gameMode != GameMode::Food;
}

bool LevelController::CanUnlockSong() const {
    return !isTryWeek && IsStoryMode() && GameConfig::CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE > 0;
}

std::string LevelController::GetSongIdKey(const std::string& songId) const {
    return ModeOf(gameMode).isOnLanes ? songId : PlayerDataStore::GetLegacySongKey(gameMode, songId);
}

std::string LevelController::GetDifficultyText(DifficultMode difficulty) {
    if (difficulty == DifficultMode::easy) return "-easy";
    return difficulty == DifficultMode::hard || difficulty == DifficultMode::hell ? "-hard" : "";
}

}
