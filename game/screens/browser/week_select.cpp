#include "game/screens/browser/week_select.h"
#include "engine/base/json.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/sound/sound.h"
#include "engine/store/resources.h"
#include "game/ads/ads_manager.h"
#include "game/assets/asset_delivery_download.h"
#include "game/assets/download_manager.h"
#include "game/assets/song_data_loader_controller.h"
#include "game/catalogue/level_controller.h"
#include "game/catalogue/level_data.h"
#include "game/catalogue/unannounced_week.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/mode_table.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/core/text_utils.h"
#include "game/flow/banners/banner_ads.h"
#include "game/flow/songs/list_song_controller.h"
#include "game/flow/songs/song_download_button.h"
#include "game/gameplay/stage/map_data.h"
#include "game/screens/browser/mod_list_ui.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/text_scroller.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

constexpr float previewBeats = 32;

// ---- the page

void WeekSelect::Start() {
    if (modList) modList->onPick = {this, [this](int week) { SelectWeek(week); }};
    if (const auto& loader = SongDataLoaderController::ins)
        loader->onDownloadedSongData.Add(this, [this] { OnSongDataDownloaded(); });
}

// Returns the newest unlocked week. If that is the last one of the story and already cleared, returns the first
// unlocked week that isn't cleared, as weeks can be skipped with an ad. If all are cleared, returns the first week
// after the tutorial.
static int WeekToSing() {
    const LevelController& level = TheLevel();
    const GameMode mode = level.gameMode;
    const int newest = level.GetMaxWeekUnlocked(mode);
    if (!level.IsWeekCompleted(mode, newest) || LevelController::GetNextWeekCanUnlock(newest) >= 0) return newest;
    const auto isOfStory = [](const SongPtr& song) { return song->id != Song::TutorialId; };
    const auto isLeft = [&](const SongPtr& song) {
        return isOfStory(song) && level.IsWeekUnlocked(mode, song->week) && !level.IsWeekCompleted(mode, song->week);
    };
    auto first = std::ranges::find_if(level.listSong, isLeft);
    if (first == level.listSong.end()) first = std::ranges::find_if(level.listSong, isOfStory);
    return first == level.listSong.end() ? newest : (*first)->week;
}

void WeekSelect::Open() {
    LevelController& level = TheLevel();
    const bool isAimedAtWeek = level.screenName == "StoryMode";
    if (isAimedAtWeek) level.screenName.clear();
    else if (level.currentWeek <= 0 || !level.IsWeekUnlocked(level.gameMode, level.currentWeek))
        level.currentWeek = WeekToSing(); // the week that was played last may be locked in this game mode
    if (level.GetWeekSong(level.currentWeek).empty()) level.currentWeek = 0;
    level.currentWeek = std::min(level.currentWeek, level.GetMaxWeekLocal()); // later weeks aren't shown yet
    if (modList) modList->ReloadData();
    Switch(risingNotes, level.gameMode == GameMode::StoryModeNoteUp);
    ShowCurrentWeek();
    TellOfNewWeek();
}

// Players who left right after the last song of a week don't know yet that a new week is open.
void WeekSelect::TellOfNewWeek() {
    const GameMode mode = TheLevel().gameMode;
    // The week is locked again if the player has moved their progress to the cloud.
    if (!PlayerDataStore::IsWeekUnlocked(mode, UnannouncedWeek(mode))) return;
    UnannouncedWeek.Delete(mode);
    ToastManager::Instance().showToast(Translate("A new week is open"));
}

void WeekSelect::Disable() { EndMusic(); }

void WeekSelect::EndMusic() {
    if (const auto ended = std::exchange(music, nullptr)) AudioManager2::Instance().EndBGMusicTemp(ended);
}

void WeekSelect::OnSongDataDownloaded() {
    if (!IsOn()) return;
    ShowCurrentWeek(); // the new catalogue may lack the week that was shown
    OfferNewSongs(*this, {this, [this] { Open(); }});
}

// Turns to the next or the previous page that has songs or a banner. The first page follows the last.
void WeekSelect::TurnPage(int way) {
    LevelController& level = TheLevel();
    level.numWeekBanner = bannerAds ? int(BannerMemory::Instance().GetListWeekBanner().size()) : 0;
    const int count = std::max(level.GetMaxWeek() + 1, 1), before = level.currentWeek;
    do level.currentWeek = (level.currentWeek + way + count) % count;
    while (level.currentWeek != before && level.GetWeekBannerIndex() < 1 && level.GetWeekSong(level.currentWeek).empty());
    ShowCurrentWeek();
}

void WeekSelect::SelectWeek(int week) {
    if (week == TheLevel().currentWeek) return;
    TheLevel().currentWeek = week;
    ShowCurrentWeek();
}

// ---- the current week

void WeekSelect::ShowCurrentWeek() {
    const LevelController& level = TheLevel();
    const auto songs = level.GetWeekSong(level.currentWeek);
    for (const auto& part : forSinging) part->SetActive(!songs.empty());
    if (bannerAds) bannerAds->object->SetActive(songs.empty());
    if (songs.empty()) return ShowBanner();
    currentWeek->text = ToUpper(Translate(songs.front()->singer));
    highScore->RefreshInfo(level.gameMode, level.eventId + "week-" + songs.front()->weekId);
    const bool isOpen = level.IsWeekUnlocked(level.gameMode, level.currentWeek);
    gStartGame->SetActive(isOpen);
    gLockWeek->SetActive(!isOpen);
    Switch(btnDownloadWeek, GameConfig::DOWNLOAD_WEEK_ENABLE >= 1 && !level.IsWeekDownloaded(songs.front()->weekId));
    if (tWeekItemHolder) ShowItem(songs);
    PlayMusic();
    if (modList) modList->OnSelectWeekItem(level.currentWeek);
}

void WeekSelect::ShowBanner() {
    const auto banners = BannerMemory::Instance().GetListWeekBanner();
    const auto index = std::size_t(TheLevel().GetWeekBannerIndex() - 1);
    if (!bannerAds || index >= banners.size()) return;
    DebugLog::Log("Show banner {}", WriteJson(banners[index]));
    preview.Stop();
    EndMusic();
    if (currentItem) currentItem->Destroy();
    for (const auto& part : {gStartGame, gLockWeek, btnDownloadWeek}) Switch(part, false);
    bannerAds->SetData(banners[index]);
    currentWeek->text = ToUpper(Translate(banners[index].week));
}

// The name of the song, with the player's best score if there is one.
static std::string TrackOf(const Song& song) {
    const LevelController& level = TheLevel();
    const GameMode mode = ModeOf(level.gameMode).highScoreMode.value_or(level.gameMode);
    const int best = PlayerDataStore::GetHighScore(mode, level.eventId + song.id);
    return best < 1 ? song.songName
                    : Format("{}  <color=#ffd04b>{}</color>", song.songName, TextUtils::FormatThousands(best));
}

void WeekSelect::ShowItem(const std::vector<SongPtr>& songs) {
    const std::string& weekId = songs.front()->weekId;
    TemplateWith<"WeekSelectItem"> picture;
    if (IsPlainName(weekId)) picture = The<Resources>().Find<Template>("weekselect/" + weekId);
    if (!picture || !HasComponent(*picture, "WeekSelectItem"))
        picture = The<Resources>().Find<Template>("weekselect/Default");
    if (currentItem) currentItem->Destroy();
    currentItem = Instantiate(*picture->object, tWeekItemHolder.Get());
    const auto& item = currentItem->Need<WeekSelectItem>();
    if (const std::string title = TheLevel().GetWeekTitle(songs.front()->week); !title.empty()) {
        item.sign->SetActive(true);
        item.title->text = Translate(title);
    }
    for (std::size_t i = 0; i < item.listTrack.size(); ++i) {
        item.listTrack[i]->object->SetActive(i < songs.size());
        if (i >= songs.size()) continue;
        item.listTrack[i]->text = TrackOf(*songs[i]);
        auto* scroller = item.listTrack[i]->object->Get<TextScroller>();
        if (scroller && scroller->IsOverflow()) scroller->OnTextChange();
    }
    bPMTick->Add(item.character.Get());
    if (const auto* stage = currentItem->GetBelow<MapData>()) bPMTick->AddRange(stage->listTick);
}

// Plays the week's first song, even if its stage isn't in the game. LoadMapData waits a moment first, so that nothing
// loads while the player only pages through the weeks.
void WeekSelect::PlayMusic() {
    preview.Stop();
    const auto songs = TheLevel().GetWeekSong(TheLevel().currentWeek);
    if (songs.empty()) return;
    TheLevel().LoadMapData([page = Ref<WeekSelect>(this), song = songs.front()](bool) {
        if (page && page->IsOn()) page->preview = page->StartRoutine(page->PreviewRoutine(song));
    });
}

// Returns the stage's own music if it has some, otherwise the song's. Null if neither is in the game.
static std::shared_ptr<Sound> FindMusic(const Song& song) {
    const auto& stage = TheLevel().mapPreload;
    const auto* ofStage = stage ? stage->object->Get<MapData>() : nullptr;
    if (ofStage && ofStage->musicInst) return ofStage->musicInst;
    for (const char* ending : {".ogg", ".mp3", ".wav"})
        if (const auto file = The<Resources>().FindFile("MusicData/" + song.GetInstFileName() + ending))
            return OpenSound(file->string());
    return nullptr;
}

// Plays the beginning of the song in a loop.
Routine WeekSelect::PreviewRoutine(SongPtr song) {
    auto* chart = object->GetOrAdd<LevelData>();
    if (chart->Init(song->GetFileId())) bPMTick->bpm = chart->bpm;
    const std::shared_ptr<const Sound> next = FindMusic(*song);
    if (!next) co_return EndMusic();
    co_yield Until{[next] { return next->IsReady(); }}; // until then, the previous music plays
    const auto length =
        std::size_t(previewBeats * chart->TimePerBeat() * float(next->rate)) * std::size_t(next->channels);
    const auto& all = next->Samples();
    const auto end = all.begin() + std::ptrdiff_t(std::min(all.size(), length));
    music = std::make_shared<Sound>(Recording{next->rate, next->channels, {all.begin(), end}});
    AudioManager2::Instance().PlayBGMusicTemp(music);
}

// ---- downloading the week

void WeekSelect::DownloadWeekData() {
    const auto songs = TheLevel().GetWeekSong(TheLevel().currentWeek);
    if (songs.empty()) return;
    OfferDownload(songs.front()->weekId, {this, [this, songs] { StartRoutine(DownloadWeekRoutine(songs)); }});
}

Routine WeekSelect::DownloadWeekRoutine(std::vector<SongPtr> songs) {
    LoadingScreen::Show();
    for (const SongPtr& song : songs) {
        if (song != songs.front()) AdsManager::ShowAdsAndLoading(true, [](bool) {}, [] {});
        co_yield AssetDeliveryDownload::CheckAndDownloadMap(song);
        const bool isThere = song->IsPlayableOffline();
        DownloadManager::TellOutcome(song->songName, isThere);
        if (isThere) continue;
        DebugLog::LogError("Download song {} failure", song->id);
        break;
    }
    const std::string& weekId = songs.front()->weekId;
    if (TheLevel().IsWeekDownloaded(weekId)) EndOfferedDownload(weekId);
    ShowCurrentWeek();
    LoadingScreen::Hide();
}

REGISTER(WeekSelectItem)
REGISTER(WeekSelect)

}
