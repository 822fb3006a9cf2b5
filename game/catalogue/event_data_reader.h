#pragma once
#include "game/catalogue/note_event_data.h"
#include <string_view>
#include <vector>

// Reads the scripted events of a song from files of two layouts, and adds them to a list in the order of the file. What
// can't be read is thrown as a ChartError; the events before it stay in the list.
namespace turnsong::EventDataReader {

// Events among the notes of a chart's sections: [milliseconds, id, name, value, value, value]. They are tagged with
// their name alone, or like those in groups.
void ReadSections(std::string_view text, bool isTaggedLikeGroups, std::vector<NoteEventData>& events);

// Events in groups of one time: [milliseconds, [[name, value, value, value], ...]]. They are tagged "name-value-value",
// belong to the player's side and have the id -1.
void ReadGroups(std::string_view text, std::vector<NoteEventData>& events);

}
