#pragma once
#include "engine/sound/sound_analysis.h"

namespace engine {
class TextField;
}

namespace turnsong {
using namespace engine;

// The content of the files that DNBGenerateDataController writes: the beats of a song, in seconds.
struct BeatData {
    std::vector<float> listNotes;

    FIELDS(BeatData, NoBase, listNotes)
};

// For chart authors: plays a song, detects its beats, and writes their times to a file named after the song.
class DNBGenerateDataController : public Component {
public:
    // ---- set in the scene
    std::string songID;
    std::string songName, singer; // for the log
    Ref<TextField> songField;     // for the id of another song
    Ref<SoundSource> audioSource; // plays its own sound, or that of the song in songField
    Ref<SoundAnalyser> audioProcessor;

    void StartGenerateData();
    void FinishGenerateData();

    bool isPlaying = false;
    float currentTime = 0; // position in the song, in seconds
    std::vector<float> listNotes;

protected:
    void Start() override;
    void Step() override;

private:
    bool TakeTypedSong(); // false if there is no such song
    void OnBeat(double time);

    FIELDS(DNBGenerateDataController, Component, songID, songName, singer, songField, audioSource, audioProcessor)
    OPERATIONS(StartGenerateData, FinishGenerateData)
};

}
