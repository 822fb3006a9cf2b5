#pragma once
#include "engine/sound/sound.h"
#include "game/catalogue/box_base_data.h"
#include "game/core/singleton.h"

namespace turnsong {

class Character;

// Plays the notes of a chart as tones: with the voice of a character, or with one instrument for each lane. A tone
// lasts as long as its note, and then fades out. Several tones can sound at the same time.
class PianoSoundController : public Singleton<PianoSoundController> {
public:
    static constexpr int START_INDEX_NOTE = 21, END_INDEX_NOTE = 108;

    // ---- may be set in a scene
    std::shared_ptr<Sound> Instrument1;
    std::vector<std::shared_ptr<Sound>> listPianoNotes; // one for each key from START_INDEX_NOTE to END_INDEX_NOTE

    std::vector<std::shared_ptr<Sound>> customInstruments; // one for each lane; a lane without one is silent
    float minLength = 0.2f; // seconds for a tone to fade out; also how long a voice sings a note without a length

    void PlaySound(const BoxBaseData&, const Character*, int lane);
    void playSound(int key, float length, float volume); // plays a key of the piano
    void StopSound();

    // Sets the keys at which the four instruments sound as recorded. Any other number of keys restores the defaults.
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
    std::vector<Tone> tones;             // playing now
    std::vector<Ref<SoundSource>> quiet; // free for the next tones

    FIELDS(PianoSoundController, Component, Instrument1, listPianoNotes, minLength)
};

}
