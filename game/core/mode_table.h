#pragma once
#include "game/core/game_mode.h"

namespace turnsong {

// The scenes in which songs are played. Those that other files ask for by name:
inline constexpr const char* SCENE_GAME = "Game";
inline constexpr const char* SCENE_GAME_LANDSCAPE = "GameLandscape";
inline constexpr const char* SCENE_GAME_NOTE_UP = "GameDownToUp";

// Which songs a mode plays.
enum class SongChoice { Free, Story, StoryNoteUp, NoteUp, OfEvent, OfCharacterTest };

// What a mode has, and can do. Who wants to know something of a mode asks for it here, and doesn't list modes.
struct Mode {
    const char* title = "";               // that players read
    std::string_view scene = SCENE_GAME;  // that plays its songs
    std::string_view challengeScene = ""; // that plays them when a challenge is laid over the mode; none: it can't be
    std::string_view songList = "";       // a screen with its songs, if there is no hub with a page for each mode
    std::string_view home = "";           // the screen that it belongs to; none: the hub
    SongChoice songs = SongChoice::Free;

    // Its sign in the hub, which leads to the page of the mode's name
    std::string_view flag = "";       // the remote value that shows it; none: it is always there
    std::string_view page = "";       // that it shares with another mode, unless it has its own
    const char* nameOfClicks = "";    // for analytics; none: the mode's name
    const int* weekToClear = nullptr; // opens it, as configured: see UnlockableMode; none: it is always open
    const char* invitation = "";      // what players read until then
    const char* newsId = nullptr;     // of the achievement that tells that it is open; none: nothing does
    const char* nameInNews = "";
    int placeInNews = 0; // if several open at once

    // Keys of a song's unlocks and of scores, as they were stored before each mode had keys of its own
    const char* oldSongKey = "{}";
    const char* oldScoreKey = "{}";

    // Older names in the event log, for a song that begins in its list and an advert that was watched for one
    std::string_view playEvent = "", adEvent = "";

    std::optional<GameMode> freePlay; // which shows the scores of its songs, too

    bool isStory = false;         // weeks are played in order, and open one by one
    bool isPractice = false;      // nothing is lost or won
    bool isLandscape = false;     // the device is held across
    bool isOnLanes = true;        // else it is a game of its own, without wrong presses
    bool isCharacterTest = false; // after a song its list comes again
    bool isSongSold = false;      // the result offers this song and the next one
    bool isRanked = false;        // for boards and performance points; who loses is offered practice
    bool hasHealth = true;        // that wrong touches and misses cost
    bool hasLuckyStars = true;    // of the boosts
    bool hasBannerRewards = true; // a click on a banner is paid
    bool hasSongOptions = false;  // the songs of its list have a panel with options
    bool ignoresHealthEvents = false;
    bool recommendsSongs = false; // below its result
    bool mayChangeMusic = true;   // the player can choose another song to be heard
};

// A new mode that has no row there doesn't compile.
Mode ModeOf(GameMode);

// How an event of a mode's list begins: by its older name, or by the mode's.
std::string EventNameOf(GameMode, std::string_view Mode::* olderName);

// All modes, in the order of their numbers.
std::vector<GameMode> AllModes();

bool IsSongScene(std::string_view name); // one in which songs are played, in whatever mode

}
