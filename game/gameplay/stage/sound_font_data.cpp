#include "game/gameplay/stage/sound_font_data.h"
#include "engine/base/json_tree.h"
#include "engine/base/log.h"
#include <algorithm>
#include <numeric>

namespace turnsong {

REGISTER(SFZItem)

// Returns why a tone can't be used, or "" if it can.
static std::string FaultOf(const SFZItem& item, std::size_t length) {
    if (item.key == -1 && item.pitch_keycenter == 0) return "has no pitch";
    const bool isInside = 0 <= item.offset && item.offset < item.end && std::size_t(item.end) <= length;
    return isInside ? "" : "lies outside the recording";
}

// Copies a tone to a sound of its own, so that a held tone never continues into the next one.
static std::shared_ptr<Sound> Cut(const Sound& clip, const SFZItem& item) {
    auto tone = std::make_shared<Sound>();
    tone->name = clip.name + " " + std::to_string(item.SampleKey());
    tone->rate = clip.rate;
    tone->channels = clip.channels;
    const auto samples = clip.Samples().begin();
    tone->Samples().assign(samples + std::ptrdiff_t(item.offset) * clip.channels,
                           samples + std::ptrdiff_t(item.end) * clip.channels);
    const int loopEnd = item.loop_end > 0 ? item.loop_end : item.end;
    if (item.offset <= item.loop_start && item.loop_start < loopEnd && loopEnd <= item.end) {
        tone->loopStart = item.loop_start - item.offset;
        tone->loopEnd = loopEnd - item.offset;
    }
    return tone;
}

SoundFontData::SoundFontData(const Sound& clip, const TextAsset& regions, int rate) {
    TakeRegions(clip, regions, rate);
    const bool hasKeys = std::ranges::any_of(Items, [](const SFZItem& item) { return item.key != -1; });
    if (hasKeys) std::erase_if(Items, [](const SFZItem& item) { return item.key == -1; });
    if (Items.empty()) {
        LogError("ERROR SOUNDFONT {}", clip.name);
        return;
    }
    const auto add = [](std::int64_t sum, const SFZItem& item) { return sum + item.SampleKey(); };
    averageKey = int(std::accumulate(Items.begin(), Items.end(), std::int64_t(0), add) / std::int64_t(Items.size()));
    if (averageKey == 0) averageKey = Items[0].SampleKey();
    LogInfo("Sfz item count {} average key {}", Items.size(), averageKey);
    for (SFZItem& item : Items) item.sound = Cut(clip, item);
    std::ranges::stable_sort(Items, {}, &SFZItem::key);
}

void SoundFontData::TakeRegions(const Sound& clip, const TextAsset& regions, int rate) {
    const Json list = Json::parse(regions.text, nullptr, false);
    if (!list.is_array()) return LogError("{} is no list of tones", regions.name);
    const std::size_t length = clip.Samples().size() / std::size_t(clip.channels);
    for (std::size_t i = 0; i < list.size(); ++i) {
        SFZItem item;
        const auto faults = ReadTree(list[i], TypeOf<SFZItem>(), &item);
        if (rate > 0)
            for (int* position : {&item.offset, &item.end, &item.loop_start, &item.loop_end})
                *position = int(std::int64_t(*position) * clip.rate / rate);
        const std::string fault = faults.empty() ? FaultOf(item, length) : faults[0];
        if (fault.empty()) Items.push_back(item);
        else LogWarning("{}: tone {} is left out: {}", regions.name, i, fault);
    }
}

void SoundFontData::SetKeyOffset(const LevelData& chart) { offsetKey = (averageKey - chart.averageBfMidi) / 12 * 12; }

const SFZItem& SoundFontData::GetItem(int key) const {
    const auto first = [&](auto fits) { return std::ranges::find_if(Items, fits); };
    auto found = first([&](const SFZItem& item) { return item.key == key; });
    if (found == Items.end())
        found = first([&](const SFZItem& item) { return item.lokey <= key && key <= item.hikey; });
    if (found == Items.end()) found = first([&](const SFZItem& item) { return item.key >= key; });
    return found == Items.end() ? Items.back() : *found;
}

}
