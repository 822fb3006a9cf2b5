#include "game/flow/mode_select_controller.h"
#include "engine/base/register.h"
#include "engine/device/analytics.h"
#include "game/catalogue/level_controller.h"
#include "game/catalogue/saved_week.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/game_config.h"
#include "game/core/text_utils.h"
#include "game/flow/watch_ad.h"
#include "game/services/remote/remote_config.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

namespace {

constexpr std::string_view searchPrefix = "search_";

}

void ModeSelectController::Wake() {
    TheOne::Wake();
    TheLevel().ResetCustomSong();
    TheLevel().eventId.clear();
}

void ModeSelectController::Start() {
    if (!preSubscene.empty()) OnCloseSubScreen(); // forgets the page of the last visit, to open only `preSubscene`
    SceneController::Start();
    if (!preSubscene.empty()) OpenSubScreen(std::exchange(preSubscene, ""));
    if (opened.empty()) ReturnToStory();
}

void ModeSelectController::LateStep() {
    ForgetClosedPages();
    if (!TopPage() && !pageToReopen.empty()) ShowPage(std::exchange(pageToReopen, ""));
    menu->SetActive(!TopPage());
}

// ---- pages

Object* ModeSelectController::TopPage() const {
    const auto& all = pages->children;
    const auto top = std::find_if(all.rbegin(), all.rend(), [](const auto& page) { return page->IsActive(); });
    return top == all.rend() ? nullptr : top->get();
}

Object* ModeSelectController::FindPage(const std::string& subScene) const {
    if (Object* own = pages->Child(subScene)) return own;
    const auto mode = ValueNamed<GameMode>(subScene);
    return mode ? pages->Child(ModeOf(*mode).page) : nullptr;
}

bool ModeSelectController::IsModeClosed(const std::string& page) {
    const auto mode = ValueNamed<GameMode>(page);
    const std::string key(mode ? ModeOf(*mode).remoteKey : "");
    return !key.empty() && RemoteConfig::GetRemoteInt(key, 1) < 1;
}

void ModeSelectController::OpenSubScreen(std::string subScene) {
    SceneController::OpenSubScreen(subScene);
    const std::string name = currentSubScreen;
    if (name.starts_with(searchPrefix)) return Search(name.substr(searchPrefix.size()));
    if (!FindPage(name) || (subScene.empty() && IsModeClosed(name))) {
        // If `subScene` is empty, the name was stored, maybe by an older version of the game. Then it isn't an error.
        if (!subScene.empty()) LogError("The hub has no page {}", name);
        return OnCloseSubScreen();
    }
    OpenPage(name);
}

void ModeSelectController::OpenPage(const std::string& name) {
    const Object* page = FindPage(name);
    requestedWeek = TheLevel().screenName == "StoryMode" ? TheLevel().currentWeek : -1;
    if (const auto mode = ValueNamed<GameMode>(name)) TheLevel().SetGameMode(*mode);
    std::erase_if(opened, [&](const std::string& other) { return FindPage(other) == page; });
    opened.push_back(name);
    ShowPage(page->name);
}

void ModeSelectController::Search(const std::string& text) {
    OnCloseSubScreen(); // don't repeat the search in the next visit
    if (HasPage("FreePlay")) OpenPage("FreePlay");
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
    ReturnToStory();
}

// Without an open page, the hub is in story mode. The story continues with the week that it showed last, not with one
// that another song list or an achievement has selected.
void ModeSelectController::ReturnToStory() {
    LevelController& level = TheLevel();
    if (level.gameMode != GameMode::StoryMode || level.currentWeek == requestedWeek) {
        level.SetGameMode(GameMode::StoryMode);
        level.currentWeek = storyWeek;
    }
    storyWeek = level.currentWeek;
}

// ---- game modes

// Songs of a mode are listed on a page of the hub, or in a scene of their own. Modes without a list start directly.
void ModeSelectController::Choose(GameMode wanted) {
    if (IsLeaving()) return;
    const Mode mode = ModeOf(wanted);
    const std::string name = NameOf(wanted);
    AnalyticsEventHub::NavigationEvents.OnClick(*mode.analyticsName ? mode.analyticsName : name);
    if (FindPage(name)) return OpenSubScreen(name);
    if (!mode.songList.empty()) {
        TheLevel().SetGameMode(wanted);
        return LoadScene(std::string(mode.songList));
    }
    TheLevel().gameMode = wanted;
    AudioManager2::Instance().StopBGM();
    LoadScene(TheLevel().GetSceneGameName());
}

// ---- elsewhere

void ModeSelectController::OnClickRegularEvent(std::string eventId) {
    if (IsLeaving()) return;
    EventService& events = TheLevel().eventService;
    const EventPtr event =
        eventId.empty() ? events.FindActiveEventByType(WeekEventType::REGULAR) : events.FindActiveEvent(eventId);
    if (!event) return ToastManager::Instance().showToast(Translate("This event is over"));
    events.SelectEvent(event->eventId);
    LoadScene(SCENE_EVENT_REGULAR);
}
void ModeSelectController::OnClickEvent(std::string scene) {
    LoadScene(scene);
    AnalyticsEventHub::NavigationEvents.OnClick("OnClickEvent_" + scene);
}
void ModeSelectController::OnClickHome() { LoadScene(SCENE_HOME); }

// ---- the week that is shown

// False if the story shows a banner instead of a week.
static bool IsWeekShown() { return !TheLevel().GetWeekSong(TheLevel().currentWeek).empty(); }

SongStart ModeSelectController::StartOfWeek() const {
    LevelController& level = TheLevel();
    level.timeStartLoadGame = The<Clock>().Real();
    return {.song = level.GetWeekSong(level.currentWeek).front(), .mode = level.gameMode};
}

void ModeSelectController::OnClickStartStoryMode() {
    if (IsLeaving() || !IsWeekShown() || !TheLevel().IsWeekUnlocked(TheLevel().gameMode, TheLevel().currentWeek))
        return;
    const auto saved = SavedWeek::Find();
    if (!saved) return PlayWeek(StartOfWeek());
    const auto answer = [this](const char* label, std::function<void()> play) {
        return CommonPopup::Answer{Translate(label), {this, [play] {
                                                          CommonPopup::ins->Hide();
                                                          play();
                                                      }}};
    };
    const auto goOn = [this, saved = *saved] {
        if (IsLeaving()) return;
        saved.RestoreScore();
        SongStart start = StartOfWeek();
        start.song = saved.next;
        start.isContinueGame = true;
        PlayWeek(start);
    };
    const std::string question = Translate("Go on with \"{0}\"? You have {1} points in this week so far.");
    CommonPopup::ins->Show("", Format(question, saved->next->songName, TextUtils::FormatThousands(saved->score)),
                           {answer("Go on", goOn), answer("Week from the start", [this] { PlayWeek(StartOfWeek()); })},
                           true);
}

void ModeSelectController::PlayWeek(const SongStart& start) {
    if (IsLeaving()) return;
    AudioManager2::Instance().StopBGM();
    AudioManager2::Instance().PlaySFX("confirmMenu");
    StartRoutine(LoadSongSceneRoutine(start));
    The<Analytics>().Note("StoryMode:PlaySong:" + start.song->id);
}

void ModeSelectController::OnClickTryWeekWithAds() {
    if (IsLeaving() || !IsWeekShown()) return;
    AnalyticsEventHub::NavigationEvents.OnClick("Unlock week");
    StartRoutine(TryWeekWithAdsRoutine());
}

// Loads the song while the advert is shown. The song starts when both are done, unless the player skips the advert.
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
    const Routine loading = StartRoutine(LoadSongSceneRoutine(start));
    co_yield Until{[this, loading] { return !loading.IsRunning() || !isTryingWeek; }};
    loading.Stop(); // a download mustn't continue in the background after a skipped advert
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
    if (Object* page = TopPage())
        if (auto music = page->GetBelow<HubPage>()) music->PlayMusic();
}

REGISTER(ModeSelectController)

}
