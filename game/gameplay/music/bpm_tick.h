#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// A component that does something on every beat.
class ITickListener {
public:
    virtual ~ITickListener() = default;
    virtual void Tick(int bpm) = 0;
};

// Counts beats at a constant tempo.
struct BeatCount {
    int beatIndex = 0; // index of the next beat

    // Returns true if a beat has passed since the last call. `late` delays the beats by some seconds, to match the
    // latency of the sound.
    bool Reach(float time, float timePerBeat, float late = 0);
};

// Calls Tick on all listed objects on every beat: dancers, receptors, props. Each object is listed only once.
class BPMTick : public Component {
public:
    // set in the scene
    int bpm = 100;
    std::vector<Ref<Object>> listTick; // objects with an ITickListener

    float timePerBeat = 0.6f; // seconds

    void Add(Object*); // ignores objects without an ITickListener
    void AddRange(const std::vector<Ref<Object>>&);
    void Remove(Object*);
    void FireTick(int bpm);
    float stepCrochet() const { return timePerBeat * 0.25f; }

protected:
    void Start() override;
    void Step() override;

    BeatCount beats;

private:
    float elapsedTime = 0;

    FIELDS(BPMTick, Component, bpm, listTick)
};

}
