#pragma once
#include "engine/sound/sound.h"
#include "engine/store/text_asset.h"
#include "game/catalogue/note_mapping_data.h"
#include "game/catalogue/song.h"
#include "game/gameplay/music/note_feed.h"

namespace turnsong {

// What a stage brings for the song that is played on it. All of it can be missing.
struct StageMusic {
    std::shared_ptr<Sound> musicInst, musicVoice;      // else the song's own files are played
    std::vector<std::shared_ptr<TextAsset>> noteDatas; // a chart for each difficulty
    std::shared_ptr<TextAsset> voiceData; // all that is sung, for singers with voices of their own; else the song's
    float voiceBpmDeltaBefore = 0, voiceBpmDeltaAfter = 0; // beats; see LevelData::PrepareVoiceData. 0: the usual
    std::shared_ptr<NoteMappingData> noteMappingData;
};

// Plays a song: its instruments, or all of it, and the voices that fall silent when the player misses. Both stay in
// step, and where they are is the time of the run.
class MusicPlayer : public Component {
public:
    Signal<> onLoadMusicCompleted;
    Signal<std::string> onLoadMusicError; // with what is wrong

    virtual void LoadSongAudio(const Song&, const StageMusic&);
    virtual void LoadSongAudio(std::shared_ptr<Sound>); // the player's own music, without voices
    void Unload();
    virtual void Play();
    virtual void Pause();
    virtual void ChangeTime(double seconds);
    virtual bool IsPlaying() const;
    virtual double GetTime() const;
    virtual double GetLength() const;
    virtual bool IsLoaded() const { return isLoadCompleted; }
    virtual void SetVolume(bool isVoice, float volume);
    float VoiceVolume() const { return voiceVolume; }

    // Voices can be left to somebody else: those of one side where the two are recorded apart, else only both.
    bool HasVoicesApart() const { return hasVocal && opponentSource->clip; }
    void LeaveOut(NoteSide, bool isLeftOut);
    virtual void ChangePlaybackSpeed(float speed);

protected:
    void Wake() override;

    Ref<SoundSource> instSource, voiceSource;
    Ref<SoundSource> opponentSource; // the voices of this side, where they aren't with the others

private:
    Routine LoadFiles(std::string instFile, std::string voiceFile);
    std::vector<std::shared_ptr<Sound>> Clips() const;
    void Complete();
    void ApplyVoiceVolume();

    bool hasVocal = false;
    bool isLoadCompleted = false;
    float voiceVolume = 1;
    bool isPlayerLeftOut = false, isOpponentLeftOut = false;

    FIELDS(MusicPlayer, Component)
};

}
