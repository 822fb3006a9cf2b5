#pragma once
#include "engine/base/service.h"
#include "engine/base/signal.h"
#include "engine/scene/component.h"
#include "engine/scene/template.h"
#include "game/catalogue/song_data.h"
#include "game/core/mode_table.h"
#include "game/core/session.h"
#include "game/core/singleton.h"
#include <functional>
#include <map>
#include <optional>

namespace engine {
class Sound;
}

namespace turnsong {

// The options with which a song is started. All of them still apply when the player repeats the song, and `isTryWeek`
// and `ownDifficulty` also for the next song. They are reset when the player goes anywhere else.
struct SongPlay {
    bool isTryWeek = false;                     // a trial of a story week: unlocks nothing and ends after the week
    bool isSwapCharacter = false;               // the player sings the opponent's part
    bool isBotPlay = false;                     // the game plays the song by itself, and the result doesn't count
    bool isCustomSong = false;                  // started with options that cost an advert; see SongOptionPopup
    int startTimeCustom = 0, endTimeCustom = 0; // seconds; 0 for the song's own start or end
    std::shared_ptr<Sound> customAudioClip;     // replaces the song's music; null if nothing does
    bool isMusicTooShort = false;               // `customAudioClip` ends before the last note
    std::optional<DifficultMode> ownDifficulty; // replaces the player's selection for this song

    bool IsCut() const { return startTimeCustom > 0 || endTimeCustom > 0 || isMusicTooShort; }
};

// The game session: the catalogues, the song list of the current game mode, the current week and song, and the scores
// of the run. The only instance lives as long as the game; screens and songs read and write it through `ins`.
//
// Weeks are numbered from 0 in story order. If a song doesn't exist, functions return null, or -1 for its index.
class LevelController : public TheOne<LevelController>, public Session, public SongPlay {
public:
    // Catalogues. Downloaded ones replace those that are set in the template.
    SongDataPtr songData;
    SongDataPtr songDataAds; // advertised songs
    SongDataPtr songDataCharacterTest;
    SongDataPtr eventSongData;
    EventService eventService;

    std::vector<SongPtr> listAllSongs;                   // the main catalogue in the order of play
    std::vector<SongPtr> listSong;                       // the songs of the current game mode
    std::vector<WeekInfo> weeksInfo;                     // all weeks of the main catalogue, except those of events
    std::vector<WeekRelationship> listWeekRelationships; // one for each entry of `weeksInfo`

    // The current game mode and song
    GameMode gameMode = GameMode::FreePlay;
    GameMode gameModeChallenge = GameMode::FreePlay; // the mode that the current challenge is played in
    DifficultMode gameDifficultMode = DifficultMode::normal;
    int currentSongId = 0; // index in `listSong`
    int currentWeek = 0;   // in a week event, the index in the event's list of weeks
    std::string eventId;   // id of the current week event; empty if there is none

    // Scores since StartGame or ReplaySong: of all songs, and of the current week
    int currentScore = 0;
    int weekScore = 0;
    int weekScoreWeek = -1;  // the week that `weekScore` belongs to; -1 for none
    bool isWeekPaid = false; // the coins for clearing that week have been paid

    int numRevival = 0;        // revivals in this song
    bool isOtherMusic = false; // another song's music is played instead, so the run sets no records

    // Choices that apply to all songs, until the player changes them
    bool isSelectPlayer1 = true;   // duel: the lower player sings the song's player part, not its opponent part
    int tapAreaControlMode = 1;    // layout of the touch areas in landscape modes, 1 to 3
    int currentCharacterIndex = 0; // the selected singer of the Solo mode; see CharacterConfig

    // The stage of the current week's first song, which the week selection loads in advance
    std::shared_ptr<Template> mapPreload;
    std::string mapPreloadId;

    bool needUpdateListSong = false;  // the song lists have to be rebuilt once the current song is over
    double timeStartLoadGame = 0;     // start of loading a song, in real seconds since the game's start; for the log
    std::string screenId, screenName; // set by banners and links: item to show in the wardrobe, and requested page
    int numWeekBanner = 0;            // number of pages with banners after the last week

    Signal<> onLevelChanged;                 // tells the running game to reload its scene
    Signal<const Song&, int> onNewBestScore; // to be posted to the song's leaderboard

    // ---- catalogues and lists
    void PrepareListSong();                      // rebuilds all lists, but not before the current song is over
    void PrepareListSong(SongDataPtr catalogue); // replaces the main catalogue
    void UpdateSongDataAds(SongDataPtr catalogue);
    void OnRemoteConfigLoaded();
    void ResetDifficultMode();
    void ClearAllCachedSongAssets();

    void SetGameMode(GameMode);
    void UpdateListSong();
    bool CanUpdateListSongInScene(const std::string& sceneName) const;
    // Replaces the songs of one week, as in "week:song,song", or the whole list, as in "all:song,song".
    void ChangeListSongWeek(std::string weekAndSongs);

    SongPtr GetCurrentSong() const { return SongAt(currentSongId); }
    SongPtr GetSong(const std::string& songId) const;
    SongPtr FindSong(const std::string& songId) const; // searches the main catalogue, whatever the game mode is
    SongPtr GetSongByIndex(int index) const;           // wraps around at both ends
    int GetCurrentSongIndex(const std::string& partOfId) const;
    std::vector<SongPtr> GetWeekSong(int week) const;
    std::vector<SongPtr> GetWeekSong(const std::string& weekId) const;
    std::vector<SongPtr> GetWeekSong(int week, GameMode) const;
    std::optional<std::vector<SongPtr>> SongsOf(GameMode) const; // nullopt for EventMode while no event is selected
    std::vector<SongPtr> GetListSongRecommend(const SongPtr& after) const;

    // ---- starting songs, and moving between them
    void BeginPlay(SongPlay);
    void ResetCustomSong(); // resets all options of SongPlay, and restores the player's own difficulty
    // Select a song. An empty id stands for the first song of the week or list. Only StartGame resets the scores.
    void StartGame(GameMode, std::string songId, bool isTryWeek);
    void ContinueGame(GameMode, std::string songId, bool isTryWeek);
    // Moves to the next song and returns it. At the end of a week, this also unlocks the next one, except in a trial.
    // Returns null at the end of the story, a trial or an event's week. In other modes, the last song of the list stays
    // the current one.
    SongPtr NextSong();
    SongPtr GetNextSong() const { return SongAt(currentSongId + 1); }
    SongPtr PreviousSong();
    SongPtr ReplaySong(); // in the story, restarts the week with its first song
    SongPtr SetRandomSong() const;
    bool EndsWeek() const;               // the current song is the last one of its week
    bool IsAfterFirstSongOfWeek() const; // true from a story week's second song on; ReplaySong then restarts the week
    bool IsClearWeek() const;            // the current song is the last one of a story week, and not played by the bot
    void KeepEventWeek(); // call after each song that was won: if it ends a week of an event, unlocks the next
    void EnterEventMode();
    void QuitEventMode();
    std::string GetSceneGameName() const;
    std::string GetSceneGameChallengeName() const;
    void LoadMapData(std::function<void(bool isLoaded)> onDone = {});

    // Change the song while its scene is open
    static void ChangeLevel(int index);
    static void ChangeLevelId(std::string songId);
    static void ChangeWeek(int week);
    static void NextLevel();

    // The player can choose another stage, music or opponent for the next song only. `prefix` is the kind of choice,
    // for example ItemKind::STAGE. TakeOneTimeChoice returns the choice and deletes it; empty if there is none.
    std::string TakeOneTimeChoice(const std::string& prefix);
    void RestoreOneTimeChoices(); // restores these choices, to replay the song or because it wasn't played

    // ---- weeks
    void PrepareListWeek();
    std::string GetWeekIdByWeek(int week) const;
    int GetWeekByWeekId(const std::string& weekId) const;
    int GetMaxWeekLocal() const;
    int GetMaxWeek() const { return GetMaxWeekLocal() + numWeekBanner; }
    int GetWeekBannerIndex() const { return currentWeek - GetMaxWeekLocal(); }
    std::vector<std::string> GetListWeekName() const;
    std::string GetWeekTitle(int week) const; // empty if it has none
    bool IsWeekDownloaded(const std::string& weekId) const;

    bool IsWeekUnlocked(GameMode, int week) const;
    void UnlockWeek(int week, GameMode mode) { SetWeekUnlockStatus(mode, week, true); }
    void SetWeekUnlockStatus(GameMode, int week, bool isUnlocked);
    void UnlockFirstWeek();
    static void UnlockToWeek(int week);
    int GetMaxWeekUnlocked(GameMode) const;
    static void SetCurrentWeekUnlock(int week);
    static int GetCurrentWeekUnlock();
    static bool CheckAndUnlockNextWeek(int week); // also selects the next week's first song; false if there is none
    void OpenWeeksAfterCompleted(); // unlocks what follows completed weeks, including weeks that were added later
    bool IsWeekCompleted(GameMode, int week) const;
    void SetWeekCompleteStatus(GameMode, int week, bool isCompleted);

    // The weeks after a given one, and those that are unlocked by clearing it. -1 or empty if there are none.
    static std::vector<int> GetNextWeeks(int week);
    static int GetNextWeek(int week);
    static std::vector<std::string> GetNextWeeksId(int week);
    static std::string GetNextWeekId(int week);
    static std::vector<int> GetNextWeeksCanUnlock(int week);
    static int GetNextWeekCanUnlock(int week);
    static std::vector<std::string> GetNextWeeksIdCanUnlock(int week);
    static std::string GetNextWeekIdCanUnlock(int week);

    // ---- scores and coins
    void AddScore(int score, bool postToLeaderboard);
    int GetHighScore(int atLeast, std::string key) const;
    // Remembers that a week is being unlocked, until the player has been told. Does nothing if it already is unlocked.
    void RememberUnlockedWeek(GameMode, int week) const;
    // Call when the last song of a week was won. Pays the week's coins once, and marks it as completed unless this is a
    // trial.
    void ClearWeek();
    int GetCoinBonusWhenClearWeek() const;
    void ConvertHighScoreOldToNew();

    // ---- what is played
    bool IsTutorialSong() const; // the tutorial's song; see also TutorialController::IsTutorialRun
    bool IsStoryMode() const { return ModeOf(gameMode).isStory; }
    bool IsPracticeMode() const { return ModeOf(gameMode).isPractice; }
    bool KeepsRecord() const { return !isOtherMusic && !isMusicTooShort; }
    // Whether the result counts: the player plays the song in person, in full, and not in practice mode.
    bool DoesResultCount() const { return !isBotPlay && !IsPracticeMode() && !IsCut(); }
    bool IsPCMode() const { return ModeOf(gameMode).isLandscape; }
    bool IsIgnoreHealthChangeFromTool() const;
    bool IsIgnnoreSubCharacterInMap() const { return gameMode == GameMode::Food; }
    bool HasHealth() const; // whether mistakes cost health
    bool HasLuckyStarBoostItem() const;
    bool HasGhostTappingItem() const;
    bool CanShowListSongRecommend() const { return ModeOf(gameMode).recommendsSongs; }
    bool CanShowRecommendAdjustLatencyAudioDialog() const;
    bool CanCustomMusicSong() const { return ModeOf(gameMode).mayChangeMusic; }
    static bool GameModeHasSongOption(GameMode mode) { return ModeOf(mode).hasSongOptions; }
    bool CanUnlockSong() const;
    bool IsDefaultEventID() const { return eventId.empty() || eventId == "note-up"; }
    std::string GetSongIdKey(const std::string& songId) const;
    static std::string GetDifficultyText(DifficultMode); // suffix of charts and stages; for hell, the one of hard
    std::string gameDifficultyText() const { return GetDifficultyText(gameDifficultMode); }

    // Overrides of Session, which the player's stored data depends on
    std::string EventId() const override { return eventId; }
    std::vector<SongEntry> SongEntries() const override;

protected:
    void Wake() override;

private:
    SongPtr SongAt(int index) const;
    Routine LoadMapRoutine(SongPtr, std::function<void(bool)> onDone);
    std::vector<SongPtr> SongsOfEvent(const EventDataMaster&) const;
    bool IsWeekShown(const Song&) const;
    WeekRelationship MakeRelationship(std::size_t index) const;
    const WeekRelationship* FindRelationship(int week) const;
    std::vector<int> NumbersOf(const std::vector<std::string>& weekIds) const;

    std::optional<DifficultMode> chosenDifficulty; // the player's selection, while `ownDifficulty` replaces it
    DifficultMode defaultDifficulty = DifficultMode::normal; // the configured default that was applied last
    Routine mapPreloadRoutine;
    std::optional<Provide<Session>> provided;
    // The choices that TakeOneTimeChoice has returned for this song, by prefix.
    std::map<std::string, std::string> takenChoices;

    FIELDS(LevelController, Component, songData, songDataAds, songDataCharacterTest, eventSongData)
};

// Short for the instance. Throws if there is none.
inline LevelController& TheLevel() { return *LevelController::ins; }

}
