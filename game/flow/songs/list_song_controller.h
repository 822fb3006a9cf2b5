#pragma once
#include "engine/scene/template.h"
#include "engine/ui/list_view.h"
#include "game/catalogue/song.h"
#include "game/core/game_mode.h"

namespace turnsong {

// What a list of songs shows. The numbers are part of the names of tabs.
enum SongTab { ALL_SONGS = 1, FAVOURITE_SONGS = 2, SEARCH_SONGS = 3, NEWS_SONGS = 5, MOD_SONGS = 7 };

// After other songs were fetched: asks whether the player wants to see them, if he is still on the page when no other panel
// is open.
void OfferNewSongs(Component& page, Callback<> refresh);

// What a search can find a song by besides its name: its singer and the title of its week, as the screens call them and in
// English.
std::string WordsAbout(const Song&);

// The songs of a game mode as a list that can be searched.
class ListSongController : public Component {
public:
    // ---- set in the scene
    GameMode gameMode = GameMode::FreePlay;
    Ref<ListView> scroller;
    Ref<TextField> searchInputField;
    Ref<Object> informText;  // nothing was found
    Ref<Object> noFavorites; // none yet, and how a song becomes one
    Ref<Object> btnGoToTop;
    TemplateWith<"SongUI"> songTemplate, songTemplateNew; // the second one has more options
    TemplateWith<"SongUI"> playFullSongTemplate;          // may be missing
    TemplateWith<"RectArea"> noticeTemplate, adSongTemplate;
    TemplateWith<"RectArea"> endTemplate; // below the last song: room for the button that leads back to the top

    int currentTab = 0; // the last one, except for the search

    void loadListSong(int tab, std::string modId, int scrollIndex);
    void reloadData() { loadListSong(currentTab, selectedModId, 0); }
    void PrepareListSong(); // after the catalogue has changed
    void searchSong() { loadListSong(SEARCH_SONGS, "", 0); }

    void ScrollToTop();
    void ScrollToBottom();

    const std::vector<SongPtr>& Songs() const { return listSongs; } // none stands for the notice

protected:
    void Enable() override;
    void Start() override;

private:
    void ShowAll();
    void ShowNewest();
    void Search(const std::string& text);
    bool IsNoticeDue(const Song& before, const SongPtr&) const;
    const Template& TemplateFor(int index) const;
    void FillRow(Object& row, int index) const;
    void ShowGoToTop();
    void Refresh();
    static Routine JumpAtFrameEnd(Ref<ListSongController>, int index);

    std::vector<SongPtr> preparedSongs, listSongs;
    int noticeIndex = -1;
    std::string selectedModId;
    bool isOutdated = false; // other songs have come

    FIELDS(ListSongController, Component, gameMode, scroller, searchInputField, informText, noFavorites, btnGoToTop,
           songTemplate, songTemplateNew, playFullSongTemplate, noticeTemplate, adSongTemplate, endTemplate)
    OPERATIONS(reloadData, searchSong, ScrollToTop, ScrollToBottom)
};

}
