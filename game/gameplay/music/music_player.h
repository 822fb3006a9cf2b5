#pragma once
#include "engine/sound/sound.h"
#include "engine/store/text_asset.h"
#include "game/catalogue/note_mapping_data.h"
#include "game/catalogue/song.h"
#include "game/gameplay/music/note_feed.h"

namespace turnsong {

// A stage's own music and charts for the song that is played on it. Any of it can be missing.
struct StageMusic {
    std::shared_ptr<Sound> musicInst, musicVoice;      // without `musicInst`, the song's own files are played
    std::vector<std::shared_ptr<TextAsset>> noteDatas; // a chart for each difficulty
    std::shared_ptr<TextAsset> voiceData; // see MusicController::LoadVoiceData; null for the song's own voice chart
    float voiceBpmDeltaBefore = 0, voiceBpmDeltaAfter = 0; // beats, see LevelData::PrepareVoiceData; 0 for the default
    std::shared_ptr<NoteMappingData> noteMappingData;
};

// Plays a song: the instruments (or the whole mix), and the voices, which are muted when the player misses. All tracks
// stay in sync. The notes and events of the run follow their position.
class MusicPlayer : public Component {
public:
    Signal<> onLoadMusicCompleted;
    Signal<std::string> onLoadMusicError; // with a description of the error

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

    bool HasSeparateVoices() const { return hasVocal && opponentSource->clip; } // each side has a recording of its own
    // Mutes or unmutes the recorded voices of a side, for example because a singer with a voice of their own replaces
    // them. If both sides are on one recording, it is muted only while both are left out.
    void MuteVoices(NoteSide, bool isLeftOut);
    virtual void ChangePlaybackSpeed(float speed);

protected:
    void Wake() override;

    Ref<SoundSource> instSource, voiceSource;
    Ref<SoundSource> opponentSource; // the opponent's voices, if they are a separate recording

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
