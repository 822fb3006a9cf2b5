#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/particles.h"
#include "game/modes/hop/level_generator.h"

namespace engine {
struct Touch;
}

namespace turnsong {

// The flame. It runs along the road at the song's pace and hops from platform to platform, and a thumb steers it aside.
// Where it is follows from the song's time alone, so each landing falls on its note.
//
// The object runs ahead; `jumpingPart`, which is seen, rises and goes aside within it.
class Player : public Component {
public:
    // ---- set in the scene
    Ref<PlinkaroGameController> gameController;
    Ref<LevelGenerator> levelGenerator;
    float SpeedMoving = 10;                              // units a second
    float jumpHeigh = 5;                                 // tenths of a hop's length
    std::vector<std::string> groundLayer, platformLayer; // what a thumb touches, and what carries the flame
    Ref<Object> jumpingPart, shadow;
    Ref<Object> marks; // on the road: they pass by
    Ref<Particles> hitEffect;
    float baseSize = 1, scaleMultiplyer = 1; // at rest; how much it stretches along its way
    Ref<Camera> mainCamera;                  // through which the thumb sees the road

    float lateralOffset = 0; // units from the road's middle

    void Reset();       // onto the first platform of a new road
    void StartMoving(); // or go on
    void ChangeSpeed(); // to that of the song
    void StopMoving();  // it flies on and falls
    float Revive();     // back onto the platform that it left last; the time at which the song is there
    void Run(double time, float seconds); // a frame, at this time of the song

    bool IsMoving() const { return isMoving; }
    float DepthAt(double time) const { return float(time * SpeedMoving); } // where the road has that time
    float HopHeight(Vec3 way, float progress) const;

protected:
    void Step() override;

private:
    void UpdateSteering(float seconds);
    void SteerItself(double time, float seconds);
    const Touch* FindThumb() const;
    bool HasGoalChanged() const;
    void PlaceAt(double time);
    void PlaceOn(const Platform&);
    void UpdateStretch(float seconds);
    void CollectStars(double until);
    void Land();

    bool isMoving = false, isFalling = false;
    double passedTime = 0; // of the song; stars before it are gone

    // The thumb that steers: where on the road it began, where it wants the flame, and its share of the flame's way
    bool isDragging = false;
    int thumb = 0;
    float dragStart = 0, goal = 0;
    float sensitivity = PlinkaroTuning::DEFAULT_PLAYER_SENSITIVITY;

    // What the flame meets by chance gives no breath. So between two misses its goal has to change: a thumb that rests
    // doesn't steer, and one that is late does.
    bool isSteered = false;
    float missedGoal = 0; // at the last miss

    Vec3 lastPlace, fallSpeed;

    FIELDS(Player, Component, gameController, levelGenerator, SpeedMoving, jumpHeigh, groundLayer, platformLayer,
           jumpingPart, shadow, marks, hitEffect, baseSize, scaleMultiplyer, mainCamera)
};

}
