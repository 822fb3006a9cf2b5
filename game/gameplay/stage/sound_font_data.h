#pragma once
#include "engine/sound/sound.h"
#include "engine/store/text_asset.h"
#include "game/catalogue/level_data.h"

namespace turnsong {

// One tone of a singer's voice, and the keys for which it is used. The fields have the same names as in the text file
// of the voice.
struct SFZItem {
    int key = -1;
    int lokey = 0, hikey = 0;
    int pitch_keycenter = 0;          // used if there is no `key`
    int offset = 0, end = 0;          // the tone's part of the recording, in samples
    int loop_start = 0, loop_end = 0; // samples that are repeated while it is held; a loop_end of 0 is the tone's end

    std::shared_ptr<Sound> sound; // this tone alone, cut out of the recording

    int SampleKey() const { return key == -1 ? pitch_keycenter : key; } // the key at which it sounds as recorded

    FIELDS(SFZItem, NoBase, key, lokey, hikey, pitch_keycenter, offset, end, loop_start, loop_end)
};

// The voice of a singer, made from a recording with all its tones and a text that says where each of them is.
class SoundFontData {
public:
    // Tones that can't be used are logged and left out. `rate` is the sample rate to which the positions in `regions`
    // refer; 0 for that of `clip`.
    SoundFontData(const Sound& clip, const TextAsset& regions, int rate = 0);

    std::vector<SFZItem> Items; // sorted by key; empty if no tone can be used
    int averageKey = 0;
    int offsetKey = 0; // semitones by which a song is transposed to suit this voice; always whole octaves

    void SetKeyOffset(const LevelData& chart);
    const SFZItem& GetItem(int key) const; // the tone for a key; `Items` must not be empty

private:
    void TakeRegions(const Sound& clip, const TextAsset& regions, int rate);
};

}
