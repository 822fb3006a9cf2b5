#include "game/flow/mode_select_controller.h"
#include "engine/base/register.h"
#include "engine/device/analytics.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/flow/watch_ad.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/loading/loading_screen.h"

namespace turnsong {

namespace {

// What the names stand for that are stored, and that banners and achievements name: a mode and its page. Most are called
// like the mode.
struct WayToPlay {
    std::string_view name;
    std::optional<GameMode> mode;
    std::string_view page; // where there is none of the way's own name
};
constexpr WayToPlay otherWays[] = {{"StoryModeNoteUp", GameMode::StoryModeNoteUp, "StoryMode"},
                                   {"character", std::nullopt, ""},
                                   {"CharacterTest", GameMode::CharacterTestV2, "FreePlay"},
                                   {"Challenge", GameMode::Challenge, "FreePlay"}};
constexpr std::string_view searchPrefix = "search_";

std::optional<WayToPlay> FindWay(std::string_view name) {
    const auto other = std::ranges::find(otherWays, name, &WayToPlay::name);
    if (other != std::end(otherWays)) return *other;
    const auto mode = ValueNamed<GameMode>(name);
    return mode ? std::optional(WayToPlay{name, mode, ""}) : std::nullopt;
}

void NoteClick(const std::string& label) { The<Analytics>().Note("INavigationMenu:click:" + label); }

}

void ModeSelectController::Wake() {
    TheOne::Wake();
    TheLevel().eventId.clear();
}

void ModeSelectController::Start() {
    SceneController::Start();
    if (!preSubscene.empty()) OpenSubScreen(std::exchange(preSubscene, ""));
    if (opened.empty()) TheLevel().SetGameMode(GameMode::StoryMode);
}

void ModeSelectController::LateStep() {
    ForgetClosedPages();
    if (!TopPage() && !wayBack.empty()) ShowPage(std::exchange(wayBack, ""));
    menu->SetActive(!TopPage());
}

// ---- pages

Object* ModeSelectController::TopPage() const {
    const auto& all = pages->children;
    const auto top = std::find_if(all.rbegin(), all.rend(), [](const auto& page) { return page->IsActive(); });
    return top == all.rend() ? nullptr : top->get();
}

Object* ModeSelectController::FindPage(const std::string& subScene) const {
    const auto way = FindWay(subScene);
    if (!way) return nullptr;
    Object* own = pages->Child(subScene);
    return own || way->page.empty() ? own : pages->Child(way->page);
}

void ModeSelectController::OpenSubScreen(std::string subScene) {
    SceneController::OpenSubScreen(subScene);
    const std::string name = currentSubScreen;
    if (name.starts_with(searchPrefix)) return Search(name.substr(searchPrefix.size()));
    Object* page = FindPage(name);
    if (!page) return OnCloseSubScreen(); // an older version had it

    if (const auto mode = FindWay(name)->mode) TheLevel().SetGameMode(*mode);
    std::erase_if(opened, [&](const std::string& other) { return FindPage(other) == page; });
    opened.push_back(name);
    ShowPage(page->name);
}

void ModeSelectController::Search(const std::string& text) {
    OnCloseSubScreen(); // only this time
    ShowPage("FreePlay");
    if (auto songs = pages->GetBelow<SongSearch>()) StartRoutine(songs->SearchSong(text));
}

void ModeSelectController::ShowPage(std::string name) {
    Object* page = pages->Child(name);
    if (!page) return LogError("The hub has no page {}", name);
    page->SetIndex(-1);
    page->SetActive(true);
    if (auto opening = page->GetBelow<HubPage>()) opening->Open();
}

void ModeSelectController::ShowMadePage(const std::string& name, const std::shared_ptr<Template>& original) {
    if (!original) return;
    if (!pages->Child(name)) Instantiate(*original->object, pages.Get())->name = name;
    ShowPage(name);
}

void ModeSelectController::GoBack() {
    if (Object* page = TopPage()) page->SetActive(false);
}

void ModeSelectController::ForgetClosedPages() {
    if (opened.empty() || FindPage(opened.back())->IsActive()) return;
    opened.pop_back();
    if (!opened.empty()) return OpenSubScreen(opened.back());
    OnCloseSubScreen();
    TheLevel().SetGameMode(GameMode::StoryMode);
}

// ---- ways to play

// Lists of songs are pages of the hub, or scenes of their own where there is only a small one.
void ModeSelectController::OpenList(GameMode mode, const std::string& page, const std::string& ownScene,
                                    const char* label) {
    if (IsLeaving()) return;
    TheLevel().SetGameMode(mode);
    if (GameConfig::MODE_SELECT_3 >= 1) OpenSubScreen(page);
    else LoadScene(ownScene);
    NoteClick(label);
}

void ModeSelectController::OpenScene(GameMode mode, const std::string& scene, const char* label) {
    if (IsLeaving()) return;
    TheLevel().SetGameMode(mode);
    LoadScene(scene);
    NoteClick(label);
}

void ModeSelectController::OnClickStoryMode() {
    OpenSubScreen("StoryMode");
    NoteClick("StoryMode");
}
void ModeSelectController::OnClickStoryModeNoteUp() {
    OpenSubScreen("StoryModeNoteUp");
    NoteClick("NoteUp");
}
void ModeSelectController::OnClickFreePlay() {
    OpenList(GameMode::FreePlay, "FreePlay", SCENE_LEVEL_SELECT(), "FreePlay");
}
void ModeSelectController::OnClickFreePlayLandscape() {
    OpenList(GameMode::FreePlayLandscape, "FreePlayLandscape", SCENE_LEVEL_SELECT_LANDSCAPE(), "FreePlayLandscape");
}
void ModeSelectController::OnClickFreePlayTwoZorbel() {
    OpenList(GameMode::TwoZorbel, "TwoZorbel", SCENE_LEVEL_SELECT_TWO_ZORBEL(), "TwoZorbel");
}
void ModeSelectController::OnClickCharacterTestMode() {
    OpenList(GameMode::CharacterTest, "CharacterTest", SCENE_LEVEL_SELECT_CHARACTER_TEST(), "Character test");
}
void ModeSelectController::OnChallengeMenuClicked() {
    OpenList(GameMode::Challenge, "Challenge", SCENE_CHALLENGE(), "Challenge");
}
void ModeSelectController::OnClickPracticeFreePlay() {
    OpenList(GameMode::PracticeFreePlay, "PracticeFreePlay", SCENE_LEVEL_SELECT(), "PracticeFreePlay");
}
void ModeSelectController::OnClickFreePlayPlinkaro() {
    OpenScene(GameMode::PlinkaroFreePlay, SCENE_LEVEL_SELECT_PLINKARO, "Plinkaro");
}
void ModeSelectController::OnClickFreePlayShottingGame() {
    OpenScene(GameMode::FreePlayShottingGame, SCENE_LEVEL_SELECT_SHOTTING_GAME, "Shotting");
}
void ModeSelectController::OnClickCharacterTestV2Mode() {
    OpenScene(GameMode::CharacterTestV2, SCENE_LEVEL_SELECT_CHARACTER_TEST_V2, "Character test V2");
}
void ModeSelectController::OnClickFoodMode() {
    if (IsLeaving()) return;
    TheLevel().gameMode = GameMode::Food; // which plays no list
    AudioManager2::Instance().StopBGM();
    LoadScene(TheLevel().GetSceneGameName());
    NoteClick("Food Mode");
}

// ---- elsewhere

void ModeSelectController::OnClickRegularEvent() {
    if (!IsLeaving()) LoadScene(SCENE_EVENT_REGULAR);
}
void ModeSelectController::OnClickEvent(std::string scene) {
    LoadScene(scene);
    NoteClick("OnClickEvent_" + scene);
}
void ModeSelectController::OnClickHome() { LoadScene(SCENE_HOME); }

// ---- the week that is shown

SongStart ModeSelectController::StartOfWeek() const {
    LevelController& level = TheLevel();
    level.timeStartLoadGame = The<Clock>().Real();
    return {.song = level.GetWeekSong(level.currentWeek).front(),
            .mode = level.gameMode,
            .difficulty = level.gameDifficultMode};
}

void ModeSelectController::OnClickStartStoryMode() {
    if (IsLeaving() || !TheLevel().IsWeekUnlocked(TheLevel().gameMode, TheLevel().currentWeek)) return;
    AudioManager2::Instance().StopBGM();
    AudioManager2::Instance().PlaySFX("confirmMenu");
    const SongStart start = StartOfWeek();
    StartRoutine(LoadSongSceneRoutine(start));
    The<Analytics>().Note("StoryMode:PlaySong:" + start.song->id);
}

void ModeSelectController::OnClickTryWeekWithAds() {
    if (IsLeaving()) return;
    NoteClick("Unlock week");
    StartRoutine(TryWeekWithAdsRoutine());
}

// The song is made ready behind the advert. It begins when both are there.
Routine ModeSelectController::TryWeekWithAdsRoutine() {
    isTryingWeek = true;
    isAdRequested = isAdOver = isWeekReady = false;
    AudioManager2::Instance().StopBGM();
    SongStart start = StartOfWeek();
    start.isChangeSceneAfterLoaded = false;
    start.onLoadedSceneCb = {this, [this] { isWeekReady = true; }};
    start.onProgress = {this, [this](float share) {
                            if (share >= 0.01f) ShowAdForWeek();
                        }};
    co_yield LoadSongSceneRoutine(start);
    if (isAdRequested) co_yield Until{[this] { return isAdOver; }};
    const bool isEarned = std::exchange(isTryingWeek, false);
    if (!isEarned || !isWeekReady) co_return;
    LoadScene(TheLevel().GetSceneGameName());
    The<Analytics>().Note("StoryMode:PlaySong:" + start.song->id);
}

void ModeSelectController::ShowAdForWeek() {
    if (std::exchange(isAdRequested, true)) return;
    const auto unlock = [this] {
        LevelController& level = TheLevel();
        const char* what = level.gameMode == GameMode::StoryModeNoteUp ? "NoteUpUnlockWeek:" : "UnlockWeek:";
        The<Analytics>().Note(Format("WeekSelect:{}{}", what, level.currentWeek));
        level.UnlockWeek(level.currentWeek, level.gameMode);
        isAdOver = true;
    };
    WatchAdFor({this, unlock}, {this, [this] { EndTry(); }});
}

void ModeSelectController::EndTry() {
    isTryingWeek = false;
    isAdOver = true;
    LoadingScreen::Hide();
}

REGISTER(ModeSelectController)

}
