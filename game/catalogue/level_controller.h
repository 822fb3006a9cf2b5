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

// How a song is played: whoever starts it says all of it. It holds for each time that the player sings it again, and ends
// with any other way on.
struct SongPlay {
    bool isTryWeek = false;                     // on trial: it unlocks nothing and ends with the week
    bool isSwapCharacter = false;               // the player sings the opponent's part
    bool isBotPlay = false;                     // the song plays itself, and counts for nothing
    bool isCustomSong = false;                  // the player has chosen something that has a price
    int startTimeCustom = 0, endTimeCustom = 0; // seconds; 0: the song's own
    std::shared_ptr<Sound> customAudioClip;     // heard instead of its music
    bool isMusicTooShort = false;               // that one ends before the last note
    std::optional<DifficultMode> ownDifficulty; // if it isn't the one that the player has chosen

    bool IsCut() const { return startTimeCustom > 0 || endTimeCustom > 0 || isMusicTooShort; }
};

// What is being played: the catalogues, the song list of the game mode, the current week and song, and the scores of
// the run. One of them lives as long as the game; screens and songs read and write it through `ins`.
//
// A week is told by its number, from 0 in story order. A song that isn't there is none, and such an index -1.
class LevelController : public TheOne<LevelController>, public Session, public SongPlay {
public:
    // Catalogues; those that the scene sets give way to downloaded ones
    SongDataPtr songData;
    SongDataPtr songDataAds; // advertised songs
    SongDataPtr songDataCharacterTest;
    SongDataPtr eventSongData;
    EventService eventService;

    std::vector<SongPtr> listAllSongs;                   // the main catalogue in the order of play
    std::vector<SongPtr> listSong;                       // what the current game mode plays
    std::vector<WeekInfo> weeksInfo;                     // the weeks of the story
    std::vector<WeekRelationship> listWeekRelationships; // one for each

    // What is played
    GameMode gameMode = GameMode::FreePlay;
    GameMode gameModeChallenge = GameMode::FreePlay; // what a challenge is laid over
    DifficultMode gameDifficultMode = DifficultMode::normal;
    int currentSongId = 0; // an index of `listSong`
    int currentWeek = 0;   // in a week event, the index of its week
    std::string eventId;   // of the week event that is played; else empty

    // Scores of the run
    int currentScore = 0;
    int weekScore = 0;
    int weekScoreWeek = -1;  // the week that `weekScore` is of; -1: none
    bool isWeekPaid = false; // it was cleared with that score

    int numRevival = 0;        // used in this song
    bool isOtherMusic = false; // that of another song is heard: the run keeps no record

    // Chosen once for all songs
    bool isSelectPlayer1 = true;   // the side of the first player in a duel
    int tapAreaControlMode = 1;    // 1 to 3, for the landscape modes
    int currentCharacterIndex = 0; // in the character test

    // Of the week select: the stage of the current week's first song, loaded ahead
    std::shared_ptr<Template> mapPreload;
    std::string mapPreloadId;

    bool needUpdateListSong = false;  // a song was on when the lists should have changed: the next scene does it
    double timeStartLoadGame = 0;     // real seconds since the start, for the log
    std::string screenId, screenName; // shown now, for the banners
    int numWeekBanner = 0;            // banner pages behind the last week

    Signal<> onLevelChanged;                 // the running game should load its scene anew
    Signal<const Song&, int> onNewBestScore; // one that the leaderboard of the song should hear of

    // ---- catalogues and lists
    void PrepareListSong();                      // once the song is over that is played
    void PrepareListSong(SongDataPtr catalogue); // a new one from now on
    void UpdateSongDataAds(SongDataPtr catalogue);
    void OnRemoteConfigLoaded();
    void ResetDifficultMode();
    void ClearAllCachedSongAssets();

    void SetGameMode(GameMode);
    void UpdateListSong();
    bool CanUpdateListSongInScene(const std::string& sceneName) const;
    void ChangeListSongWeek(std::string weekAndSongs); // "week:song,song"; the week "all" is the whole list

    SongPtr GetCurrentSong() const { return SongAt(currentSongId); }
    SongPtr GetSong(const std::string& songId) const;
    SongPtr FindSong(const std::string& songId) const; // also one that isn't sung in this way to play
    SongPtr GetSongByIndex(int index) const;           // goes round
    int GetCurrentSongIndex(const std::string& partOfId) const;
    std::vector<SongPtr> GetWeekSong(int week) const;
    std::vector<SongPtr> GetWeekSong(const std::string& weekId) const;
    std::vector<SongPtr> GetWeekSong(int week, GameMode) const;
    std::optional<std::vector<SongPtr>> SongsOf(GameMode) const; // none where none was chosen yet
    std::vector<SongPtr> GetListSongRecommend(const SongPtr& after) const;

    // ---- choosing the play
    void BeginPlay(SongPlay);
    void ResetCustomSong(); // ends the play: drops its options, and goes back to the player's own difficulty
    void StartGame(GameMode, std::string songId, bool isTryWeek);    // a new run; no id: the week's first song
    void ContinueGame(GameMode, std::string songId, bool isTryWeek); // the run goes on
    SongPtr NextSong(); // moves on; none when there is nothing more to play
    SongPtr GetNextSong() const { return SongAt(currentSongId + 1); }
    SongPtr PreviousSong();
    SongPtr ReplaySong(); // in the story, the week from its first song
    SongPtr SetRandomSong() const;
    bool EndsWeek() const;          // the current song
    bool HasSungOfThisWeek() const; // of the story: then "again" begins it anew
    bool IsClearWeek() const;       // it ends one of the story
    void KeepEventWeek();           // if the current song, which was won, ends one
    void EnterEventMode();
    void QuitEventMode();
    std::string GetSceneGameName() const;
    std::string GetSceneGameChallengeName() const;
    void LoadMapData(std::function<void(bool isLoaded)> onDone = {});

    // While a game scene is open
    static void ChangeLevel(int index);
    static void ChangeLevelId(std::string songId);
    static void ChangeWeek(int week);
    static void NextLevel();

    // Stage, music and opponent can be chosen for one song, which uses them up; whoever sings it again has them again.
    // Kinds are told apart by the prefix of their stored keys ("MAP-"). The choice; empty if there is none.
    std::string UseUp(const std::string& prefix);
    void GiveBackUsed(); // what was used up for this song, which wasn't sung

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
    static bool CheckAndUnlockNextWeek(int week); // and goes there; false if it leads to none
    void OpenWeeksAfterCompleted(); // also those that came into the story, or back into it, when it had gone on
    bool IsWeekCompleted(GameMode, int week) const;
    void SetWeekCompleteStatus(GameMode, int week, bool isCompleted);

    // The weeks that follow one, and those that it opens; -1 or nothing when there is none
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
    void NoteNewWeek(GameMode, int week) const; // unless it is open already; the player is still to hear of it
    void ClearWeek();                           // its last song is won: the week is complete, and pays its coins, once
    int GetCoinBonusWhenClearWeek() const;
    void ConvertHighScoreOldToNew();

    // ---- what is played
    bool IsLesson() const; // the song that teaches; TutorialController::IsGiven tells whether it is taught right now
    bool IsStoryMode() const { return ModeOf(gameMode).isStory; }
    bool IsPracticeMode() const { return ModeOf(gameMode).isPractice; }
    bool KeepsRecord() const { return !isOtherMusic && !isMusicTooShort; }
    bool IsPlayedInEarnest() const { return !isBotPlay && !IsPracticeMode() && !IsCut(); } // by the player, and whole
    bool IsPCMode() const { return ModeOf(gameMode).isLandscape; }
    bool IsIgnoreHealthChangeFromTool() const;
    bool IsIgnnoreSubCharacterInMap() const { return gameMode == GameMode::Food; }
    bool HasHealth() const; // to be lost
    bool HasLuckyStarBoostItem() const;
    bool HasGhostTappingItem() const;
    bool CanShowListSongRecommend() const { return ModeOf(gameMode).recommendsSongs; }
    bool CanShowRecommendAdjustLatencyAudioDialog() const;
    bool CanCustomMusicSong() const { return ModeOf(gameMode).mayChangeMusic; }
    static bool GameModeHasSongOption(GameMode mode) { return ModeOf(mode).hasSongOptions; }
    bool CanUnlockSong() const;
    bool IsDefaultEventID() const { return eventId.empty() || eventId == "note-up"; }
    std::string GetSongIdKey(const std::string& songId) const;
    static std::string GetDifficultyText(DifficultMode); // of charts: hell plays the hard one
    std::string gameDifficultyText() const { return GetDifficultyText(gameDifficultMode); }

    // For the player's stored data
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

    std::optional<DifficultMode> chosenDifficulty;           // while a song has its own
    DifficultMode defaultDifficulty = DifficultMode::normal; // of the configuration, when it was last applied
    Routine mapPreloadRoutine;
    std::optional<Provide<Session>> provided;
    std::map<std::string, std::string> usedUp; // chosen for this song, by prefix

    FIELDS(LevelController, Component, songData, songDataAds, songDataCharacterTest, eventSongData)
};

// The session, for those who ask it much; throws when there is none.
inline LevelController& TheLevel() { return *LevelController::ins; }

}
