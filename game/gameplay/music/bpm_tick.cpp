#include "game/gameplay/music/bpm_tick.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"

namespace turnsong {

bool BeatCount::Reach(float time, float timePerBeat, float late) {
    beatIndex = std::min(beatIndex, int(time / timePerBeat) + 1); // goes down if the song was rewound
    if (!(time - late > timePerBeat * beatIndex)) return false;
    beatIndex = int(time / timePerBeat) + 1;
    return true;
}

void BPMTick::Add(Object* listener) {
    if (!listener || listener->IsGone() || !listener->Get<ITickListener>()) return;
    if (std::ranges::find(listTick, Ref(listener)) == listTick.end()) listTick.push_back(listener);
}

void BPMTick::AddRange(const std::vector<Ref<Object>>& listeners) {
    for (const auto& listener : listeners) Add(listener.Get());
}

void BPMTick::Remove(Object* listener) {
    if (listener) std::erase(listTick, Ref(listener));
}

void BPMTick::FireTick(int bpm) {
    std::erase_if(listTick, [](const Ref<Object>& listener) { return !listener; });
    for (std::size_t i = 0; i < listTick.size(); ++i) { // a listener may add or remove others
        Object* listener = listTick[i].Get();
        if (!listener || !listener->IsActive()) continue;
        if (auto tick = listener->Get<ITickListener>()) tick->Tick(bpm);
    }
}

void BPMTick::Start() { timePerBeat = 60.0f / bpm; }

void BPMTick::Step() {
    timePerBeat = 60.0f / bpm;
    elapsedTime += float(object->game->clock.delta);
    if (beats.Reach(elapsedTime, timePerBeat)) FireTick(bpm);
}

REGISTER(BPMTick)

}
