#include "game/cosmetics/screens/note_show.h"
#include "engine/base/clock.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "game/core/player_data_store.h"
#include "game/core/player_storage.h"

namespace turnsong {

REGISTER(NoteShow)

constexpr float entry = 3, speed = 2.2f; // units above the receptors; units a second
constexpr float pause = 0.55f;           // seconds from note to note
constexpr int lanes[] = {0, 2, 1, 3, 1, 2, 0, 3};

void NoteShow::Start() {
    const auto& skin = object->Need<NoteThemeData>();
    if (skin.tapArea) row.Take(*Instantiate(*skin.tapArea->object, object));
}

void NoteShow::Step() {
    if (!row.area) return;
    const float seconds = float(The<Clock>().delta);
    untilNext -= seconds;
    if (untilNext <= 0) {
        untilNext += pause;
        Send(lanes[std::size_t(sent++) % std::size(lanes)]);
    }
    for (const auto& [box, lane] : notes) {
        box->object->position.y -= speed * seconds;
        if (box->object->position.y > 0) continue;
        row.Touch(lane);
        box->object->Destroy();
    }
    std::erase_if(notes, [](const Note& note) { return !note.box; });
    Paint();
}

void NoteShow::Send(int lane) {
    const auto& skin = object->Need<NoteThemeData>();
    Object& note = *Instantiate(*skin.shortNote->object, object);
    auto& box = note.Need<BoxBase>();
    note.position = {row.area->children[std::size_t(lane)]->position.x, entry};
    box.icon->picture = box.iconSpriteList[std::size_t(lane)];
    notes.push_back({&box, lane});
}

// They may change at any time.
void NoteShow::Paint() {
    if (object->name == PlayerStorage::DefaultNoteId) return;
    const auto colorOf = [this](int lane) { return PlayerDataStore::GetNoteColor(Format("{}_{}", object->name, lane)); };
    for (const auto& [box, lane] : notes) box->icon->color = colorOf(lane);
    const auto* receptors = row.area->Get<TapAreaController>();
    for (int lane = 0; receptors && lane < int(receptors->sNotesLayer1.size()); ++lane)
        receptors->sNotesLayer1[std::size_t(lane)]->color = colorOf(lane);
}

}
