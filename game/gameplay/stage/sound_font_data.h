#pragma once
#include "engine/sound/sound.h"
#include "engine/store/text_asset.h"
#include "game/catalogue/level_data.h"

namespace turnsong {

// One tone of a singer's voice, and the keys that it serves. The names are those of the text that describes it.
struct SFZItem {
    int key = -1;
    int lokey = 0, hikey = 0;
    int pitch_keycenter = 0;          // without a `key`
    int offset = 0, end = 0;          // samples of the whole recording
    int loop_start = 0, loop_end = 0; // what is repeated while it is held; an end of 0: up to the tone's end

    std::shared_ptr<Sound> sound; // cut out of it

    int SampleKey() const { return key == -1 ? pitch_keycenter : key; } // at which it sounds as it was recorded

    FIELDS(SFZItem, NoBase, key, lokey, hikey, pitch_keycenter, offset, end, loop_start, loop_end)
};

// The voice of a singer: a recording with all its tones, and a text that tells where they lie.
class SoundFontData {
public:
    SoundFontData(const Sound& clip, const TextAsset& regions); // what can't be used is left out and logged

    std::vector<SFZItem> Items; // by key; none: there is nothing to sing with
    int averageKey = 0;
    int offsetKey = 0; // whole octaves that lead a song into its range

    void SetKeyOffset(const LevelData& chart);
    const SFZItem& GetItem(int key) const; // that sings a key; of a voice with tones

private:
    void TakeRegions(const Sound& clip, const TextAsset& regions);
};

}
