#include "game/catalogue/chart_rules.h"
#include "game/core/debug_log.h"
#include <algorithm>
#include <deque>
#include <limits>
#include <map>
#include <string_view>

namespace turnsong {

namespace {

constexpr std::size_t LARGEST_CHORD = 4;

// Groups the notes by tag and side. Each group keeps their order.
std::map<std::pair<std::string_view, bool>, std::vector<BoxBaseData*>> ByTagAndSide(const Notes& notes) {
    std::map<std::pair<std::string_view, bool>, std::vector<BoxBaseData*>> groups;
    for (const BoxBaseDataPtr& note : notes) groups[{note->note_tag, note->mustHitSection}].push_back(note.get());
    return groups;
}

}

void CombineNotes(const Notes& notes, const std::function<float(float)>& windowAt, Random& random) {
    for (const auto& [_, alike] : ByTagAndSide(notes)) {
        for (std::size_t i = 0; i < alike.size(); ++i) {
            if (alike[i]->isSkip || alike[i]->isCombineNote) continue;
            const float time = alike[i]->start_time, window = windowAt(time);
            std::vector<BoxBaseData*> chord;
            for (std::size_t k = i; k < std::min(i + LARGEST_CHORD, alike.size()); ++k)
                if (!alike[k]->isSkip && alike[k]->start_time - time <= window) chord.push_back(alike[k]);
            if (chord.size() < 3) continue;

            const std::size_t first = random.Range(0, 2), second = random.Range(2, int(chord.size()));
            DebugLog::Log("There are {} boxes at same row, keep box {} {}", chord.size(), first, second);
            for (std::size_t k = 0; k < chord.size(); ++k) {
                chord[k]->isSkip = k != first && k != second;
                chord[k]->isCombineNote = true;
            }
        }
    }
}

void ChooseMainNotes(const Notes& notes, float window) {
    for (const BoxBaseDataPtr& note : notes) note->isMainNote = true;
    for (const auto& [_, alike] : ByTagAndSide(notes)) {
        std::deque<BoxBaseData*> longest; // monotonic queue: the notes in the window, by descending end time
        BoxBaseData* main = nullptr;
        auto next = alike.begin();
        for (BoxBaseData* note : alike) {
            if (!note->isMainNote) continue;
            for (; next != alike.end() && (*next)->start_time - note->start_time <= window; ++next) {
                if ((*next)->isSkip) continue;
                while (!longest.empty() && longest.back()->end_time() < (*next)->end_time()) longest.pop_back();
                longest.push_back(*next);
                (*next)->isMainNote = false;
            }
            while (!longest.empty() && note->start_time - longest.front()->start_time > window) longest.pop_front();
            if (longest.empty()) continue;
            if (main && note->start_time - main->start_time <= window) main->isMainNote = false;
            main = longest.front();
            main->isMainNote = true;
        }
    }
}

std::vector<int> SortingOffsets(const std::vector<BoxBaseData>& notes, float speed, float noteLength) {
    struct Lane {
        float nextStart = std::numeric_limits<float>::infinity();
        int offset = 0;
    };
    Lane lanes[2][4];
    std::vector<int> offsets(notes.size());
    for (std::size_t i = notes.size(); i-- > 0;) {
        const BoxBaseData& note = notes[i];
        if (note.note_id < 0) continue;
        Lane& lane = lanes[note.mustHitSection][note.note_id % 4];
        const bool isOverlapping = lane.nextStart * speed - note.start_time * speed < noteLength;
        lane = {note.start_time, isOverlapping ? lane.offset + 1 : 0};
        offsets[i] = lane.offset;
    }
    return offsets;
}

void AssignVoices(const Notes& song, const Notes& voices, float before, float after) {
    std::vector<float> starts[2]; // start times of the opponent's notes, and of the player's
    for (const BoxBaseDataPtr& note : song) starts[note->mustHitSection].push_back(note->start_time);
    const auto isClaimed = [&](bool byPlayer, float time) {
        const auto next = std::ranges::upper_bound(starts[byPlayer], time - after);
        return next != starts[byPlayer].end() && *next < time + before;
    };
    bool isPlayers = true, isOpponents = false;
    for (const BoxBaseDataPtr& voice : voices) {
        const bool byPlayer = isClaimed(true, voice->start_time), byOpponent = isClaimed(false, voice->start_time);
        if (byPlayer || byOpponent) isPlayers = byPlayer, isOpponents = byOpponent;
        voice->isBfVoice = isPlayers;
        voice->isOpVoice = isOpponents;
    }
}

}
