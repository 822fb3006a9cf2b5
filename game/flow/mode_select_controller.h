#pragma once
#include "engine/scene/template.h"
#include "game/core/singleton.h"
#include "game/flow/scene_controller.h"
#include "game/flow/select_mode.h"

namespace turnsong {

// For pages of the hub that have to do something whenever they are opened.
struct HubPage {
    virtual ~HubPage() = default;
    virtual void Open() = 0;
    virtual void PlayMusic() {} // restarts the page's own music after something else was played
};

// Lets other pages search for songs. The page "FreePlay" implements it.
struct SongSearch {
    virtual ~SongSearch() = default;
    virtual Routine SearchSong(std::string text) = 0;
};

// The hub: a menu with a button for each game mode, and the pages that these buttons open.
//
// A page is a child of `pages`, and open while its object is active. Pages are found by name; a game mode's page has
// the name of the mode, unless Mode::page names another. The page that was opened last is on top, and the menu is
// visible while no page is open. When the player comes back to the hub, it opens the game mode page that was open last.
class ModeSelectController : public TheOne<ModeSelectController, SceneController> {
public:
    static inline std::string preSubscene;  // page that the hub opens when it is loaded next; cleared then
    static inline std::string pageToReopen; // page that is opened again when all others are closed; cleared then

    // ---- set in the scene
    Ref<Object> menu; // visible while no page is open
    Ref<Object> pages;
    Ref<SelectMode> selectMode;                                                         // selects the difficulty
    std::shared_ptr<Template> leaderboardScreenTemplate, playerPPRankingScreenTemplate; // instantiated on first use

    // Opens the page of a game mode and selects that mode. The page is opened again in the next visit. With a name like
    // "search_moon", searches for songs instead.
    void OpenSubScreen(std::string subScene) override;
    void ShowPage(std::string name); // opens any page, without remembering it for the next visit
    bool HasPage(const std::string& name) const { return pages->Child(name) != nullptr; }
    static bool IsModeClosed(const std::string& page); // true if remote values hide the button of this game mode
    void GoBack();                                     // closes the page on top

    // ---- game modes
    void Choose(GameMode); // opens the mode's page, or a scene if it has none
    void OnClickStoryMode() { Choose(GameMode::StoryMode); }
    void OnClickStoryModeNoteUp() { Choose(GameMode::StoryModeNoteUp); }
    void OnClickFreePlay() { Choose(GameMode::FreePlay); }
    void OnClickFreePlayLandscape() { Choose(GameMode::FreePlayLandscape); }
    void OnClickFreePlayTwoZorbel() { Choose(GameMode::TwoZorbel); }
    void OnClickFreePlayPlinkaro() { Choose(GameMode::PlinkaroFreePlay); }
    void OnClickFreePlayShottingGame() { Choose(GameMode::FreePlayShottingGame); }
    void OnClickCharacterTestMode() { Choose(GameMode::CharacterTest); }
    void OnClickCharacterTestV2Mode() { Choose(GameMode::CharacterTestV2); }
    void OnClickFoodMode() { Choose(GameMode::Food); }
    void OnChallengeMenuClicked() { Choose(GameMode::Challenge); }
    void OnClickPracticeFreePlay() { Choose(GameMode::PracticeFreePlay); }

    // ---- the week that is shown
    void OnClickStartStoryMode(); // starts the week if it is unlocked
    void OnClickTryWeekWithAds(); // shows an advert, then unlocks and starts the week

    // ---- elsewhere
    // Opens the event, or the current one if `eventId` is empty. If it is over, shows a message instead.
    void OnClickRegularEvent(std::string eventId);
    void OnClickEvent(std::string scene);
    void OnClickHome();
    void OnClickLeaderBoard() { ShowMadePage("Leaderboard", leaderboardScreenTemplate); }
    void OnClickPlayerPPRankingButton() { ShowMadePage("PlayerPPRanking", playerPPRankingScreenTemplate); }

protected:
    void Wake() override;
    void Start() override;
    void LateStep() override;

private:
    bool IsLeaving() const { return isLoadingScene || isTryingWeek; }
    Object* TopPage() const;
    Object* FindPage(const std::string& subScene) const;
    void ShowMadePage(const std::string& name, const std::shared_ptr<Template>&);
    void ForgetClosedPages();
    void ReturnToStory();
    void OpenPage(const std::string& name);
    void Search(const std::string& text);

    SongStart StartOfWeek() const;
    void PlayWeek(const SongStart&);
    Routine TryWeekWithAdsRoutine();
    void ShowAdForWeek();
    void EndTry();

    std::vector<std::string> opened; // names of the open game mode pages, the top one last
    int storyWeek = 0;               // the week that the story showed last; 0 lets its page choose one
    int requestedWeek = -1;          // the story week that another page or a banner has requested; -1 for none
    bool isTryingWeek = false, isAdRequested = false, isAdOver = false, isWeekReady = false;

    FIELDS(ModeSelectController, SceneController, menu, pages, selectMode, leaderboardScreenTemplate,
           playerPPRankingScreenTemplate)
    OPERATIONS(ShowPage, GoBack, OnClickStoryMode, OnClickStoryModeNoteUp, OnClickFreePlay, OnClickFreePlayLandscape,
               OnClickFreePlayTwoZorbel, OnClickFreePlayPlinkaro, OnClickFreePlayShottingGame, OnClickCharacterTestMode,
               OnClickCharacterTestV2Mode, OnClickFoodMode, OnChallengeMenuClicked, OnClickPracticeFreePlay,
               OnClickStartStoryMode, OnClickTryWeekWithAds, OnClickRegularEvent, OnClickEvent, OnClickHome,
               OnClickLeaderBoard, OnClickPlayerPPRankingButton)
};

}
