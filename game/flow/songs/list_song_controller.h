#pragma once
#include "engine/scene/template.h"
#include "engine/ui/list_view.h"
#include "game/catalogue/song.h"
#include "game/core/game_mode.h"

namespace turnsong {

// The tabs of a song list. Their objects are named after these numbers: "Tab_2" lists the favourites.
enum SongTab { ALL_SONGS = 1, FAVOURITE_SONGS = 2, SEARCH_SONGS = 3, NEWS_SONGS = 5, WEEK_SONGS = 6, MOD_SONGS = 7 };

// Call this after a new catalogue was downloaded. Once no other dialog is open, asks whether to refresh the page,
// unless the player has left it by then.
void OfferNewSongs(Component& page, Callback<> refresh);

// The texts by which a search finds a song, besides its name: its singer and the title of its week, both in English and
// in the player's language.
std::string WordsAbout(const Song&);

// The songs of a game mode as a list that can be searched.
class ListSongController : public Component {
public:
    // ---- set in the scene
    GameMode gameMode = GameMode::FreePlay;
    Ref<ListView> scroller;
    TemplateWith<"SongUI"> songTemplate;
    TemplateWith<"RectArea"> noticeTemplate;
    // These may be missing.
    Ref<TextField> searchInputField;
    Ref<Slider> verticalSlider; // scrolls the list: 1 is its top, 0 its end
    Ref<Object> informText;     // shown if nothing was found
    Ref<Object> noFavorites;    // shown if there are no favourites yet, and explains how to add one
    Ref<Object> btnGoToTop;
    TemplateWith<"SongUI"> songTemplateNew;      // has a button for SongOptionPopup
    TemplateWith<"SongUI"> playFullSongTemplate; // has a button to play the song in full
    TemplateWith<"RectArea"> adSongTemplate;     // if missing, templates/songs/AdSongRow
    TemplateWith<"RectArea"> endTemplate;        // an empty last row, which leaves room for `btnGoToTop`

    int currentTab = 0; // the tab that was opened last, not counting the search

    void loadListSong(int tab, std::string modId, int scrollIndex);
    void LoadListSongWeek(int week); // lists only the songs of this week
    void reloadData() { loadListSong(currentTab, selectedModId, 0); }
    void PrepareListSong(); // call this after the catalogue has changed

    std::string SearchText() const { return searchInputField ? searchInputField->text : ""; }
    void SetSearchText(const std::string&);
    void searchSong() { loadListSong(SEARCH_SONGS, "", 0); }

    void ScrollToTop();
    void ScrollToBottom();

    const std::vector<SongPtr>& Songs() const { return listSongs; } // includes null for the row with the notice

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
    void OnVerticalSlide();
    void OnScrollRect();
    void Refresh();
    static Routine JumpAtFrameEnd(Ref<ListSongController>, int index);

    std::vector<SongPtr> preparedSongs, listSongs;
    int noticeIndex = -1;
    int selectedWeek = -1;
    std::string selectedModId;
    bool isOutdated = false; // a new catalogue was downloaded

    FIELDS(ListSongController, Component, gameMode, scroller, searchInputField, verticalSlider, informText, noFavorites,
           btnGoToTop, songTemplate, songTemplateNew, playFullSongTemplate, noticeTemplate, adSongTemplate, endTemplate)
    OPERATIONS(LoadListSongWeek, reloadData, searchSong, ScrollToTop, ScrollToBottom)
};

}
