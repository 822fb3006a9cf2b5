#pragma once
#include "game/catalogue/note_event_data.h"
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Converts the event script of a mod's song into events of the song. The script is never executed. A block begins at
// "if curStep" or "if curBeat", and its condition gives the steps or beats. Each call in the lines up to the next block
// becomes an event at each of these steps or beats.
namespace turnsong::ModScriptEventConverter {

// Returns all events of a script, first those by step, then those by beat. They have no start time yet, because that
// depends on the song's tempo. Logs a line that can't be read. If it is in a block by beat, the events by step are still
// returned; otherwise none are.
std::vector<NoteEventData> Convert(std::string_view script);

// The functions below throw if a line can't be read.

// Converts steps to beats: "curStep == 18" becomes "curBeat == 4", and "curStep % 16" becomes "curBeat % 4". Only
// ranges of steps stay as they are.
std::string NormalizeStepConditions(std::string_view script);
std::vector<NoteEventData> ConvertStepBlocks(std::string_view script);
std::vector<NoteEventData> ConvertBlocks(std::string_view script, bool isBeatPass);

// Returns the event for a line, without its step or beat. Empty if the line calls nothing.
std::optional<NoteEventData> ConvertAction(std::string_view line);

}
