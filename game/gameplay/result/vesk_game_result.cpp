#include "game/gameplay/result/vesk_game_result.h"
#include "engine/base/register.h"
#include "engine/device/analytics.h"
#include "engine/device/device.h"
#include "game/ads/ads_manager.h"
#include "game/ads/app_open_ads_manager.h"
#include "game/ads/banners/banner_ads.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_clock.h"
#include "game/core/game_config.h"
#include "game/core/game_static.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/result/game_result_scene_controller.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/record/player_pp_system.h"
#include "game/progression/rewards/coin_reward_info.h"
#include "game/services/leaderboards/game_mode_leaderboards.h"
#include "game/services/leaderboards/screens/leaderboard_panels.h"
#include "game/services/notices/notice_new_version_controller.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/songs/song_ui.h"
#include "game/ui/widgets/text_scroller.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

constexpr float timeBetweenLines = 0.535f; // seconds
constexpr int scoreDigits = 10;
constexpr int worstShownRank = 90;                        // percent of players
constexpr int worstRankForNewBoard = 5;                   // what is sent to a board that isn't known yet
constexpr float accuracyOfBest = 90, accuracyOfGood = 50; // percent, for the music

static DataTransaction& Data() { return DataTransaction::Instance(); }
static GameResultSceneController& Scene() { return *GameResultSceneController::ins; }

// ---- the scene begins

void VeskGameResult::Enable() {
    if (!isResultShown) StartRoutine(ShowResultRoutine());
}

void VeskGameResult::Start() {
    if (AppOpenAdsManager::ins) AppOpenAdsManager::ins->lastTimeShowAppOpenAd = The<Clock>().Real();
    SetupBanner();
    AskForReview();
    SetupButtons();
    SetupLeaderboards();
    const bool isWin = Data().IsWin();
    Switch(groupWin, isWin);
    Switch(groupLose, !isWin);
    const float accuracy = isWin ? Data().matchRecorder->accuracy : 0;
    const auto& music = accuracy >= accuracyOfBest ? bgmPerfect : accuracy >= accuracyOfGood ? bgmNormal : bgmShit;
    if (music) AudioManager2::Instance().PlayBGMusic(music);
}

static SongPtr FirstSongOfWeek() {
    const SongPtr song = TheLevel().GetCurrentSong();
    const auto week = song ? TheLevel().GetWeekSong(song->week) : std::vector<SongPtr>();
    return week.empty() ? nullptr : week.front();
}

void VeskGameResult::SetupBanner() {
    const SongPtr first = FirstSongOfWeek();
    if (!banner || !first) return;
    banner->id = "result-" + first->singer;
    banner->object->SetActive(true);
}

// Who has just played well may like to tell others, but isn't asked often.
void VeskGameResult::AskForReview() const {
    const SongPtr first = FirstSongOfWeek();
    const bool isTutorial = first && first->id == Song::TutorialId;
    if (isTutorial || !Data().IsWin() || Data().topPercent > GameConfig::RATE_APP_TOP_PERCENT) return;
    const Date now = GameClock::Now();
    const std::chrono::duration<double, std::ratio<3600>> rest = now - PlayerDataStore::GetLastRateGameShowTime();
    if (rest.count() < GameConfig::MIN_HOUR_TO_SHOW_RATE_APP) return;
    ++The<Device>().reviewRequests;
    PlayerDataStore::SetLastRateGameShowTime(now);
}

void VeskGameResult::SetupLeaderboards() {
    const SongPtr song = TheLevel().GetCurrentSong();
    const GameMode mode = TheLevel().gameMode;
    ILeaderboardProvider& board = GameModeLeaderboards::GetLeaderboard(mode);
    const bool mayEnter = Data().topPercent <= worstRankForNewBoard || !board.TopPlayers().empty();
    if (mode == GameMode::StoryMode && song && song->week > 0 && mayEnter)
        board.PostScore(TheLevel().GetHighScore(TheLevel().currentScore, song->id));

    const auto& modes = SongLeaderboardController::AvailableGameModes;
    const bool hasBoard =
        SongLeaderboardController::IsSongLeaderboardEnable() && std::ranges::find(modes, mode) != modes.end();
    Switch(buttonLeaderboard, hasBoard && song && song->id != Song::TutorialId);
    Switch(buttonLeaderboardPP, PlayerPPSystem::IsRankingEnabled());
}

void VeskGameResult::ShowSongLeaderboard() { songLeaderboardController->Show(TheLevel().GetCurrentSong()); }

void VeskGameResult::ShowPPRanking() {
    if (auto ranking = object->GetBelow<PlayerPPRankingController>(true)) ranking->object->SetActive(true);
}

// ---- what it tells

Routine VeskGameResult::ShowResultRoutine() {
    co_yield NextFixedStep(); // by then the buttons are there
    ShowAtOnce();
    for (const std::string& line : ResultLines()) {
        co_yield WaitSeconds(timeBetweenLines);
        AudioManager2::Instance().PlaySFX("confirmMenu");
        txtResult->text += line;
    }
    FillRecommendedSongs();
    co_yield WaitSeconds(timeBetweenLines);
    isResultShown = true;
}

void VeskGameResult::ShowAtOnce() {
    const SongPtr song = TheLevel().GetCurrentSong();
    const int score = TheLevel().currentScore;
    const bool isWin = Data().IsWin();
    gameResultText->text = Format(isWin ? "<color=#FBEF73>{0}</color>" : "<color=#FF1300>{0}</color>",
                                  Translate(isWin ? "VICTORY" : "LOSE"));
    gameResultText->style.font = TextTranslator::Instance().GetFontByCurrentLanguage(gameResultText->style.font);
    if (txtScore) {
        const std::string digits = std::to_string(score);
        const int zeros = std::max(scoreDigits - int(digits.size()), 0);
        txtScore->text = "<color=#0A09AB>" + std::string(std::size_t(zeros), '0') + "</color>" + digits;
    }
    if (txtSongName && song) {
        txtSongName->text = song->singer + " - " + song->songName + " - ";
        if (auto scroller = txtSongName->object->Get<TextScroller>()) scroller->OnTextChange();
    }
    Switch(gNewHighScore, song && score > 0 && score >= TheLevel().GetHighScore(score, song->id));
    if (coinRewardInfo) {
        coinRewardInfo->object->SetActive(Data().coinBonus > 0);
        coinRewardInfo->SetInfo(Data().coinBonus);
        coinRewardInfo->SetItemRewardInfo(Data().listGachaItemRewards);
    }
    txtResult->text.clear();
}

std::vector<std::string> VeskGameResult::ResultLines() const {
    const DataTransaction& data = Data();
    std::vector<std::string> lines;
    if (TheLevel().IsPracticeMode()) lines.push_back(Translate("PRACTICE MODE") + "\n");
    else if (TheLevel().isBotPlay) lines.push_back(Translate("BOT PLAY") + "\n");
    lines.push_back(Format(Translate("TOTAL NOTES  {0}"), data.TotalNote()) + "\n");
    const auto addHits = [&](const char* color, const char* line, int count) {
        lines.push_back(Format("<color={}>{}</color> \n", color, Format(Translate(line), count)));
    };
    for (const Judgement& judgement : JUDGEMENTS) addHits(judgement.color, judgement.line, data[judgement.state]);
    addHits("#8B4BBB", "MISSED          {0}", data.missCount);
    lines.push_back(Format(Translate("ACCURACY:    {0}%"), data.gameAccuracy) + " \n");
    lines.push_back(Format(Translate("RATING:         {0}"), data.ratingFC));
    if (PlayerPPSystem::IsRankingEnabled()) lines.push_back(Format("\n<color=#4bff99>PP: {}</color>", data.playerPP));
    const bool isRanked = !TheLevel().IsPracticeMode() && !TheLevel().isBotPlay;
    if (isRanked && data.topPercent <= worstShownRank) {
        lines.push_back(Format(Translate("\n<color=#4BCEFF>Top {0}% player</color>"), data.topPercent));
    }
    return lines;
}

// ---- which buttons there are

static int AdsOf(const Song& song) { return song.IsOnline ? song.costAds : GameConfig::NUMBER_ADS_TO_UNLOCK_SONG; }

static std::string AdsLeftText(const Song& song) {
    const int left = song.unlock ? 0 : AdsOf(song) - PlayerDataStore::GetSongAdsWatched(TheLevel().gameMode, song.id);
    return "x" + std::to_string(left);
}

static bool IsUnlocked(const SongPtr& song) {
    return !song || PlayerDataStore::IsSongUnlocked(TheLevel().gameMode, *song);
}

void VeskGameResult::SetupButtons() {
    const bool isWin = Data().IsWin();
    const SongPtr song = TheLevel().GetCurrentSong();
    for (const auto& button : {btnNext, btnUnlockAndNext, btnUnlockByCoinAndNext, btnUnlockAndReplay})
        Switch(button, false);
    const Mode mode = ModeOf(TheLevel().gameMode);
    const bool isOpen = !mode.isSongSold || IsUnlocked(song);
    const bool isListed = mode.isSongSold || mode.isPractice; // else the story goes on
    Switch(btnHome, isListed || !isWin);
    Switch(btnLeave, !isListed && isWin);
    Switch(btnReplay, isOpen && (isListed || !isWin));
    Switch(btnUnlockAndReplay, !isOpen);
    if (!isOpen && txtNumAdsRemainCurrentSong) txtNumAdsRemainCurrentSong->text = AdsLeftText(*song);
    if (!isListed) Switch(btnNext, isWin);
    else if (mode.isPractice || (isWin && !TheLevel().isCustomSong)) SetupNextButtons();
    Switch(btnReplayPractice, !isWin && mode.isRanked && GameConfig::PRACTICE_MODE_ENABLE >= 1);
}

void VeskGameResult::SetupNextButtons() {
    const SongPtr next = TheLevel().GetNextSong();
    Switch(btnNext, IsUnlocked(next));
    if (IsUnlocked(next)) return;
    const auto sells = [&](SongUnlockType way) {
        return next->unlockType == SongUnlockType::ALL || next->unlockType == way;
    };
    Switch(btnUnlockAndNext, sells(SongUnlockType::BY_ADS));
    Switch(btnUnlockByCoinAndNext, GameConfig::IS_COIN_SYSTEM_ENABLED >= 1 && sells(SongUnlockType::BY_COIN));
    if (txtNumAdsRemainNextSong) txtNumAdsRemainNextSong->text = AdsLeftText(*next);
    if (txtNumCoinNeedNextSong) txtNumCoinNeedNextSong->text = std::to_string(next->GetCoinPrice());
}

// Rows below the result, once.
void VeskGameResult::FillRecommendedSongs() {
    if (!container || !container->children.empty()) return;
    if (GameConfig::ENABLE_RECOMMEND_SONG_IN_RESULT <= 0 || !TheLevel().CanShowListSongRecommend()) return;
    for (const SongPtr& song : TheLevel().GetListSongRecommend(TheLevel().GetCurrentSong()))
        Instantiate(*songTemplate->object, container.Get())->Get<SongUI>()->SetInfo("", song);
    container->SetActive(true);
}

// ---- what they do

void VeskGameResult::OnClickBtnHome() { Scene().OnBtnHomeClick(); }

// The player may prefer a newer version of the game that has more of the song's week.
void VeskGameResult::LeaveFor(const SongPtr& song, std::function<void()> leave) {
    if (Scene().IsLeaving()) return;
    NoticeNewVersionController::CheckAndShowNewGameVersionPopup(song, GameConfig::NEW_VERSION_GAME_URL,
                                                                {this, std::move(leave)});
}

void VeskGameResult::OnClickBtnNext() {
    LeaveFor(TheLevel().GetNextSong(), [] { Scene().OnBtnNextClick(); });
}

void VeskGameResult::OnClickBtnReplay() {
    LeaveFor(TheLevel().GetCurrentSong(), [] { Scene().OnBtnReplayClick(); });
}

void VeskGameResult::OnClickBtnReplayPractice() {
    if (Scene().IsLeaving()) return;
    TheLevel().SetGameMode(GameMode::PracticeFreePlay);
    Scene().OnBtnReplayClick();
}

static void Unlock(const Song& song) {
    PlayerDataStore::SetSongUnlocked(TheLevel().gameMode, song.id, 1);
    GameStatic::setLastSongsUnlock(song.id);
    GameStatic::countTotalNumberSongUnlock();
    ToastManager::Instance().showToast(
        TextTranslator::Instance().GetCurrentLanguageText("text_3003", "Unlocked successfully"));
}

// A song can be played after each of its ads, and for good after the last.
void VeskGameResult::WatchAdFor(SongPtr song, std::function<void()> then) {
    const auto onWatched = [song, then = std::move(then)] {
        const int watched = PlayerDataStore::GetSongAdsWatched(TheLevel().gameMode, song->id) + 1;
        PlayerDataStore::SetSongAdsWatched(TheLevel().gameMode, song->id, watched);
        if (watched >= AdsOf(*song)) Unlock(*song);
        The<Analytics>().Note("FreePlay:WatchAds:" + song->id);
        then();
    };
    const auto onNoAd = [] {
        LogInfo("No ads avaiable now");
        ToastManager::Instance().showToast(TextTranslator::Instance().GetCurrentLanguageText(
            "text_3001", "No ads or network is not available, please try again later"));
    };
    AdsManager::ShowRewardedAd({this, onWatched}, {this, onNoAd}, nullptr);
}

void VeskGameResult::OnClickBtnUnlockAndReplay() {
    const SongPtr song = TheLevel().GetCurrentSong();
    LeaveFor(song, [this, song] { WatchAdFor(song, [] { Scene().OnBtnReplayClick(); }); });
}

void VeskGameResult::OnClickBtnUnlockAndNext() {
    const SongPtr next = TheLevel().GetNextSong();
    LeaveFor(next, [this, next] { WatchAdFor(next, [] { Scene().NextLevel(); }); });
}

void VeskGameResult::OnClickButtonUnlockByCoinAndNext() {
    const SongPtr next = TheLevel().GetNextSong();
    LeaveFor(next, [this, next] { BuyNext(next); });
}

void VeskGameResult::BuyNext(const SongPtr& next) {
    const int price = next->GetCoinPrice();
    if (PlayerDataStore::GetCoins() < price) {
        return ToastManager::Instance().showToast(
            TextTranslator::Instance().GetCurrentLanguageText("text_3004", "Not enough coin!"));
    }
    PlayerDataStore::SpendCoins(price);
    Unlock(*next);
    Scene().NextLevel();
}

REGISTER(VeskGameResult)

}
