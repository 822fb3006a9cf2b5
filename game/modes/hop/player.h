#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/particles.h"
#include "game/modes/hop/level_generator.h"

namespace engine {
struct Touch;
}

namespace turnsong {

// The flame that the player steers. It moves along the road at the song's speed and hops from platform to platform,
// while a finger steers it sideways. Its place along the road depends only on the song's time, so each landing is on
// its note.
//
// The object itself only moves forward. Its visible child `jumpingPart` hops and moves sideways.
class Player : public Component {
public:
    // ---- set in the scene
    Ref<PlinkaroGameController> gameController;
    Ref<LevelGenerator> levelGenerator;
    float SpeedMoving = 10; // units a second
    float jumpHeigh = 5;    // height of a hop, in tenths of its length
    std::vector<std::string> groundLayer, platformLayer;
    Ref<Object> jumpingPart, shadow;
    Ref<Object> marks; // lines on the road that make the flame's speed visible
    Ref<Particles> hitEffect;
    float baseSize = 1, scaleMultiplyer = 1; // the flame's scale at rest, and how strongly it stretches
    Ref<Camera> mainCamera;                  // converts touches to places on the road

    float lateralOffset = 0; // units from the road's middle

    void Reset();       // puts the flame on the first platform of a new road
    void StartMoving(); // also call this after a pause
    void ChangeSpeed(); // takes the current song's speed
    void StopMoving();  // the flame falls off the road
    float Revive();     // puts the flame back on the platform that it left last; returns the song time of that landing
    void Run(double time, float seconds); // moves the flame for one frame, to this song time

    bool IsMoving() const { return isMoving; }
    float DepthAt(double time) const { return float(time * SpeedMoving); } // place along the road for a song time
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
    double passedTime = 0; // song time up to which stars have been caught or missed

    // While isDragging, the finger `thumb` steers. The flame moves towards the x `goal`: the finger's distance from the
    // x `dragStart` on the road, times `sensitivity`.
    bool isDragging = false;
    int thumb = 0;
    float dragStart = 0, goal = 0;
    float sensitivity = PlinkaroTuning::DEFAULT_PLAYER_SENSITIVITY;

    // Landings restore health only if the player steers, not if the flame meets platforms by chance. It counts as
    // steering if `goal` has changed since the last miss. A change between the last two misses is enough, too, because
    // the player may have steered too late.
    bool isSteered = false;
    float missedGoal = 0; // `goal` at the last miss

    Vec3 lastPlace, fallSpeed;

    FIELDS(Player, Component, gameController, levelGenerator, SpeedMoving, jumpHeigh, groundLayer, platformLayer,
           jumpingPart, shadow, marks, hitEffect, baseSize, scaleMultiplyer, mainCamera)
};

}
