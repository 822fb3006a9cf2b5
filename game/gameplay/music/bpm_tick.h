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

// The count of beats at an even tempo.
struct BeatCount {
    int beatIndex = 0; // of the next beat

    // True when a beat has passed. Beats can come a little later than their time, as the sound does.
    bool Reach(float time, float timePerBeat, float late = 0);
};

// Gives the beat to dancers, receptors and props. Each object that wants it is listed once.
class BPMTick : public Component {
public:
    // set in the scene
    int bpm = 100;
    std::vector<Ref<Object>> listTick; // who gets the beat

    float timePerBeat = 0.6f; // seconds

    void Add(Object*); // one without a listener is passed over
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
