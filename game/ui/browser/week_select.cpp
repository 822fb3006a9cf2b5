#include "game/ui/browser/week_select.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/store/resources.h"
#include "game/ads/ads_manager.h"
#include "game/assets/asset_delivery_download.h"
#include "game/assets/song_data_loader_controller.h"
#include "game/catalogue/level_controller.h"
#include "game/catalogue/level_data.h"
#include "game/core/game_config.h"
#include "game/gameplay/music/music_player.h"
#include "game/gameplay/stage/map_data.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/browser/mod_list_ui.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/songs/list_song_controller.h"
#include "game/ui/songs/song_download_button.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

// ---- the page

void WeekSelect::Start() {
    if (modList) modList->onPick = {this, [this](int week) { SelectWeek(week); }};
    if (const auto& loader = SongDataLoaderController::ins)
        loader->onDownloadedSongData.Add(this, [this] { OnSongDataDownloaded(); });
}

void WeekSelect::Open() {
    LevelController& level = TheLevel();
    if (level.currentWeek <= 0) level.currentWeek = level.GetMaxWeekUnlocked(level.gameMode);
    if (level.GetWeekSong(level.currentWeek).empty()) level.currentWeek = 0;
    if (isOutdated && modList) modList->ReloadData();
    isOutdated = false;
    ShowCurrentWeek();
}

void WeekSelect::OnSongDataDownloaded() {
    isOutdated = true;
    if (IsOn()) OfferNewSongs({this, [this] { Open(); }});
}

// To the next week that has songs, and from the last to the first.
void WeekSelect::Leaf(int way) {
    LevelController& level = TheLevel();
    const int count = level.GetMaxWeekLocal() + 1, before = level.currentWeek;
    do level.currentWeek = (level.currentWeek + way + count) % count;
    while (level.currentWeek != before && level.GetWeekSong(level.currentWeek).empty());
    ShowCurrentWeek();
}

void WeekSelect::SelectWeek(int week) {
    if (week == TheLevel().currentWeek) return;
    TheLevel().currentWeek = week;
    ShowCurrentWeek();
}

// ---- the week that is shown

void WeekSelect::ShowCurrentWeek() {
    const LevelController& level = TheLevel();
    const auto songs = level.GetWeekSong(level.currentWeek);
    if (songs.empty()) return;
    currentWeek->text = songs.front()->singer;
    highScore->RefreshInfo(level.gameMode, level.eventId + "week-" + songs.front()->weekId);
    const bool isOpen = level.IsWeekUnlocked(level.gameMode, level.currentWeek);
    gStartGame->SetActive(isOpen);
    gLockWeek->SetActive(!isOpen);
    btnDownloadWeek->SetActive(GameConfig::DOWNLOAD_WEEK_ENABLE >= 1 && !level.IsWeekDownloaded(songs.front()->weekId));
    ShowItem(songs);
    PlayFirstSong();
    if (modList) modList->OnSelectWeekItem(level.currentWeek);
}

void WeekSelect::ShowItem(const std::vector<SongPtr>& songs) {
    const std::string& weekId = songs.front()->weekId;
    std::shared_ptr<Template> picture;
    if (IsPlainName(weekId)) picture = The<Resources>().Find<Template>("weekselect/" + weekId);
    if (!picture) picture = The<Resources>().Find<Template>("weekselect/Default");
    if (currentItem) currentItem->Destroy();
    currentItem = Instantiate(*picture->object, tWeekItemHolder.Get());
    const auto* item = currentItem->Get<WeekSelectItem>();
    for (std::size_t i = 0; i < item->listTrack.size(); ++i) {
        item->listTrack[i]->object->SetActive(i < songs.size());
        if (i < songs.size()) item->listTrack[i]->text = songs[i]->songName;
    }
    bPMTick->Add(item->character.Get());
    if (const auto* stage = currentItem->GetBelow<MapData>()) bPMTick->AddRange(stage->listTick);
}

// Beneath the page, once the player stays with a week.
void WeekSelect::PlayFirstSong() {
    TheLevel().LoadMapData([page = Ref<WeekSelect>(this)](bool isLoaded) {
        const auto& stage = TheLevel().mapPreload;
        if (isLoaded && stage && page && page->IsOn()) page->PlayMusicOf(*stage->object->Get<MapData>());
    });
}

void WeekSelect::PlayMusicOf(const MapData& stage) {
    const SongPtr song = TheLevel().GetSong(TheLevel().mapPreloadId);
    AudioManager2::Instance().PlayBGMusicTemp(stage.musicInst ? stage.musicInst : FindMusic(song->GetInstFileName()));
    auto* chart = object->GetOrAdd<LevelData>();
    if (chart->Init(song->GetFileId(), stage.noteDatas)) bPMTick->bpm = chart->bpm;
}

// ---- to play it without a network

void WeekSelect::DownloadWeekData() {
    const auto songs = TheLevel().GetWeekSong(TheLevel().currentWeek);
    OfferDownload({this, [this, songs] { StartRoutine(DownloadWeekRoutine(songs)); }});
}

Routine WeekSelect::DownloadWeekRoutine(std::vector<SongPtr> songs) {
    LoadingScreen::Show();
    for (const SongPtr& song : songs) {
        if (song != songs.front()) AdsManager::ShowAdsAndLoading(true, [](bool) {}, [] {});
        co_yield AssetDeliveryDownload::CheckAndDownloadMap(song);
        const bool isThere = song->IsPlayableOffline();
        const TextTranslator& texts = TextTranslator::Instance();
        ToastManager::Instance().showToast(isThere
                                               ? texts.GetCurrentLanguageTextByContentDefault("Downloaded successfully")
                                               : texts.GetCurrentLanguageText("text_3006", "Download failed"));
        if (!isThere) break;
    }
    ShowCurrentWeek();
    LoadingScreen::Hide();
}

REGISTER(WeekSelectItem)
REGISTER(WeekSelect)

}
