#pragma once
#include "game/core/singleton.h"
#include "game/flow/mode_select_controller.h"
#include "game/flow/songs/list_song_controller.h"
#include <map>

namespace turnsong {

class FreePlayTabHeaderController;

// Where a list was left.
struct FreePlayListState {
    int tab = ALL_SONGS;
    std::string id; // of the group of weeks, for its tab
    int scrollIndex = 0;
    std::string search; // that is seen instead, and where that was left
    int searchScrollIndex = 0;
};

// Remembers it for each game mode, as long as the game runs.
class FreePlayMemory : public Singleton<FreePlayMemory> {
public:
    std::map<GameMode, FreePlayListState> listStates;
    std::map<GameMode, FreePlayListState> ownStates; // while a week is shown that another screen has asked for

    FIELDS(FreePlayMemory, Component)
};

// All songs, for picking one: a page of the hub, or a scene of its own.
class FreePlayController : public SceneController, public SongSearch {
public:
    // set in the scene
    GameMode gameMode = GameMode::FreePlay;
    Ref<ListSongController> listSongController;

    // Another list; the one that is shown jumps to its top, then to its end, and so on.
    void SelectListSong(int tab, bool force, std::string id, int scrollIndex);
    Routine SearchSong(std::string text) override;
    void OpenSubScreen(std::string name) override; // may be "search_" and a text
    void OnBackButtonClick();

protected:
    void Enable() override;
    void Start() override;
    void LateStep() override;

private:
    FreePlayListState& State() const { return FreePlayMemory::Instance().listStates[gameMode]; }
    Routine DelayedSelectListSong(int tab, std::string id, int scrollIndex);
    Routine ComeBack();

    Ref<FreePlayTabHeaderController> tabHeaderController; // none until it is first shown
    Routine opening;
    bool scrolledToTop = false;
    std::string askedFor; // by another screen

    FIELDS(FreePlayController, SceneController, gameMode, listSongController)
    OPERATIONS(OnBackButtonClick)
};

}
