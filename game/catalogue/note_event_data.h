#pragma once
#include "engine/base/record.h"
#include "engine/base/text.h"

namespace turnsong {
using namespace engine;

// One scripted event of a song. It is triggered at a time, a step or a beat; the other two are negative.
struct NoteEventData {
    std::string name; // start time and tag, for people who inspect the list
    int id = -1;      // the id that a chart gives the event; -1 for events from other files
    std::string tag;  // together with `id` and the side, selects the reaction to the event
    std::string eventName;
    std::string eventData1;
    std::string eventData2;
    std::string eventData3;
    float startTime = -1;        // seconds from the start of the song
    bool mustHitSection = false; // true for the player's side, false for the opponent's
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

    // Also called for events of a script that name a step or a beat, once the song's tempo is known.
    void SetStartTime(float seconds) {
        startTime = seconds;
        name = ShowNumber(seconds) + " - " + tag;
    }

    FIELDS(NoteEventData, NoBase, name, id, tag, eventName, eventData1, eventData2, eventData3, startTime,
           mustHitSection, curStep, curBeat)
};

}
