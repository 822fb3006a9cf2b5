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
    std::vector<BoxBaseData> boxesOriginal; // the notes as read, sorted by start time
    Notes boxes;                            // the notes as played: changed copies, at the same indices

    int bpm = DEFAULT_BPM;                    // at the start
    std::vector<BPMInfo> listBPMChanged;      // spans that follow each other; empty when the tempo never changes
    float offsetSpeed = 0;                    // added to the scroll speed, in units a second
    int minLength = 0;                        // CharacterTest mode: seconds for which a note without a length is sung
    int numNote = 0;                          // LaneGame stops spawning notes after this many
    float startTime = 0;                      // the hopping mode's flame waits for this time of the song, in seconds
    int averageBfMidi = 0, averageOpMidi = 0; // the average pitch of each side
    std::shared_ptr<LevelSong> level;         // all fields of a file in the section format; null for the other format
    std::shared_ptr<NoteMappingData> noteMapping; // the stage's changes to the chart

    // Loads a song's chart: the stage's own for the difficulty, otherwise a downloaded one, otherwise one that ships
    // with the game, otherwise the tutorial's. If it can't be read, logs why, leaves the chart empty and returns false.
    bool Init(const std::string& chartName, const std::vector<std::shared_ptr<TextAsset>>& noteDatas = {},
              std::shared_ptr<NoteMappingData> noteMapping = nullptr);
    bool Init(const TextAsset& chart);

    // Applies `noteMapping` and the other rules again to all notes that haven't been played yet. Call after changing
    // the rules.
    void ProcessData();
    void SetupNoteMainOrSub(); // decides which notes are main notes; call after switching the multi-note effect
    void CalculateOffsetSortingOrderForEachNote(float speed);

    float TimePerBeat() const { return 60.0f / float(bpm); }
    float BpmByTime(float time) const;
    float CalculateAvarageTimeBetweenTwoNote() const;

    // Returns the notes that became due since the last call. Cheap if there are none.
    Notes GetNextNote(float time);

    void CaculateMidi(); // computes the average pitches, and moves each note to the lane of its pitch

    // For a voice chart, which contains all tones that are sung: decides which side sings each tone. If the chart gives
    // all of them to one side, this depends on the notes of `song` that are close in time; see AssignVoices.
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
