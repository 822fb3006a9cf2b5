#pragma once
#include "engine/base/record.h"
#include "engine/base/text.h"

namespace turnsong {
using namespace engine;

// One scripted event of a song. It is due at a time, a step or a beat; what isn't set is below 0.
struct NoteEventData {
    std::string name; // for those who look at the list: start time and tag
    int id = -1;      // of the notes that it belongs to
    std::string tag;  // with the id it finds the event item that reacts
    std::string eventName;
    std::string eventData1;
    std::string eventData2;
    std::string eventData3;
    float startTime = -1;        // seconds of the song
    bool mustHitSection = false; // the player's side
    int curStep = -1;
    int curBeat = -1;

    NoteEventData() = default;
    NoteEventData(int id, std::string tag, std::string eventName, std::string eventData1, std::string eventData2,
                  std::string eventData3, bool mustHitSection, float startTime, int curStep = -1, int curBeat = -1)
        : id(id), tag(std::move(tag)), eventName(std::move(eventName)), eventData1(std::move(eventData1)),
          eventData2(std::move(eventData2)), eventData3(std::move(eventData3)), mustHitSection(mustHitSection),
          curStep(curStep), curBeat(curBeat) {
        SetStartTime(startTime);
    }

    // Also for events read from a script, once the song's tempo tells when their step or beat comes.
    void SetStartTime(float seconds) {
        startTime = seconds;
        name = ShowNumber(seconds) + " - " + tag;
    }

    FIELDS(NoteEventData, NoBase, name, id, tag, eventName, eventData1, eventData2, eventData3, startTime,
           mustHitSection, curStep, curBeat)
};

}
