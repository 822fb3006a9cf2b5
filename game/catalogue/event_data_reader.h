#pragma once
#include "game/catalogue/note_event_data.h"
#include <string_view>
#include <vector>

// Reads the scripted events of a song from files of two formats, and appends them to a list in file order. If something
// can't be read, a ChartError is thrown, and the events before it stay in the list.
namespace turnsong::EventDataReader {

// Reads events among the notes of a chart's sections: [milliseconds, id, name, value, value, value]. Their tag is the
// name alone, or "name-value-value" as in ReadGroups.
void ReadSections(std::string_view text, bool isTaggedLikeGroups, std::vector<NoteEventData>& events);

// Reads events that are grouped by time: [milliseconds, [[name, value, value, value], ...]]. Their tag is
// "name-value-value"; they belong to the player's side and have the id -1.
void ReadGroups(std::string_view text, std::vector<NoteEventData>& events);

}
