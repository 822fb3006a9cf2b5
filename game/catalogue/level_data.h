#pragma once
#include "engine/scene/component.h"
#include "engine/store/text_asset.h"
#include "game/catalogue/bpm_info.h"
#include "game/catalogue/chart_rules.h"
#include "game/catalogue/note.h"
#include "game/catalogue/note_mapping_data.h"

namespace turnsong {

struct Chart;

// The chart of one song at the selected difficulty, with the queries that the running game needs.
class LevelData : public Component {
public:
    std::vector<BoxBaseData> boxesOriginal; // the notes as read, by start time
    Notes boxes;                            // the notes as played: changed copies, at the same indices

    int bpm = DEFAULT_BPM;                        // at the start
    std::vector<BPMInfo> listBPMChanged;          // spans that follow each other; empty when the tempo never changes
    float offsetSpeed = 0;                        // added to the scroll speed
    int minLength = 0;                            // how long a note without a length is sung, in seconds
    int numNote = 0;                              // how many notes are spawned
    float startTime = 0;                          // seconds; set in the scene
    int averageBfMidi = 0, averageOpMidi = 0;     // the average pitch of each side
    std::shared_ptr<LevelSong> level;             // the file's own fields; null unless it has the section format
    std::shared_ptr<NoteMappingData> noteMapping; // the stage's changes to the chart

    // Loads a song's chart: the stage's own for the difficulty, otherwise a downloaded one, otherwise one that ships
    // with the game. If it can't be read, logs why, leaves the chart empty and returns false.
    bool Init(const std::string& chartName, const std::vector<std::shared_ptr<TextAsset>>& noteDatas = {},
              std::shared_ptr<NoteMappingData> noteMapping = nullptr);
    bool Init(const TextAsset& chart);

    // Applies `noteMapping` and the other rules again to all notes that haven't been played yet. Call after changing
    // the rules.
    void ProcessData();
    void SetupNoteMainOrSub(); // also call this when the player switches the multi-note effect
    void CalculateOffsetSortingOrderForEachNote(float speed);

    float TimePerBeat() const { return 60.0f / float(bpm); }
    float BpmByTime(float time) const;
    float CalculateAvarageTimeBetweenTwoNote() const;

    // Returns the notes that became due since the last call. Cheap if there are none.
    Notes GetNextNote(float time);

    void CaculateMidi(); // moves each note to the lane of its pitch

    // For a voice chart: decides which side sings each note. If the chart gives all notes to one side, the song's notes
    // up to `beatsBefore` and `beatsAfter` away decide; see AssignVoices.
    void PrepareVoiceData(const LevelData& song, float beatsBefore, float beatsAfter, bool isSwapped);

protected:
    virtual void LoadV1(const std::string& text); // for the format with short keys
    virtual void LoadV2(const std::string& text); // for the format with sections

private:
    bool Load(const std::string& text, const std::string& name);
    void Take(Chart);
    std::size_t nextNoteIndex = 0;

    FIELDS(LevelData, Component, startTime)
};

}
