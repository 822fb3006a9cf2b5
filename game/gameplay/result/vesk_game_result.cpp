#include "game/gameplay/result/vesk_game_result.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "engine/ui/layout.h"
#include "game/ads/app_open_ads_manager.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_clock.h"
#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/flow/banners/banner_ads.h"
#include "game/flow/boards/game_mode_leaderboards.h"
#include "game/flow/boards/screens/player_pp_ranking_controller.h"
#include "game/flow/boards/screens/score_board.h"
#include "game/flow/notices/notice_new_version_controller.h"
#include "game/flow/songs/song_lock.h"
#include "game/flow/songs/song_ui.h"
#include "game/flow/spending.h"
#include "game/gameplay/result/game_result_scene_controller.h"
#include "game/progression/achievements/achievement_notification.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/record/player_pp_system.h"
#include "game/progression/rewards/coin_reward_info.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/text_scroller.h"

namespace turnsong {

constexpr float timeBetweenLines = 0.535f; // seconds
constexpr int scoreDigits = 10;
constexpr int worstShownRank = 90;      // top percent of players; worse ranks aren't shown
constexpr int worstRankForNewBoard = 5; // top percent; until the leaderboard is loaded, worse results aren't sent
constexpr float accuracyOfBest = 90, accuracyOfGood = 50; // percent; from these on, better music plays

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
    ArrangeTiles();
    const bool isWin = Data().IsWin();
    Switch(groupWin, isWin);
    Switch(groupLose, !isWin);
    if (Data().singer) ShowOther(Data().singer);
    const float accuracy = isWin ? Data().matchRecorder->accuracy : 0;
    const auto& music = accuracy >= accuracyOfBest ? bgmPerfect : accuracy >= accuracyOfGood ? bgmNormal : bgmShit;
    if (music) AudioManager2::Instance().PlayBGMusic(music);
}

static bool AreSongsRecommended() {
    return GameConfig::ENABLE_RECOMMEND_SONG_IN_RESULT > 0 && TheLevel().CanShowListSongRecommend();
}

// Without recommended songs, the tiles that lead to the leaderboards are centred.
void VeskGameResult::ArrangeTiles() {
    Layout* row = container && container->parent ? container->parent->Get<Layout>() : nullptr;
    if (row) row->fitsSize = AreSongsRecommended();
}

void VeskGameResult::ShowOther(std::shared_ptr<Picture> face) {
    if (!otherSinger) return;
    for (const auto& singer : ownSingers) singer->SetActive(false);
    portrait->SetActive(true);
    otherSinger->picture = std::move(face);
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

// Asks for a review after a good result, but not often.
void VeskGameResult::AskForReview() const {
    const SongPtr first = FirstSongOfWeek();
    const bool isTutorial = first && first->id == Song::TutorialId;
    if (isTutorial || !Data().IsWin() || !TheLevel().DoesResultCount() ||
        Data().topPercent > GameConfig::RATE_APP_TOP_PERCENT)
        return;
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

    Switch(buttonLeaderboard, song && LeaderboardClient::HasBoard(*song, mode));
    Switch(buttonLeaderboardPP, PlayerPPSystem::IsRankingEnabled());
}

void VeskGameResult::ShowSongLeaderboard() {
    if (!Scene().IsLeaving()) SongLeaderboardController::OfScene().Show(TheLevel().GetCurrentSong());
}

void VeskGameResult::ShowPPRanking() {
    if (!Scene().IsLeaving()) PlayerPPRankingController::OfScene().object->SetActive(true);
}

// ---- the result

Routine VeskGameResult::ShowResultRoutine() {
    co_yield NextFixedStep(); // by then Start has set up the buttons
    ShowAtOnce();
    for (const std::string& line : ResultLines()) {
        co_yield WaitSeconds(timeBetweenLines);
        AudioManager2::Instance().PlaySFX("confirmMenu");
        txtResult->text += line;
    }
    co_yield WaitSeconds(timeBetweenLines);
    isResultShown = true;
    Switch(gReading, false);
    co_yield LeaveRoomForCards();
    FillRecommendedSongs();
}

// Hides the row of recommended songs while achievement cards cover it.
Routine VeskGameResult::LeaveRoomForCards() {
    const Ref cards = The<Game>().Find<AchievementNotificationController>();
    if (!cards || !cards->IsTelling()) co_return;
    const Ref<Object> row = container ? container->parent : nullptr;
    Switch(row, false);
    co_yield Until{[cards] { return !cards || !cards->IsTelling(); }};
    Switch(row, true);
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
        const std::string& own = Data().singerName;
        txtSongName->text = Translate(own.empty() ? song->singer : own) + " - " + song->songName + " - ";
        if (auto scroller = txtSongName->object->Get<TextScroller>()) scroller->OnTextChange();
    }
    Switch(gNewHighScore,
           song && score > 0 && TheLevel().KeepsRecord() && score >= TheLevel().GetHighScore(score, song->id));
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
    else if (TheLevel().isMusicTooShort) lines.push_back(Translate("MUSIC TOO SHORT") + "\n"); // the run earns nothing
    lines.push_back(Format(Translate("TOTAL NOTES  {0}"), data.TotalNote()) + "\n");
    const auto addHits = [&](const char* color, const char* line, int count) {
        lines.push_back(Format("<color={}>{}</color> \n", color, Format(Translate(line), count)));
    };
    for (const Judgement& judgement : JUDGEMENTS) addHits(judgement.color, judgement.line, data[judgement.state]);
    addHits("#8B4BBB", "MISSED          {0}", data.missCount);
    lines.push_back(Format(Translate("ACCURACY:    {0}%"), data.gameAccuracy) + " \n");
    lines.push_back(Format(Translate("RATING:         {0}"), data.ratingFC));
    if (PlayerPPSystem::IsRankingEnabled()) lines.push_back(Format("\n<color=#4bff99>PP: {}</color>", data.playerPP));
    if (TheLevel().DoesResultCount() && data.topPercent <= worstShownRank) {
        lines.push_back(Format(Translate("\n<color=#4BCEFF>Top {0}% player</color>"), data.topPercent));
    }
    return lines;
}

// ---- which buttons there are

static SongLock LockOf(SongPtr song) {
    return {.mode = TheLevel().gameMode, .song = std::move(song), .notedAs = GameMode::FreePlay};
}

static void ShowAdsLeft(const Ref<Label>& label, const SongPtr& song) {
    if (label) label->text = Format("x{}", LockOf(song).AdsLeft());
}

void VeskGameResult::SetupButtons() {
    const bool isWin = Data().IsWin();
    const SongPtr song = TheLevel().GetCurrentSong();
    for (const auto& button : {btnNext, btnUnlockAndNext, btnUnlockByCoinAndNext, btnUnlockAndReplay})
        Switch(button, false);
    const Mode mode = ModeOf(TheLevel().gameMode);
    const bool isOwnMusic = TheLevel().customAudioClip != nullptr; // then the song itself needn't be unlocked
    const bool isOpen = !mode.mustUnlockSongs || !song || isOwnMusic || LockOf(song).IsOpen();
    // True if the player chose the song from a list. Otherwise it belongs to a week, and the next song follows.
    const bool isListed = mode.mustUnlockSongs || mode.isPractice || mode.isCharacterTest;
    Switch(btnHome, !mode.isCharacterTest && (isListed || !isWin));
    Switch(btnSingers, mode.isCharacterTest);
    Switch(btnLeave, !isListed && isWin);
    Switch(btnReplay, isOpen && (isListed || !isWin));
    Switch(btnUnlockAndReplay, !isOpen);
    if (!isOpen) ShowAdsLeft(txtNumAdsRemainCurrentSong, song);
    if (!isListed) {
        Switch(btnNext, isWin);
        // The panels of the cleared week follow, not another song, so the button isn't called "Next song".
        if (isWin && TheLevel().EndsWeek()) btnNext->NeedBelow<Label>().text = Translate("Go on");
        if (!isWin && TheLevel().IsAfterFirstSongOfWeek()) btnReplay->NeedBelow<Label>().text = Translate("Whole week");
    } else if (mode.isPractice || (mode.mustUnlockSongs && isWin && !TheLevel().isCustomSong)) SetupNextButtons();
    Switch(btnReplayPractice, !isWin && mode.isRanked && GameConfig::PRACTICE_MODE_ENABLE >= 1);
}

void VeskGameResult::SetupNextButtons() {
    const SongPtr next = TheLevel().GetNextSong();
    const SongLock lock = LockOf(next);
    const bool isOpen = !next || lock.IsOpen();
    Switch(btnNext, isOpen);
    if (isOpen) return;
    Switch(btnUnlockAndNext, lock.IsForAds());
    Switch(btnUnlockByCoinAndNext, lock.IsForCoins());
    ShowAdsLeft(txtNumAdsRemainNextSong, next);
    if (txtNumCoinNeedNextSong) txtNumCoinNeedNextSong->text = std::to_string(next->GetCoinPrice());
}

// Fills the row of songs below the result, once.
void VeskGameResult::FillRecommendedSongs() {
    if (!container || !container->children.empty() || !AreSongsRecommended()) return;
    AudioManager2::Instance().PlaySFX("confirmMenu");
    const bool isWide = TheLevel().gameMode == GameMode::FreePlayLandscape && landscapeSongTemplate;
    const Template& original = isWide ? *landscapeSongTemplate : *songTemplate;
    for (const SongPtr& song : TheLevel().GetListSongRecommend(TheLevel().GetCurrentSong())) {
        SongUI& row = Instantiate(*original.object, container.Get())->Need<SongUI>();
        row.gameMode = SongSceneController::ModeFor(*song);
        row.SetInfo("", song);
    }
    container->SetActive(true);
}

// ---- what the buttons do

void VeskGameResult::OnClickBtnHome() { Scene().OnBtnHomeClick(); }

// If a newer version of the game has more of the song's week, first offers the update.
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

void VeskGameResult::OnClickBtnUnlockAndReplay() {
    const SongPtr song = TheLevel().GetCurrentSong();
    LeaveFor(song, [this, song] { LockOf(song).WatchAd({this, [] { Scene().OnBtnReplayClick(); }}); });
}

void VeskGameResult::OnClickBtnUnlockAndNext() {
    const SongPtr next = TheLevel().GetNextSong();
    const auto watch = [this, next] { LockOf(next).WatchAd({this, [] { Scene().NextLevel(); }}); };
    LeaveFor(next, [this, next, watch] { Scene().PrepareSong(next, {this, watch}); });
}

void VeskGameResult::OnClickButtonUnlockByCoinAndNext() {
    const SongPtr next = TheLevel().GetNextSong();
    const auto buy = [next] {
        if (LockOf(next).Buy()) Scene().NextLevel();
    };
    const auto pay = [this, next, buy] { AskBeforeSpending(next->GetCoinPrice(), LockOf(next).Name(), {this, buy}); };
    LeaveFor(next, [this, next, pay] {
        if (LockOf(next).CanPay()) Scene().PrepareSong(next, {this, pay});
    });
}

REGISTER(VeskGameResult)

}
