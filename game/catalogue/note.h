#pragma once
#include "engine/base/record.h"
#include <string>
#include <vector>

// The parts of a chart in the section format: one song with sections, each with its notes.
namespace turnsong {
using namespace engine;

// One note of an imported chart. Times are in milliseconds; a chart file stores them without fractions.
struct ImportedChartNote {
    double startTime = 0;
    int lane = 0;
    double holdLength = 0; // 0 for a tap
};

struct SectionNoteList {
    std::vector<ImportedChartNote> items;
};

// One section. Only importers set `lengthInSteps` and `sectionNotes`.
struct Note {
    int sectionBeats = 0; // 0 stands for 4
    int typeOfSection = 0;
    bool gfSection = false; // marked for the companion; see BoxBaseData::gfSection
    bool altAnim = false;
    bool mustHitSection = false; // the player's notes, not the opponent's
    bool changeBPM = false;      // `bpm` is the tempo from this section on
    int bpm = 0;

    double lengthInSteps = 0;
    SectionNoteList sectionNotes;

    FIELDS(Note, NoBase, sectionBeats, typeOfSection, gfSection, altAnim, mustHitSection, changeBPM, bpm)
};

// A chart made from another game's file, before it is written as one of ours.
struct ImportedChart {
    std::string songName;
    float speed = 0; // factor of the scroll speed
    bool needsVoices = false;
    std::string player1;
    std::string player2; // the opponent
    std::vector<Note> sections;
};

// The fields of a chart file. The game doesn't use the texts.
struct Level {
    float bpm = 0;
    float speed = 0; // factor of the scroll speed
    std::vector<Note> notes;

    std::string song;
    std::string player1, player2, player3, player4, gf, gfVersion;
    std::string splashSkin, arrowSkin, stage, needsVoices, validScore;

    FIELDS(Level, NoBase, bpm, speed, notes, song, player1, player2, player3, player4, gf, gfVersion, splashSkin,
           arrowSkin, stage, needsVoices, validScore)
};

struct LevelSong {
    Level song;

    FIELDS(LevelSong, NoBase, song)
};

}
