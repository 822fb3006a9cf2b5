#pragma once
#include "game/catalogue/note_event_data.h"
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Turns the event script that a mod's song may carry into events of the song. The script is never run: a
// block begins at "if curStep" or "if curBeat", its condition tells the steps or beats, and the calls in the
// lines after it, up to the next block, are what happens at each of them.
namespace turnsong::ModScriptEventConverter {

// All events of a script, those due by step first. They have no start time yet: that takes the song's tempo.
// A script that can't be read gives none; the log tells the line.
std::vector<NoteEventData> Convert(std::string_view script);

// The steps below throw at a line that can't be read.

// "curStep == 18" becomes "curBeat == 4", and "curStep % 16" "curBeat % 4". Only ranges of steps are left.
std::string NormalizeStepConditions(std::string_view script);
std::vector<NoteEventData> ConvertStepBlocks(std::string_view script);
std::vector<NoteEventData> ConvertBlocks(std::string_view script, bool isBeatPass);

// What a line does, without its step or beat; none if it calls nothing.
std::optional<NoteEventData> ConvertAction(std::string_view line);

}
