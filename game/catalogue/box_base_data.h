#pragma once
#include <memory>
#include <string>

namespace turnsong {

// One note of a chart, with its state while the song is played.
struct BoxBaseData {
    int note_id = 0;             // the lane is this modulo 4; negative for an event, which isn't spawned
    bool mustHitSection = false; // the player's note, not the opponent's
    bool gfSection = false;      // marked for the companion, who sings it only if MapData::isUseGfSection is set
    std::string note_tag;        // the kind of a special note; empty for a plain one
    float length = 0;            // seconds held; 0 for a short note
    float start_time = 0;        // seconds from the start of the song
    int bpm = -1;                // the tempo reached at this note; -1 if none is marked
    int midi = 0;                // pitch, for the singing voice

    bool isGenerate = false;                   // already handed out for spawning; see NoteFeed
    bool isSkip = false;                       // never spawned
    bool isMapped = false;                     // a NoteMappingItem of the stage has changed it
    bool isBfVoice = false, isOpVoice = false; // voice charts only: sung by the player's singer, and by the opponent's
    // False if another note of its chord is the main one (see ChooseMainNotes). A ghost sings it then (SubCharacter).
    bool isMainNote = true;
    bool isCombineNote = false; // part of a chord that CombineNotes has thinned out
    int offsetSortingOrder = 0; // drawing order of notes that overlap on a lane; see SortingOffsets

    float end_time() const { return start_time + length; }
    bool IsLongNote() const { return length > 0; }
};

using BoxBaseDataPtr = std::shared_ptr<BoxBaseData>;

}
