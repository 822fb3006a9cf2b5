#pragma once
#include "engine/sound/sound_analysis.h"
#include "game/core/objects/game_object_pool.h"

namespace engine {
class Sprite;
}

namespace turnsong {
using namespace engine;

// Leaves a trail of echoes behind a sprite, each of which fades away.
class EchoFX : public Component {
public:
    // set in the scene
    float timeBtwSpawns = 0; // seconds from one echo to the next
    float timeExist = 0;     // seconds that one takes to fade
    Color colorChange;       // of a new one
    Ref<Object> subject;     // with the sprite; not what carries this
    float scaleTarget = -1;  // that an echo grows or shrinks to; -1: it keeps its size

    static void TakeOff(Object& copy); // with what echoes it was copied with

protected:
    void Step() override;

private:
    void SpawnEcho();
    Object* GetEchoObject();

    GameObjectPool echoPool;
    float spawnTimer = 0;

    FIELDS(EchoFX, Component, timeBtwSpawns, timeExist, colorChange, subject, scaleTarget)
};

// Bars that rise and fall with the music, each with its part of the range.
class SpectrumEffects : public Component {
public:
    // set in the scene
    std::vector<Ref<Object>> cubeList; // the bars, from the lowest tones on
    float height = 1;                  // of a bar at full strength
    float width = 1;

    void OnSpectrum(std::span<const float> spectrum);

protected:
    void Start() override;

private:
    FIELDS(SpectrumEffects, Component, cubeList, height, width)
};

}
