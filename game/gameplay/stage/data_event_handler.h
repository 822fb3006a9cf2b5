#pragma once
#include "engine/store/text_asset.h"
#include "game/catalogue/bpm_info.h"
#include "game/catalogue/note_event_data.h"
#include "game/core/singleton.h"
#include "game/gameplay/stage/auto_event_mapping.h"

namespace turnsong {

// The scripted events of a song, as a part of its stage. Registers the stage's reactions with the scene's
// Vesk::EventHandler, and raises each event there once, when the song reaches its time, step or beat.
class DataEventHandler : public TheOne<DataEventHandler> {
public:
    // ---- set in the stage
    std::vector<Vesk::NoteEventItem> listNoteEvents; // reactions; an event without one does nothing
    std::shared_ptr<AutoEventMapping> macros;        // reactions that stand for several others; may be null

    // Files with events and their times. They are read only if no reaction has a time of its own.
    std::shared_ptr<TextAsset> asset;       // events among the notes of a chart
    std::shared_ptr<TextAsset> eventJsonV2; // events grouped by time
    std::shared_ptr<TextAsset> eventLua;    // the script of a mod
    bool isConvertEventV1ToV2 = false;      // builds the tags of events from `asset` like those from `eventJsonV2`
    std::vector<BPMInfo> listBPMChanged;    // the tempos by which `eventLua` counts beats; if empty, those of the chart

    // What a screen shake changes
    bool isShakePostion = true, isShakeRotation = false, isShakeScale = false;

    // Raises all events up to this time that haven't been raised yet. The running game calls it in each frame.
    void TriggerEvent(float time);
    void Restart() { next = 0; } // call it when the song restarts: all events are raised again

protected:
    void Start() override;

private:
    void LogUnusedReactions() const;
    void ExpandMacros();
    void ExportNoteEventData();
    void ExportNoteEventDataFromJson();
    void SetTimes();

    std::vector<NoteEventData> listNoteEventsDataRuntime;
    bool hasTimes = false; // all events have a time, and are sorted by it
    std::size_t next = 0;  // index of the first event that hasn't been raised yet

    FIELDS(DataEventHandler, Component, listNoteEvents, macros, asset, eventJsonV2, eventLua, isConvertEventV1ToV2,
           listBPMChanged, isShakePostion, isShakeRotation, isShakeScale)
};

}
