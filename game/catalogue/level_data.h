#pragma once
#include "engine/scene/component.h"
#include "engine/store/text_asset.h"
#include "game/catalogue/bpm_info.h"
#include "game/catalogue/chart_rules.h"
#include "game/catalogue/note.h"
#include "game/catalogue/note_mapping_data.h"

namespace turnsong {

struct Chart;

// The chart of one song at the chosen difficulty, and the questions that the game asks it while it plays.
class LevelData : public Component {
public:
    std::vector<BoxBaseData> boxesOriginal; // the notes as read, by start time
    Notes boxes;                            // what is played: a copy of each at the same index

    int bpm = DEFAULT_BPM;                        // at the start
    std::vector<BPMInfo> listBPMChanged;          // spans that follow each other; empty when the tempo never changes
    float offsetSpeed = 0;                        // added to the scroll speed
    int minLength = 0;                            // how long a note without a length is sung
    int numNote = 0;                              // how many notes are spawned
    float startTime = 0;                          // seconds; set in the scene
    int averageBfMidi = 0, averageOpMidi = 0;     // the usual pitch of each side
    std::shared_ptr<LevelSong> level;             // of a section chart
    std::shared_ptr<NoteMappingData> noteMapping; // the stage's changes to the chart

    // Loads a song's chart: the stage's own for the difficulty, else one among the player's files, else one
    // of the game's. False when it can't be played: that is logged, and the chart is empty.
    bool Init(const std::string& chartName, const std::vector<std::shared_ptr<TextAsset>>& noteDatas = {},
              std::shared_ptr<NoteMappingData> noteMapping = nullptr);
    bool Init(const TextAsset& chart);

    // Works out anew what is played of the notes that haven't come yet, after `noteMapping` has changed for example.
    void ProcessData();
    void SetupNoteMainOrSub(); // also when the player switches the multi-note effect
    void CalculateOffsetSortingOrderForEachNote(float speed);

    float TimePerBeat() const { return 60.0f / float(bpm); }
    float BpmByTime(float time) const;
    float CalculateAvarageTimeBetweenTwoNote() const;

    // The notes that have come due since the last call. Costs nothing while there are none.
    Notes GetNextNote(float time);

    void CaculateMidi(); // lanes follow the pitch from now on

    // On a voice chart: who sings which of its notes. One that gives all to one side doesn't tell, but the song's notes
    // around them do, so many beats before and after.
    void PrepareVoiceData(const LevelData& song, float beatsBefore, float beatsAfter, bool isSwapped);

protected:
    virtual void LoadV1(const std::string& text); // short keys
    virtual void LoadV2(const std::string& text); // sections

private:
    bool Load(const std::string& text, const std::string& name);
    void Take(Chart);
    std::size_t nextNoteIndex = 0;

    FIELDS(LevelData, Component, startTime)
};

}
