#pragma once
#include <memory>
#include <string>

namespace turnsong {

// One note of a chart, as the song run plays it.
struct BoxBaseData {
    int note_id = 0;             // the lane is this modulo 4
    bool mustHitSection = false; // the player's note, not the opponent's
    bool gfSection = false;      // the companion sings it
    std::string note_tag;        // its special kind; empty for a plain note
    float length = 0;            // seconds held; 0 for a short note
    float start_time = 0;        // seconds of the song
    int bpm = -1;                // the tempo reached here, -1 when none is marked
    int midi = 0;                // pitch, for the singing voice

    bool isGenerate = false;                   // handed out to the lane game
    bool isSkip = false;                       // never spawned
    bool isMapped = false;                     // a rule of the stage rewrote it
    bool isBfVoice = false, isOpVoice = false; // whose voice sings it
    bool isMainNote = true;                    // false: struck together with a longer one, sung by sub characters
    bool isCombineNote = false;                // one of a group that was thinned out
    int offsetSortingOrder = 0;                // keeps notes that overlap on a lane in a fixed order

    float end_time() const { return start_time + length; }
    bool IsLongNote() const { return length > 0; }
};

using BoxBaseDataPtr = std::shared_ptr<BoxBaseData>;

}
