#include "game/flow/songs/list_song_controller.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/scene/game.h"
#include "engine/store/resources.h"
#include "game/assets/song_data_loader_controller.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/game_static.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/flow/scene_controller.h"
#include "game/flow/songs/song_lock.h"
#include "game/flow/songs/song_ui.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/shade.h"
#include <unordered_set>

namespace turnsong {

constexpr int rowsOnScreen = 6;
constexpr int rowsBeforeGoToTop = 3; // if more rows are above the screen, `btnGoToTop` is shown

void ListSongController::Start() {
    if (!adSongTemplate) adSongTemplate = The<Resources>().Find<Template>("templates/songs/AdSongRow");
    PrepareListSong();
    scroller->onMoving.Add(this, [this](bool isMoving) {
        if (!isMoving) ShowGoToTop();
    });
    scroller->onScroll.Add(this, [this] { OnScrollRect(); });
    if (verticalSlider) verticalSlider->onChanged.Add(this, [this] { OnVerticalSlide(); });
    if (const auto& loader = SongDataLoaderController::ins)
        loader->onDownloadedSongData.Add(this, [this] {
            isOutdated = true; // if the player declines, the list is refreshed when it is opened next
            if (IsOn()) OfferNewSongs(*this, {this, [this] { Refresh(); }});
        });
}

void ListSongController::Enable() {
    if (isOutdated) Refresh();
}

// ---- which songs there are

void ListSongController::PrepareListSong() {
    preparedSongs = TheLevel().listSong;
    if (const SongDataPtr& adverts = TheLevel().songDataAds; adverts && gameMode != GameMode::PracticeFreePlay) {
        std::unordered_set<std::string> known;
        for (const SongPtr& song : preparedSongs) known.insert(song->id);
        const auto inEvents = TheLevel().eventService.GetActiveEventWeekIds();
        for (const SongPtr& song : adverts->listSong)
            if (!known.contains(song->id) && std::ranges::find(inEvents, song->weekId) == inEvents.end())
                preparedSongs.push_back(song);
    }
}

void ListSongController::loadListSong(int tab, std::string modId, int scrollIndex) {
    if (tab == SEARCH_SONGS && ForSearch(SearchText()).empty()) tab = currentTab;
    if (tab != SEARCH_SONGS) currentTab = tab;
    if (!modId.empty()) selectedModId = std::move(modId);
    listSongs.clear();
    noticeIndex = -1;
    switch (tab) {
    case ALL_SONGS: ShowAll(); break;
    case FAVOURITE_SONGS:
        for (const SongPtr& song : preparedSongs)
            if (PlayerDataStore::IsSongFavorite(gameMode, song->id)) listSongs.push_back(song);
        break;
    case SEARCH_SONGS: Search(SearchText()); break;
    case NEWS_SONGS: ShowNewest(); break;
    case WEEK_SONGS: listSongs = TheLevel().GetWeekSong(selectedWeek, gameMode); break;
    case MOD_SONGS:
        for (const WeekInfo& week : TheLevel().weeksInfo)
            if (week.modId == selectedModId)
                std::ranges::copy(TheLevel().GetWeekSong(week.week), std::back_inserter(listSongs));
        break;
    default: break;
    }
    Switch(informText, tab == SEARCH_SONGS && listSongs.empty());
    Switch(noFavorites, tab == FAVOURITE_SONGS && listSongs.empty());
    const bool hasEnd = endTemplate && int(listSongs.size()) > rowsOnScreen;
    scroller->Show(int(listSongs.size()) + hasEnd, [this](int i) -> const Object& { return *TemplateFor(i).object; },
                   {this, [this](Object& row, int i) { FillRow(row, i); }});
    object->game->StartRoutine(JumpAtFrameEnd(this, scrollIndex));
}

void ListSongController::LoadListSongWeek(int week) {
    selectedWeek = week;
    loadListSong(WEEK_SONGS, "", 0);
}

void ListSongController::SetSearchText(const std::string& text) {
    if (searchInputField) searchInputField->Set(text);
}

void ListSongController::ShowAll() {
    SongPtr before;
    for (const SongPtr& song : preparedSongs) {
        if (before && noticeIndex < 0 && IsNoticeDue(*before, song)) {
            noticeIndex = int(listSongs.size());
            listSongs.push_back(nullptr);
        }
        listSongs.push_back(song);
        before = song;
    }
}

// The notice says that stars earned in the story open songs here, too. A list contains it at most once, before a locked
// song that adverts can open. That song and the one before it must both have too few stars.
bool ListSongController::IsNoticeDue(const Song& before, const SongPtr& song) const {
    const auto lacksStars = [](const Song& one) {
        return GameStatic::getHighScoreStar(one.id) < GameConfig::NUMBER_STAR_TO_UNLOCK_SONG;
    };
    const SongLock lock{gameMode, song};
    return song->songType != SongType::ADS && GameConfig::CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE > 0 &&
           GameConfig::NUMBER_ADS_TO_UNLOCK_SONG > 0 && !lock.IsOpen() && lock.AdsLeft() >= 1 && lacksStars(*song) &&
           lacksStars(before);
}

void ListSongController::ShowNewest() {
    listSongs = TheLevel().listSong;
    std::ranges::stable_sort(listSongs, std::greater(), [](const SongPtr& song) { return song->CreatedDate(); });
    if (int(listSongs.size()) > GameConfig::NUM_SONGS_NEW_IN_LIST)
        listSongs.resize(std::size_t(std::max(0, GameConfig::NUM_SONGS_NEW_IN_LIST)));
}

static std::string InBothLanguages(const std::string& english) {
    return english.empty() ? "" : english + "\n" + Translate(english) + "\n";
}

std::string WordsAbout(const Song& song) {
    return InBothLanguages(song.singer) + InBothLanguages(TheLevel().GetWeekTitle(song.week));
}

// Lists first the songs whose name matches, then those whose singer or week does, then those whose id does.
void ListSongController::Search(const std::string& text) {
    const auto fits = [wanted = ForSearch(text)](const std::string& words) {
        return ForSearch(words).find(wanted) != std::string::npos;
    };
    std::vector<SongPtr> bySinger, byId;
    for (const SongPtr& song : preparedSongs) {
        if (fits(song->songName)) listSongs.push_back(song);
        else if (fits(WordsAbout(*song))) bySinger.push_back(song);
        else if (fits(song->id)) byId.push_back(song);
    }
    std::ranges::copy(bySinger, std::back_inserter(listSongs));
    std::ranges::copy(byId, std::back_inserter(listSongs));
}

// Callbacks that refresh the open pages if the player agrees. Several pages can be open on top of each other.
static std::vector<Callback<>> openPages;

// Waits until no other dialog is open, because the player may be about to touch its "Yes", and until no song or scene
// is being loaded.
static Routine AskOnceNoDialogIsOpen(Ref<SceneController> scene) {
    co_yield Until{[scene] { return !Shade::IsUp() && !LoadingScreen::IsShown() && !(scene && scene->IsLoadingNext()); }};
    if (openPages.empty()) co_return; // the question was already asked for all pages
    const auto refresh = [pages = std::exchange(openPages, {})] {
        for (const Callback<>& page : pages) page();
    };
    CommonPopup::ins->Ask("", Translate("New song data is downloaded, do you want to refresh list song now?"),
                          {ForEver(), refresh});
}

void OfferNewSongs(Component& page, Callback<> refresh) {
    openPages.push_back(std::move(refresh));
    page.StartRoutine(AskOnceNoDialogIsOpen(page.object->GetAbove<SceneController>()));
}

void ListSongController::Refresh() {
    isOutdated = false;
    PrepareListSong();
    searchSong(); // shows the current tab if the search field is empty
}

// ---- rows

const Template& ListSongController::TemplateFor(int index) const {
    if (index == int(listSongs.size())) return *endTemplate;
    const SongPtr& song = listSongs[std::size_t(index)];
    if (!song) return *noticeTemplate;
    if (song->songType == SongType::ADS) return *adSongTemplate;
    if (GameConfig::CUSTOM_SONG_OPTION_ENABLE >= 1) return songTemplateNew ? *songTemplateNew : *songTemplate;
    if (GameConfig::SONG_UI_CUSTOM == 1 && playFullSongTemplate) return *playFullSongTemplate;
    return *songTemplate;
}

void ListSongController::FillRow(Object& row, int index) const {
    if (index == int(listSongs.size())) return;
    const SongPtr& song = listSongs[std::size_t(index)];
    const bool isAfterNotice = noticeIndex >= 0 && index > noticeIndex; // the notice itself has no number
    const std::string number = std::to_string(index + !isAfterNotice);
    if (auto* normal = row.Get<SongUI>()) {
        normal->gameMode = gameMode;
        normal->SetInfo(number, song);
    }
    if (auto* advert = row.Get<AdSongUI>()) advert->SetInfo(number, song);
}

// ---- scrolling

Routine ListSongController::JumpAtFrameEnd(Ref<ListSongController> list, int index) {
    co_yield FrameEnd();
    if (!list) co_return;
    list->scroller->JumpTo(index);
    list->ShowGoToTop();
    list->OnScrollRect();
}

void ListSongController::ScrollToTop() {
    scroller->JumpTo(0);
    ShowGoToTop();
}

void ListSongController::ScrollToBottom() {
    scroller->JumpTo(int(listSongs.size()) - rowsOnScreen);
    ShowGoToTop();
}

void ListSongController::ShowGoToTop() { Switch(btnGoToTop, scroller->FirstVisible() > rowsBeforeGoToTop); }

void ListSongController::OnVerticalSlide() {
    const float fromTop = 1 - verticalSlider->value;
    scroller->SetPosition({0, fromTop});
    Switch(btnGoToTop, fromTop * float(listSongs.size()) > rowsBeforeGoToTop);
}

void ListSongController::OnScrollRect() {
    if (!verticalSlider) return;
    verticalSlider->value = 1 - scroller->Position().y;
    verticalSlider->Show();
}

REGISTER(ListSongController)

}
