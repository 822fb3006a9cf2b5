#pragma once
#include "game/core/game_mode.h"

namespace turnsong {

// Names of game scenes that other files use, too
inline constexpr const char* SCENE_GAME = "Game";
inline constexpr const char* SCENE_GAME_LANDSCAPE = "GameLandscape";
inline constexpr const char* SCENE_GAME_NOTE_UP = "GameDownToUp";

// Which songs a mode plays; see LevelController::SongsOf.
enum class SongChoice { Free, Story, StoryNoteUp, NoteUp, OfEvent, OfCharacterTest };

// The properties of a mode. Code that depends on the mode should check a property here, not compare it with several
// modes.
struct Mode {
    const char* title = "";               // shown to players
    std::string_view scene = SCENE_GAME;  // scene in which its songs are played
    std::string_view challengeScene = ""; // scene in which its challenges are played; empty if it has none
    std::string_view songList = "";       // scene with the list of its songs, used if the hub has no page for it
    std::string_view home = "";           // scene to which the player returns; empty for the hub
    SongChoice songs = SongChoice::Free;

    // The mode's button in the hub, which opens the page with the mode's name
    std::string_view remoteKey = "";  // remote value that hides the button if it is 0; empty if it is always visible
    std::string_view page = "";       // another mode's page that the button opens; empty for the mode's own page
    const char* analyticsName = "";   // name of the button in analytics; empty for the mode's name
    const int* weekToClear = nullptr; // the week that unlocks the mode, see UnlockableMode; null if it is always open
    const char* invitation = "";      // text that players see while it is locked
    const char* unlockNoticeId = nullptr; // id of the achievement that announces the unlocked mode; null for none
    const char* unlockNoticeName = "";
    int unlockNoticeOrder = 0; // order of announcements if several modes are unlocked at once

    // Older keys of song unlocks and scores, from before each mode had keys of its own
    const char* oldSongKey = "{}";
    const char* oldScoreKey = "{}";

    // The mode's older names in analytics events: `playEvent` when a song is started from its list, `adEvent` when an
    // ad is watched to unlock a song. Empty for the mode's name.
    std::string_view playEvent = "", adEvent = "";

    std::optional<GameMode> highScoreMode; // for story modes: the mode under which the high scores of songs are stored

    bool isStory = false;         // weeks are played in order, and unlocked one by one
    bool isPractice = false;      // the result doesn't count; revivals are unlimited
    bool isLandscape = false;     // the device is held in landscape orientation
    bool isOnLanes = true;        // false if the mode has its own gameplay, in which no press is wrong
    bool isCharacterTest = false; // a mode for singing alone, which returns to its list after a song
    bool mustUnlockSongs = false; // songs have to be unlocked; the result offers to repeat the song or play the next
    bool isRanked = false;        // has leaderboards and performance points; offers practice to players who lose
    bool hasHealth = true;        // wrong touches and misses cost health
    bool hasLuckyStars = true;    // the lucky star is one of its boosts
    bool hasBannerRewards = true; // a click on a banner earns a reward
    bool hasSongOptions = false;  // songs in its list have a panel with options
    bool ignoresHealthEvents = false;
    bool recommendsSongs = false; // the result screen recommends other songs
    bool mayChangeMusic = true;   // the player can choose other music for a song
};

// The properties are listed in mode_table.cpp. A mode without an entry there doesn't compile.
Mode ModeOf(GameMode);

// The first part of an event's name in analytics: the older name if there is one, otherwise the mode's name.
std::string EventNameOf(GameMode, std::string_view Mode::* olderName);

// All modes, in the order of their numbers.
std::vector<GameMode> AllModes();

bool IsSongScene(std::string_view name); // whether songs are played in this scene, in any mode

}
