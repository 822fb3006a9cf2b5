#pragma once
#include "game/core/singleton.h"
#include "game/flow/mode_select_controller.h"
#include "game/flow/songs/list_song_controller.h"
#include <map>

namespace turnsong {

class FreePlayTabHeaderController;

// The state in which the player left a list of songs.
struct FreePlayListState {
    int tab = ALL_SONGS;
    std::string id; // mod id, if the tab shows a group of weeks
    int scrollIndex = 0;
    std::string search; // if not empty, its results are shown instead of the tab
    int searchScrollIndex = 0;
};

// Keeps the state of each game mode's list as long as the game runs.
class FreePlayMemory : public Singleton<FreePlayMemory> {
public:
    std::map<GameMode, FreePlayListState> listStates;
    // While a list shows a week that another screen asked for: the state in which the player had left the list
    std::map<GameMode, FreePlayListState> ownStates;

    FIELDS(FreePlayMemory, Component)
};

// Lets the player choose a song from a list. Either a page of the hub or a scene of its own.
class FreePlayController : public SceneController, public SongSearch {
public:
    // set in the scene
    GameMode gameMode = GameMode::FreePlay;
    Ref<ListSongController> listSongController;

    // Opens the list of a tab. If that list is already open and `force` is false, jumps to its top instead, and the
    // next time to its end. In PracticeFreePlay, always opens it again.
    void SelectListSong(int tab, bool force, std::string id, int scrollIndex);
    Routine SearchSong(std::string text) override;
    void OpenSubScreen(std::string name) override; // a name like "search_moon" starts a search
    void OnBackButtonClick();

protected:
    void Enable() override;
    void Start() override;
    void LateStep() override;

private:
    FreePlayListState& State() const { return FreePlayMemory::Instance().listStates[gameMode]; }
    Routine DelayedSelectListSong(int tab, std::string id, int scrollIndex);
    Routine ComeBack();

    Ref<FreePlayTabHeaderController> tabHeaderController; // null until the page is first shown
    Routine opening;
    bool scrolledToTop = false;
    std::string askedFor; // the text that another screen wanted to search for

    FIELDS(FreePlayController, SceneController, gameMode, listSongController)
    OPERATIONS(OnBackButtonClick)
};

}
