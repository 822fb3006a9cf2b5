#pragma once
#include "engine/sound/sound_analysis.h"

namespace engine {
class TextField;
}

namespace turnsong {
using namespace engine;

// The beats of a song, in seconds, as they are written down.
struct BeatData {
    std::vector<float> listNotes;

    FIELDS(BeatData, NoBase, listNotes)
};

// For makers of charts: plays a song, and writes the times of its beats to a file that is named after it.
class DNBGenerateDataController : public Component {
public:
    // ---- set in the scene
    std::string songID;
    std::string songName, singer; // for the log
    Ref<TextField> songField;     // where another song can be named
    Ref<SoundSource> audioSource; // without a sound it takes that of the song
    Ref<SoundAnalyser> audioProcessor;

    void StartGenerateData();
    void FinishGenerateData();

    bool isPlaying = false;
    float currentTime = 0; // seconds of the song
    std::vector<float> listNotes;

protected:
    void Start() override;
    void Step() override;

private:
    bool TakeTypedSong(); // false: there is none of that name
    void OnBeat(double time);

    FIELDS(DNBGenerateDataController, Component, songID, songName, singer, songField, audioSource, audioProcessor)
    OPERATIONS(StartGenerateData, FinishGenerateData)
};

}
