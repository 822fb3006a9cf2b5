#pragma once
#include "engine/store/text_asset.h"
#include "game/catalogue/note_event_data.h"
#include "game/core/singleton.h"
#include "game/gameplay/stage/auto_event_mapping.h"

namespace turnsong {

// The scripted events of a song. Its stage carries one of these, which lets the scene's Vesk::EventHandler know how the
// stage reacts, and raises each event there once, when the song comes to its time, step or beat.
class DataEventHandler : public TheOne<DataEventHandler> {
public:
    // ---- set in the stage
    std::vector<Vesk::NoteEventItem> listNoteEvents; // reactions; without one nothing is raised
    std::shared_ptr<AutoEventMapping> macros;        // those of them that stand for several

    // When events come is told by the reactions themselves, or, when none has a time, by these files.
    std::shared_ptr<TextAsset> asset;       // events among the notes of a chart
    std::shared_ptr<TextAsset> eventJsonV2; // events in groups of one time
    std::shared_ptr<TextAsset> eventLua;    // the script of a mod
    bool isConvertEventV1ToV2 = false;      // tags those of the first file like those of the second

    // What a shake of the screen changes
    bool isShakePostion = true, isShakeRotation = false, isShakeScale = false;

    // Raises all up to then that weren't: the run calls it while it plays.
    void TriggerEvent(float time);
    void BeginAnew() { next = 0; } // with the song: all are raised again

protected:
    void Start() override;

private:
    void ExpandMacros();
    void ExportNoteEventData();
    void ExportNoteEventDataFromJson();
    void SetTimes();

    std::vector<NoteEventData> listNoteEventsDataRuntime;
    bool hasTimes = false; // they are in the order in which they come
    std::size_t next = 0;  // the first that wasn't raised

    FIELDS(DataEventHandler, Component, listNoteEvents, macros, asset, eventJsonV2, eventLua, isConvertEventV1ToV2,
           isShakePostion, isShakeRotation, isShakeScale)
};

}
