#pragma once
#include "engine/draw/drawable.h"

namespace engine {

// Small pictures that fly apart: hits, stars, confetti.
class Particles : public Drawable {
public:
    std::shared_ptr<Picture> picture; // none: small squares
    bool playsAtOnce = true;
    bool isLooping = false;
    float duration = 1;    // seconds in which it gives off particles
    float rate = 0;        // a second
    int burst = 12;        // at the start
    Vec2 life{0.3f, 0.6f}; // seconds, from and to; each particle draws its own
    Vec2 speed{1, 3};      // units a second
    Vec2 angle{0, 360};    // degrees
    Vec2 size{0.1f, 0.3f}; // units
    Vec2 spin{0, 0};       // degrees a second
    Vec2 area{0, 0};       // where they begin, around the object
    float gravity = 0;
    float drag = 0;             // of their speed, lost to the air in a second
    float tumble = 0;           // turns a second about their own length: paper and petals show their edge
    float swing = 0;            // degrees that they rock to each side, like a feather
    Color endColor{1, 1, 1, 0}; // its colour is multiplied with this in the end, most of it late
    float endSize = 0;          // of its first size

    static inline float share = 1; // of what is given off anywhere: less for slow devices

    void Play();
    void Stop(); // what flies, flies on
    void Clear();
    bool IsPlaying() const; // also while some still fly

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
