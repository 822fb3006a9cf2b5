#pragma once
#include "game/catalogue/level_data.h"
#include "game/core/singleton.h"
#include "game/gameplay/music/bpm_tick.h"
#include "game/gameplay/music/music_player.h"
#include "game/gameplay/music/note_feed.h"

namespace engine {
class VideoPlayer;
}

namespace turnsong {

// Plays the song of a run: owns its chart, its music and its time. Hands out the notes, calls Tick on every beat at the
// song's own tempo, and detects the end of the song.
class MusicController : public TheOne<MusicController, BPMTick> {
public:
    // set in the scene
    Ref<MusicPlayer> musicPlayer;

    Ref<VideoPlayer> stageVideo; // plays along with the music; null if there is no video, or if `musicPlayer` plays it
    Ref<LevelData> levelData;
    std::unique_ptr<Song> currentSong; // a copy with the start and end times of this run
    Signal<> onReady;                  // chart and music are loaded
    Signal<std::string> onFailed;      // chart or music couldn't be loaded, so the run can't begin

    void Init(const Song&, const StageMusic&);
    virtual void LoadMusic(const StageMusic&);
    virtual void OnMusicLoaded();

    virtual void PlayMusic();
    virtual void PauseMusic();
    virtual bool IsPlaying() const { return musicPlayer->IsPlaying(); }
    virtual double GetCurrentTimePlay() const; // seconds of the song
    virtual void SetTimePlayMusic(double seconds);
    virtual float GetTotalTimePlay() const { return totalTimePlay; }
    virtual bool CheckEndSong(); // returns true at the end, and pauses the music

    BoxBaseDataPtr GetNextNote(float time) { return notes.GetNextNote(time); }
    virtual void SkipNoteToTime(float time) { notes.SkipTo(time); }
    virtual void DebugSeekNoteToTime(float time) { notes.SeekTo(time); }

    // Loads the voice chart, which contains every tone that is sung in the song. Only singers with voices of their own
    // need it; see OwnVoices.
    void LoadVoiceData(const StageMusic&, bool isSwapped);
    BoxBaseDataPtr GetNextVoice(float time) { return voices.GetNextNote(time); }
    Ref<LevelData> voiceData; // null if the song has no voice chart, or no singer needs it

    void ChangeBPM(int newBpm);
    int GetBeatIndex() const { return beats.beatIndex; }

    bool canStartGame = false;       // the music is loaded
    bool canGenerateNextNote = true; // false in the song's last second, in which no note begins

protected:
    void ApplyCustomTimeRange();
    virtual void LoadLevelData(const Song&, const StageMusic&);
    void Step() override;

    NoteFeed notes, voices;

private:
    void UpdateBpm(float time);

    Ref<MusicPlayer> heardPlayer; // the MusicPlayer whose signals are connected
    float totalTimePlay = 0;      // seconds
    bool isOnMusicClock = false;

    FIELDS(MusicController, BPMTick, musicPlayer)
};

}
