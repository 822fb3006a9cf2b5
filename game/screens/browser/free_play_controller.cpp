#include "game/screens/browser/free_play_controller.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/screens/browser/free_play_tab_header_controller.h"
#include "game/ui/loading/loading_screen.h"

namespace turnsong {

constexpr std::string_view searchPrefix = "search_";

// ---- opening and closing the page

void FreePlayController::Start() {
    TheLevel().eventId.clear();
    TheLevel().SetGameMode(gameMode);
    LoadingScreen::Hide();
}

void FreePlayController::Enable() {
    if (!tabHeaderController) {
        tabHeaderController = object->GetBelow<FreePlayTabHeaderController>(true);
        if (tabHeaderController) tabHeaderController->LoadListTabHeader(*this, State().tab, State().id);
    }
    OpenSubScreen("");
}

// True if another screen has asked one of the song lists to show a certain week.
static bool IsAimedAtWeek() {
    static constexpr std::string_view pages[] = {"FreePlay", "FreePlayLandscape", "PracticeFreePlay", "TwoZorbel"};
    return TheLevel().currentWeek >= 1 && std::ranges::find(pages, TheLevel().screenName) != std::end(pages);
}

void FreePlayController::OpenSubScreen(std::string name) {
    SceneController::OpenSubScreen(name);
    if (currentSubScreen.starts_with(searchPrefix)) {
        StartRoutine(SearchSong(currentSubScreen.substr(searchPrefix.size())));
        return OnCloseSubScreen(); // so that the next visit doesn't search again
    }
    const bool isAimedAtWeek = IsAimedAtWeek();
    TheLevel().screenName.clear();
    if (!isAimedAtWeek) {
        opening = StartRoutine(ComeBack());
        return;
    }
    FreePlayMemory::Instance().ownStates.try_emplace(gameMode, State());
    const auto& weeks = TheLevel().weeksInfo;
    const auto week = std::ranges::find(weeks, TheLevel().currentWeek, &WeekInfo::week);
    const bool isShown =
        week != weeks.end() && (!tabHeaderController || tabHeaderController->HasTab(MOD_SONGS, week->modId));
    opening = StartRoutine(isShown ? DelayedSelectListSong(MOD_SONGS, week->modId, 0)
                                   : DelayedSelectListSong(ALL_SONGS, "", 0)); // locked weeks may have no tab
}

// Waits for the end of the frame, because ListSongController::Start has to run first.
Routine FreePlayController::DelayedSelectListSong(int tab, std::string id, int scrollIndex) {
    co_yield FrameEnd();
    SelectListSong(tab, true, id, scrollIndex);
}

Routine FreePlayController::ComeBack() {
    co_yield FrameEnd();
    const FreePlayListState state = State();
    SelectListSong(state.tab, true, state.id, state.scrollIndex);
    if (state.search.empty()) co_return;
    listSongController->SetSearchText(state.search);
    listSongController->loadListSong(SEARCH_SONGS, "", state.searchScrollIndex);
}

// The page can close at any time, so its state is saved in every frame, except for searches that other screens started.
void FreePlayController::LateStep() {
    const std::string search = listSongController->SearchText();
    if (search != askedFor) askedFor.clear();
    if (opening.IsRunning() || !askedFor.empty()) return;
    FreePlayListState& state = State();
    state.search = search;
    const int first = std::max(0, listSongController->scroller->FirstVisible());
    (state.search.empty() ? state.scrollIndex : state.searchScrollIndex) = first;
}

void FreePlayController::OnBackButtonClick() {
    auto* hub = object->GetAbove<ModeSelectController>();
    if (!hub) return LoadScene(SCENE_MODE_SELECT());
    hub->GoBack();
    if (const auto own = FreePlayMemory::Instance().ownStates.extract(gameMode)) State() = own.mapped();
}

// ---- the list of songs

void FreePlayController::SelectListSong(int tab, bool force, std::string id, int scrollIndex) {
    listSongController->SetSearchText("");
    // Without `force`, the player has tapped a tab. Then the page no longer returns to the state that it had before
    // another screen asked for a week.
    if (!force) FreePlayMemory::Instance().ownStates.erase(gameMode);
    FreePlayListState& state = State();
    if (tab == state.tab && id == state.id && !force && !ModeOf(gameMode).isPractice) {
        scrolledToTop = !scrolledToTop;
        if (scrolledToTop) listSongController->ScrollToTop();
        else listSongController->ScrollToBottom();
        return;
    }
    scrolledToTop = false;
    state.tab = tab;
    state.id = id;
    listSongController->loadListSong(tab, id, scrollIndex);
    if (tabHeaderController) tabHeaderController->SetTabEnable(tab, id);
}

Routine FreePlayController::SearchSong(std::string text) {
    co_yield FrameEnd(); // by then ComeBack has restored the list
    const FreePlayListState state = State();
    SelectListSong(state.tab, true, state.id, 0); // the list to return to when the search is cleared
    listSongController->SetSearchText(askedFor = text);
}

REGISTER(FreePlayMemory)
REGISTER(FreePlayController)

}
