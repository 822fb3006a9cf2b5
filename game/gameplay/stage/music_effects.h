#pragma once
#include "engine/draw/tint.h"
#include "engine/sound/sound_analysis.h"
#include "game/core/objects/game_object_pool.h"

namespace engine {
class Sprite;
}

namespace turnsong {
using namespace engine;

// Leaves a trail of echoes behind a moving sprite: copies that fade away.
class EchoFX : public Component {
public:
    // set in the template
    float timeBtwSpawns = 0; // seconds from one echo to the next
    float timeExist = 0;     // seconds for an echo to fade away
    Color colorChange;       // an echo's colour at the beginning
    Ref<Object> subject;     // the object with the sprite; not this component's own object
    float scaleTarget = -1;  // the scale to which an echo grows or shrinks; -1 to keep its size
    // Tints the echoes; null for the subject's own.
    std::shared_ptr<Material> material;

    static void RemoveFrom(Object& copy); // removes the trails from a copied object, with the echoes that were copied

protected:
    void Step() override;

private:
    void SpawnEcho();
    Object* GetEchoObject();

    GameObjectPool echoPool;
    float spawnTimer = 0;

    FIELDS(EchoFX, Component, timeBtwSpawns, timeExist, colorChange, subject, scaleTarget, material)
};

// A spectrum display: bars that rise and fall with the music, each for a range of frequencies.
class SpectrumEffects : public Component {
public:
    // set in the scene
    std::vector<Ref<Object>> cubeList; // the bars, from the lowest frequency on
    float height = 1;                  // height of a bar at full strength
    float width = 1;

    void OnSpectrum(std::span<const float> spectrum);

protected:
    void Start() override;

private:
    FIELDS(SpectrumEffects, Component, cubeList, height, width)
};

}
