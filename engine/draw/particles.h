#pragma once
#include "engine/draw/drawable.h"

namespace engine {

// Small pictures that fly apart: hits, stars, confetti.
class Particles : public Drawable {
public:
    std::shared_ptr<Picture> picture; // if null, particles are small squares
    bool playsAtOnce = true;
    bool isLooping = false;
    float duration = 1;    // how long it emits particles, in seconds
    float rate = 0;        // particles per second
    int burst = 12;        // number of particles at the start
    Vec2 life{0.3f, 0.6f}; // seconds; like the following four, a range from which each particle gets a random value
    Vec2 speed{1, 3};      // units a second
    Vec2 angle{0, 360};    // direction of flight, in degrees
    Vec2 size{0.1f, 0.3f}; // length of the longer side, in units
    Vec2 spin{0, 0};       // degrees a second
    Vec2 area{0, 0};       // size of the area in which particles start, centred on the object
    float gravity = 0;
    float drag = 0;             // air resistance: speed falls by a factor of e^-drag each second
    float tumble = 0;           // turns per second around their vertical axis, so that paper and petals show their edge
    float swing = 0;            // degrees that they rock to each side, like a feather
    Color endColor{1, 1, 1, 0}; // `color` is multiplied with it by the end of a particle's life, slowly at first
    float endSize = 0;          // size at the end of a particle's life, relative to its initial size

    static inline float share = 1; // for all emitters: factor for the number of particles; lower on slow devices

    void Play();
    void Stop(); // existing particles continue to fly
    void Clear();
    bool IsPlaying() const; // also true after the last particle was emitted, while some still fly

    void Draw(Painter&, const Matrix& world) override;
    Box LocalBounds() const override;

protected:
    void Enable() override;
    void Step() override;

private:
    struct Particle {
        Vec2 place, velocity;
        float age, life, size, angle, spin, phase;
    };
    Matrix PoseOf(const Particle&) const;
    void GiveOff(int count);
    std::vector<Particle> particles;
    float time = 0, owed = 0;
    bool isRunning = false;

    FIELDS(Particles, Drawable, picture, playsAtOnce, isLooping, duration, rate, burst, life, speed, angle, size, spin,
           area, gravity, drag, tumble, swing, endColor, endSize)
    OPERATIONS(Play, Stop, Clear)
};

}
