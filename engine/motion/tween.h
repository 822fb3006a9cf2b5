#pragma once
#include "engine/base/clock.h"
#include "engine/base/ease.h"
#include "engine/base/signal.h"
#include "engine/scene/object.h"
#include <functional>
#include <memory>
#include <optional>

namespace engine {

class Drawable;
class RectArea;

// An animated change of a value. Tweens are updated after the frame's routines in the order of their creation, so if
// several change the same value, the newest one wins. They continue while their target is inactive, and end without
// OnDone when it is destroyed. The start value is read at the first update after the delay. A tween of length 0 reaches
// its end in that update.
//
//     MoveLocal(*note, {0, 2}, 0.3f).SetEase(Ease::OutBack).OnDone(this, [this] { Hide(); });
class Tween {
public:
    Tween& SetEase(Ease); // OutQuad by default
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, bool isPingPong = false); // -1: endless
    Tween& SetRealTime();                                // also runs while the game is paused
    Tween& SetId(const Thing* id);
    Tween& OnDone(const Thing* owner, std::function<void()>); // not called if it is killed, except by Kill(true)
    Tween& OnUpdate(const Thing* owner, std::function<void()>);

    bool IsRunning() const;
    void Kill(bool completes = false) const; // if it completes, it jumps to the end and calls OnDone
    Until Done() const;                      // for routines: co_yield tween.Done();

private:
    friend class Tweens;
    friend class Sequence;
    friend Tween Animate(const Thing*, float, std::function<void(float)>);
    struct State;
    std::shared_ptr<State> state;
};

// A tween for anything: calls `apply` each frame with the eased progress, which goes from 0 to 1; some eases overshoot.
// `apply` has to read the start value when it is first called.
Tween Animate(const Thing* target, float seconds, std::function<void(float)> apply);
Tween Delayed(const Thing* owner, float seconds, std::function<void()>); // in game time, unless SetRealTime is called

// Animates a field of the target, such as a number, a position or a colour.
template<class T> Tween ChangeTo(const Thing* target, T& value, std::type_identity_t<T> to, float seconds) {
    return Animate(target, seconds, [&value, to, start = std::optional<T>()](float t) mutable {
        if (!start) start = value;
        value = t == 1 ? to : Lerp(*start, to, t);
    });
}

Tween Move(Object&, Vec3 world, float seconds);
Tween MoveY(Object&, float world, float seconds);
Tween MoveLocal(Object&, Vec3 place, float seconds);
Tween MoveLocalX(Object&, float x, float seconds);
Tween MoveLocalY(Object&, float y, float seconds);
Tween MoveAnchored(RectArea&, Vec2 place, float seconds);
Tween ScaleTo(Object&, Vec3 scale, float seconds);
Tween RotateTo(Object&, Vec3 degrees, float seconds); // local; can go beyond 360
Tween ColorTo(Drawable&, Color, float seconds);
Tween FadeTo(Drawable&, float alpha, float seconds);

// These change the position, rotation or scale at random, by `strength` at most, and end at the start value. By default,
// the shaking fades out. `vibrato` is the number of swings per second. With a `randomness` of 0 all swings are equally
// strong; with 180, each has a random strength.
Tween ShakePosition(Object&, float seconds, Vec3 strength, int vibrato = 10, float randomness = 90,
                    bool fadesOut = true);
Tween ShakeRotation(Object&, float seconds, Vec3 strength, int vibrato = 10, float randomness = 90,
                    bool fadesOut = true);
Tween ShakeScale(Object&, float seconds, Vec3 strength, int vibrato = 10, float randomness = 90, bool fadesOut = true);

// Runs tweens one after another, or at given times. Each pass of a loop runs them all again, with their OnDone, from
// the start values of the first pass. Tweens that were killed, or whose target is destroyed, are skipped.
class Sequence : public Tween {
public:
    Sequence();

    Sequence& Append(Tween);
    Sequence& Join(Tween); // starts together with the tween that was added last
    Sequence& Insert(float at, Tween);
    Sequence& AppendInterval(float seconds);
    Sequence& AppendCall(const Thing* owner, std::function<void()>);

private:
    double lastAt = 0;
};

// All running tweens. Provided by the app; it steps them after animation.
class Tweens {
public:
    explicit Tweens(const Clock& clock) : clock(clock) {}

    void Step();
    void Kill(const Thing* targetOrId, bool completes = false); // for an object: the tweens of its components continue
    bool IsTweening(const Thing* targetOrId) const;
    std::size_t Count() const { return running.size(); }

private:
    friend class Tween;
    friend Tween Animate(const Thing*, float, std::function<void(float)>);
    const Clock& clock;
    std::vector<std::shared_ptr<Tween::State>> running;
};

}
