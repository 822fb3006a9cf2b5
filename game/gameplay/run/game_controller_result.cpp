// Stores the result of a run, and grants its rewards.
#include "engine/base/log.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_clock.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/resource_families.h"
#include "game/core/storage_registry.h"
#include "game/cosmetics/wardrobe.h"
#include "game/gameplay/run/game_controller.h"
#include "game/progression/achievements/achievement_event_handler.h"
#include "game/progression/activity/game_activity_center.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/record/play_activities.h"
#include "game/progression/rewards/gacha.h"
#include "game/services/cloud/application_client.h"

namespace turnsong {

void GameController::FillMatchRecord() {
    MatchRecorder& record = *matchRecorder;
    record.SetGameMode(TheLevel().gameMode);
    record.isClearWeek = TheLevel().IsClearWeek();
    record.isTryWeek = TheLevel().isTryWeek;
    record.score = score;
    static_cast<HitCounts&>(record) = *this;
    record.accuracy = TotalNote() > 0 ? GetAccuracy() : 0; // GetAccuracy is 100 without notes
    record.rating = GetTopPercent();
    record.date = GameClock::Now();
}

void GameController::WriteMatchResult(GameResultType result) {
    FillMatchRecord();
    matchRecorder->isWin = result == GameResultType::WIN;
    DataTransaction& data = DataTransaction::Instance();
    data.gameResult = result;
    data.singer = TheLevel().isSwapCharacter && mapData && mapData->myPlayer ? mapData->myPlayer->icon : nullptr;
    data.singerName.clear();
    data.Take(matchRecorder);
    GrantCoinBonus(result);
    if (matchRecorder->isWin && TheLevel().IsClearWeek()) TheLevel().ClearWeek();
    if (matchRecorder->isWin) TheLevel().KeepEventWeek();
    SubmitPlayerPP(result);
}

void GameController::RecordAndPushFinishedMatch() {
    FillMatchRecord();
    PushFinishedGameActivity();
}

void GameController::PushFinishedGameActivity() {
    LogInfo("PushFinishedGameActivity: {}", matchRecorder->ToString());
    GameActivityCenter::Instance().PushActivity(std::make_shared<FinishedGameActivity>(matchRecorder));
}

void GameController::PushLostMatchActivity() {
    FillMatchRecord();
    matchRecorder->isWin = false;
    AchievementMemory::Instance().CheckBeforeResult(matchRecorder);
    GameActivityCenter::Instance().PushActivity(std::make_shared<LostGameActivity>(matchRecorder));
}

// ---- what a run earns

void GameController::GrantCoinBonus(GameResultType result) {
    if (GameConfig::IS_COIN_SYSTEM_ENABLED == 0) return;
    const bool countsForNothing = !TheLevel().DoesResultCount();
    const int coins = countsForNothing ? 0 : ComputeCoinBonus(result);
    DataTransaction::Instance().coinBonus = coins;
    PlayerDataStore::AddCoins(coins);
    if (!countsForNothing) GrantSongItemBonus(result);
}

// A won song gives tickets, except for the tutorial song.
void GameController::GrantSongItemBonus(GameResultType result) {
    const bool givesItems = result == GameResultType::WIN && !TheLevel().IsTutorialSong();
    DataTransaction::Instance().listGachaItemRewards =
        givesItems ? GachaMasterCollection::GiveTickets() : std::vector<GachaItemData>();
}

ResourcePtr GameController::GetSinger() const {
    if (!mapData || !mapData->myPlayer) return nullptr;
    const ResourcePtr& worn = mapData->myPlayer->characterResource;
    // Without a chosen singer, the stage's own one has the skills of the wardrobe's default singer.
    return worn || TheLevel().isSwapCharacter ? worn : Wardrobe::Instance().Find("", DefaultId(""));
}

int GameController::ComputeCoinBonus(GameResultType result) {
    const ResourcePtr singer = GetSinger();
    const int times = singer ? singer->CoinMultiplier() : 1;
    DataTransaction::Instance().xCoinTimes = times;
    const SongPtr song = TheLevel().GetCurrentSong();
    if (result != GameResultType::WIN || !song) return 0;
    const int own = song->GetCoinBonus(TheLevel().gameDifficultMode);
    return times * (own == -1 ? GetDefaultCoinReward(TheLevel().gameDifficultMode) : own);
}

int GameController::GetDefaultCoinReward(DifficultMode difficulty) const {
    switch (difficulty) {
    case DifficultMode::easy: return GameConfig::NUM_COIN_BONUS_EACH_SONG_EASY;
    case DifficultMode::hard: return GameConfig::NUM_COIN_BONUS_EACH_SONG_HARD;
    case DifficultMode::hell: return GameConfig::NUM_COIN_BONUS_EACH_SONG_HELL;
    default: return GameConfig::NUM_COIN_BONUS_EACH_SONG;
    }
}

// The highest speed at which the song can be played, relative to the default speed: on hell, with the speed boost.
static float GetMaxSpeedRatio(const Song& song, const LevelData& chart) {
    const float usual = GameConfig::DEFAULT_BOX_SPEED;
    const float fastest = (usual + chart.offsetSpeed) * song.speedMultipleHell * GameConfig::BOOST_SPEED_UP_RATE;
    return std::trunc(std::max(fastest / usual, float(GameConfig::HELL_MODE_MIN_SPEED)) * 10) / 10;
}

// Also true if the result only equals the best one, because that may not have been sent while the game was offline.
static bool IsBestPP(const std::string& songId, int pp) {
    return std::ranges::any_of(PlayerPPSystem::LoadPPList().listPlayerPP,
                               [&](const PlayerPPData& best) { return best.songId == songId && best.pp == pp; });
}

void GameController::SubmitPlayerPP(GameResultType result) {
    int& pp = DataTransaction::Instance().playerPP;
    pp = 0;
    const SongPtr song = TheLevel().GetCurrentSong();
    const bool counts = result == GameResultType::WIN && song && !TheLevel().IsTutorialSong() &&
                        TheLevel().DoesResultCount() && !TheLevel().isOtherMusic && PlayerPPSystem::IsRankingEnabled() &&
                        StorageRegistry::Instance().GetPlayerStorage().HasPlayerName() &&
                        PlayerPPSystem::IsRankedGameMode(TheLevel().gameMode) &&
                        GetTopPercent() <= GameConfig::TOP_PERCENT_PLAYER_CAN_SUBMIT_PP;
    if (!counts) return;
    const LevelData& chart = *musicController->levelData;
    const int most =
        song->maxPP
            ? song->maxPP
            : PlayerPPSystem::CalculateMaxPP(musicController->GetTotalTimePlay(), GetMaxSpeedRatio(*song, chart),
                                             chart.CalculateAvarageTimeBetweenTwoNote(), song->specialMaxPPBonus);
    const int maxHere = int(PlayerPPSystem::GetDifficultyPPRatio(TheLevel().gameDifficultMode) * most);
    pp = playerPPSystem.CalculatePlayerPP(GetAccuracy(), maxHere);
    PlayerPPSystem::UpdateBestPP(songID, pp);
    if (!IsBestPP(songID, pp)) return;
    // This callback isn't bound to the run, which is over when the response arrives.
    const auto postTotal = [](const PostedResponse&) {
        ApplicationClient::Get<LeaderboardClient>().PostTotalPP(PostTotalPPRequest(PlayerPPSystem::CalculateTotalPP()));
    };
    ApplicationClient::Get<LeaderboardClient>().PostPlayerPP(
        {songID, pp, maxHere, TheLevel().gameDifficultMode, GetSpeedRate()}, {ForEver(), postTotal});
}

}
