#pragma once
#include "engine/scene/event_list.h"
#include <string>
#include <vector>

namespace turnsong::Vesk {
using namespace engine;

// The moment of a song that a reaction waits for.
enum class NoteEventType { GENERATE_NOTE, TOUCHED_NOTE, DATA_MUSIC_TRIGGER, MISS_NOTE, NONE };
NAMED_VALUES(NoteEventType, GENERATE_NOTE, TOUCHED_NOTE, DATA_MUSIC_TRIGGER, MISS_NOTE, NONE)

// What the game itself does at an event. Charts write the names with spaces: "Screen Shake".
enum class NoteEventTriggerType {
    None,
    Add_Camera_Zoom,
    Play_Animation,
    Change_Character,
    Lyric,
    Screen_Shake,
    Change_Scroll_Speed,
    Add_Map_Zoom,
    Set_Cam_Zoom
};
NAMED_VALUES(NoteEventTriggerType, None, Add_Camera_Zoom, Play_Animation, Change_Character, Lyric, Screen_Shake,
             Change_Scroll_Speed, Add_Map_Zoom, Set_Cam_Zoom)

struct EventItem {
    std::string name;
    NoteEventType eventType = NoteEventType::GENERATE_NOTE;
    EventList onTrigger;
    float delayTime = 0; // seconds from the event to the reaction

    FIELDS(EventItem, NoBase, name, eventType, onTrigger, delayTime)
};

// A reaction to notes with a certain id, tag and side, or to certain times of a song.
struct NoteEventItem : EventItem {
    static constexpr int ANY_ID = -2;

    int noteID = 0;
    std::string noteTag;
    std::string eventName;
    std::string eventData1, eventData2, eventData3;                      // as written in the chart
    std::string mappingEventData1, mappingEventData2, mappingEventData3; // what the reaction uses
    std::vector<std::string> mappingEventData2List;                      // mappingEventData2 for each language
    bool mustHitSection = false; // true for the player's notes, false for the opponent's
    NoteEventTriggerType triggerType = NoteEventTriggerType::None;
    bool ignoreGenerateNote = false; // for GENERATE_NOTE: the note isn't spawned

    // When it is due. The functions below keep the lists sorted, and ignore duplicates, negative times, and steps and
    // beats below 1.
    std::vector<float> startTimes; // seconds of the song
    std::vector<int> curSteps, curBeats;

    NoteEventItem() { eventType = NoteEventType::NONE; }
    NoteEventItem(int noteId, std::string noteTag, const std::string& eventName, const std::string& data1,
                  const std::string& data2, const std::string& data3, bool isPlayerNote, NoteEventType moment,
                  float time, int step, int beat);

    void AddStartTime(float time);
    void AddStep(int step);
    void AddBeat(int beat);
    void UpdateNoteTag(); // makes the tag from name and data, for events that don't belong to a note
    std::string ToString() const;

    FIELDS(NoteEventItem, EventItem, noteID, noteTag, eventName, eventData1, eventData2, eventData3, mappingEventData1,
           mappingEventData2, mappingEventData3, mappingEventData2List, mustHitSection, triggerType, ignoreGenerateNote,
           startTimes, curSteps, curBeats)
};

}
