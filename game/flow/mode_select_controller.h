#pragma once
#include "engine/scene/template.h"
#include "game/core/singleton.h"
#include "game/flow/scene_controller.h"
#include "game/flow/select_mode.h"

namespace turnsong {

// A page of the hub that has something to do whenever it is opened, besides being shown.
struct HubPage {
    virtual ~HubPage() = default;
    virtual void Open() = 0;
    virtual void PlayMusic() {} // its own, after something else was heard
};

// The page "FreePlay" finds songs for others.
struct SongSearch {
    virtual ~SongSearch() = default;
    virtual Routine SearchSong(std::string text) = 0;
};

// The hub: a menu with a button for each way to play, and the pages behind them.
//
// A page is an object below `pages`, switched off until it is opened; it closes by being switched off again. It is found
// by its name: that of a mode, or any other. The one that was opened last lies on top of the others, and the menu
// is seen when none is open. The hub comes back with the way to play that was open last.
class ModeSelectController : public TheOne<ModeSelectController, SceneController> {
public:
    static inline std::string preSubscene; // a page that the next one opens, once
    static inline std::string wayBack;     // a page that led to another one: shown again when all are closed, once

    // ---- set in the scene
    Ref<Object> menu; // seen while no page is
    Ref<Object> pages;
    Ref<SelectMode> selectMode;                                                         // the difficulty
    std::shared_ptr<Template> leaderboardScreenTemplate, playerPPRankingScreenTemplate; // made when first asked for

    // A page, whose mode is played from now on, or "search_" and a text that songs are looked for with. It is opened again
    // in the next visit.
    void OpenSubScreen(std::string subScene) override;
    void ShowPage(std::string name); // any page, only for now
    bool HasPage(const std::string& name) const { return pages->Child(name) != nullptr; }
    void GoBack(); // closes the page on top

    // ---- ways to play
    void Choose(GameMode); // opens its page, or what stands for one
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
    void OnClickStartStoryMode(); // if it is open
    void OnClickTryWeekWithAds(); // opens it for an advert, and plays it

    // ---- elsewhere
    void OnClickRegularEvent(std::string eventId); // tells if it is over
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

    std::vector<std::string> opened; // to be opened again, the one on top last
    int storyWeek = 0;               // where its page was left; 0: the page chooses
    int askedWeek = -1;              // that it shows for somebody else, once; -1: none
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
