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

// The song of a run: its chart, its music and its time. It hands out the notes, gives the beat at the song's own
// tempo, and tells when the song is over.
class MusicController : public TheOne<MusicController, BPMTick> {
public:
    // set in the scene
    Ref<MusicPlayer> musicPlayer;

    Ref<VideoPlayer> stageVideo; // runs with the music; none: the stage has no film
    Ref<LevelData> levelData;
    std::unique_ptr<Song> currentSong; // with the start and end of this run
    Signal<> onReady;                  // chart and music are there
    Signal<std::string> onFailed;      // one isn't: the run can't begin

    void Init(const Song&, const StageMusic&);
    virtual void LoadMusic(const StageMusic&);
    virtual void OnMusicLoaded();

    virtual void PlayMusic();
    virtual void PauseMusic();
    virtual bool IsPlaying() const { return musicPlayer->IsPlaying(); }
    virtual double GetCurrentTimePlay() const; // seconds of the song
    virtual void SetTimePlayMusic(double seconds);
    virtual float GetTotalTimePlay() const { return totalTimePlay; }
    virtual bool CheckEndSong(); // true at the end; the music pauses then

    BoxBaseDataPtr GetNextNote(float time) { return notes.GetNextNote(time); }
    virtual void SkipNoteToTime(float time) { notes.SkipTo(time); }
    virtual void DebugSeekNoteToTime(float time) { notes.SeekTo(time); }

    // All that is sung in the song, for singers with voices of their own
    void LoadVoiceData(const StageMusic&, bool isSwapped);
    BoxBaseDataPtr GetNextVoice(float time) { return voices.GetNextNote(time); }
    Ref<LevelData> voiceData; // none: nobody has written it down, or nobody wants it

    void ChangeBPM(int newBpm);
    int GetBeatIndex() const { return beats.beatIndex; }

    bool canStartGame = false;       // the music is there
    bool canGenerateNextNote = true; // false in the last second: no note begins there

protected:
    void ApplyCustomTimeRange();
    virtual void LoadLevelData(const Song&, const StageMusic&);
    void Step() override;

    NoteFeed notes, voices;

private:
    void UpdateBpm(float time);

    Ref<MusicPlayer> heardPlayer; // whose news arrive here
    float totalTimePlay = 0;      // seconds
    bool isOnMusicClock = false;

    FIELDS(MusicController, BPMTick, musicPlayer)
};

}
