#pragma once
#include "engine/sound/sound.h"
#include "game/catalogue/box_base_data.h"
#include "game/core/singleton.h"

namespace turnsong {

class Character;

// Sings the notes of a chart: with the voice of a character, or with one instrument for each lane. A tone lasts as long
// as its note and dies away then. Tones that are sung at once don't disturb each other.
class PianoSoundController : public Singleton<PianoSoundController> {
public:
    static constexpr int START_INDEX_NOTE = 21, END_INDEX_NOTE = 108;

    // ---- may be set in a scene
    std::shared_ptr<Sound> Instrument1;
    std::vector<std::shared_ptr<Sound>> listPianoNotes; // one for each key from the first to the last

    std::vector<std::shared_ptr<Sound>> customInstruments; // by lane; a missing one is silent
    float minLength = 0.2f; // seconds that a tone dies away, and the least that one of a voice lasts

    void PlaySound(const BoxBaseData&, const Character*, int lane);
    void playSound(int key, float length, float volume); // on the piano
    void StopSound();

    // The keys at which the instruments sound as they were recorded. There are four, or they are the usual ones.
    void SetInstOffsets(const std::vector<int>&);

protected:
    void Step() override;

private:
    struct Tone {
        Ref<SoundSource> source;
        double end = 0; // in game time
        float volume = 1;
    };

    void PlaySoundFont(const BoxBaseData&, const Character&);
    void Play(std::shared_ptr<Sound>, float semitones, float length, float volume = 1);
    SoundSource& TakeSource();

    std::vector<int> InstOffsets{48, 50, 52, 54};
    std::vector<Tone> tones;             // that are heard
    std::vector<Ref<SoundSource>> quiet; // free for the next ones

    FIELDS(PianoSoundController, Component, Instrument1, listPianoNotes, minLength)
};

}
