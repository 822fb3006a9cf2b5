#include "game/screens/wardrobe/note_skin_demo.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/ui/scroll.h"

namespace turnsong {

REGISTER(NoteSkinDemo)

constexpr float speed = 2.2f;    // units a second
constexpr float pause = 0.6f;    // seconds from note to note
constexpr float halfNote = 0.6f; // units
constexpr float fadeWay = 0.5f;  // units that a note travels while it fades in
constexpr float noLength = 0.01f;
constexpr struct {
    int lane;
    float length; // units; 0 if the note isn't held
} tune[] = {{0, 0}, {2, 0}, {1, 1.6f}, {3, 0}, {0, 0}, {1, 0}, {2, 1.6f}, {0, 0}, {3, 1.6f}, {1, 0}};

void NoteSkinDemo::Start() {
    const auto& skin = object->Need<NoteThemeData>();
    if (!skin.IsWhole()) return LogError("{} lacks receptors or notes", object->name);
    row.Take(*Instantiate(*skin.tapArea->object, object));
    for (std::size_t lane = 0; splash && lane < row.loopTouchEffects.size(); ++lane) {
        Object& one = *Instantiate(*splash->object, object);
        one.position = {row.area->children.at(lane)->position.x, 0};
        row.loopTouchEffects[lane] = one.Get<TouchEffect>();
    }
    const Object& window = *object->NeedAbove<ScrollView>().object;
    entry = object->ToLocal(window.ToWorld(RectangleOf(window).max)).y - halfNote;
    for (float way = 0; way < entry; way += speed * pause) GoOn(pause); // skips the time until the first hit
}

void NoteSkinDemo::Step() {
    if (!row.area) return;
    GoOn(float(The<Clock>().delta));
    Paint();
}

void NoteSkinDemo::GoOn(float seconds) {
    untilNext -= seconds;
    if (untilNext <= 0) {
        untilNext += pause;
        Send();
    }
    for (const auto& note : notes) MoveOn(*note, speed * seconds);
    std::erase_if(notes, [](const Ref<BoxBase>& note) { return !note; });
}

void NoteSkinDemo::Send() {
    const auto& skin = object->Need<NoteThemeData>();
    const auto [lane, length] = tune[std::size_t(sent++) % std::size(tune)];
    Object& made = *Instantiate(*(length > 0 ? skin.longNote : skin.shortNote)->object, object);
    made.position = {row.area->children.at(std::size_t(lane))->position.x, entry};
    auto& note = made.Need<BoxBase>();
    note.lane = lane;
    note.sizeY = length;
    note.ShowPictures(true);
    notes.push_back(&note);
}

// A held note moves on behind its receptor until its end gets there. Its tail never reaches above the point of entry.
void NoteSkinDemo::MoveOn(BoxBase& note, float way) {
    float& height = note.object->position.y;
    height -= way;
    const float held = std::max(0.0f, -height);
    if (height <= 0 && !std::exchange(note.isTouched, true)) {
        note.HideHead();
        if (auto& hit = row.loopTouchEffects[std::size_t(note.lane)]) hit->Play(note.lane);
        if (note.sizeY > 0) row.StartHold(note.lane);
        else row.Touch(note.lane);
    }
    if (held >= note.sizeY && note.isTouched) {
        if (note.sizeY > 0) row.EndHold(note.lane);
        return note.object->Destroy();
    }
    if (!note.line) return;
    const float end = std::min(note.sizeY, entry - height);
    note.line->size.y = std::max(end - held, noLength);
    note.line->pivot.y = -held / note.line->size.y;
    if (note.lineEnd) note.lineEnd->object->position.y = end;
}

// Called in every frame, because the player can change the colours at any time.
void NoteSkinDemo::Paint() {
    const std::vector<Color> colors = LaneColors(object->name);
    row.Tint(colors);
    for (const auto& note : notes) {
        const float alpha = std::clamp((entry - note->object->position.y) / fadeWay, 0.0f, 1.0f);
        for (const auto& part : {note->icon, note->line, note->lineEnd})
            if (part) part->color = colors[std::size_t(note->lane)].WithAlpha(alpha);
    }
}

}
