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

// A change over time. Tweens are updated in the order in which they were made, after the frame's routines, so the
// newest wins; they run on while their target is inactive and end silently when it is gone. The start is read at the
// first update after the delay; a length of 0 lands in the same frame.
//
//     MoveLocal(*note, {0, 2}, 0.3f).SetEase(Ease::OutBack).OnDone(this, [this] { Hide(); });
class Tween {
public:
    Tween& SetEase(Ease); // OutQuad unless told otherwise
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, bool isThereAndBack = false); // -1: endless
    Tween& SetRealTime();                                    // runs while the game stands still
    Tween& SetId(const Thing* id);
    Tween& OnDone(const Thing* owner, std::function<void()>); // not when it is killed
    Tween& OnUpdate(const Thing* owner, std::function<void()>);

    bool IsRunning() const;
    void Kill(bool completes = false) const; // completing jumps to the end and tells OnDone
    Until Done() const;                      // for routines

private:
    friend class Tweens;
    friend class Sequence;
    friend Tween Animate(const Thing*, float, std::function<void(float)>);
    struct State;
    std::shared_ptr<State> state;
};

// Any change of any thing: `apply` hears 0 to 1, eased, and reads the start when it is first called.
Tween Animate(const Thing* target, float seconds, std::function<void(float)> apply);
Tween Delayed(const Thing* owner, float seconds, std::function<void()>); // game time; SetRealTime for the other

// A field of the target: a number, a place, a colour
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
Tween RotateTo(Object&, Vec3 degrees, float seconds); // local; also past 360
Tween ColorTo(Drawable&, Color, float seconds);
Tween FadeTo(Drawable&, float alpha, float seconds);
Tween FadeAll(Object&, float alpha, float seconds); // all that is drawn in a tree

// A shake swings at random, up to the strength, and fades out unless told otherwise; a punch swings out and rings
// down. Both end where they began. Vibrato is the number of swings a second, randomness goes from 0 to 180.
Tween ShakePosition(Object&, float seconds, Vec3 strength, int vibrato = 10, float randomness = 90,
                    bool fadesOut = true);
Tween ShakeRotation(Object&, float seconds, Vec3 strength, int vibrato = 10, float randomness = 90,
                    bool fadesOut = true);
Tween PunchScale(Object&, Vec3 strength, float seconds, int vibrato = 10, float elasticity = 1);

// Tweens one after another, or at given times. Each pass of a loop runs them all again, with their OnDone; they begin
// where they began the first time. A part that is killed or whose target is gone is passed over.
class Sequence : public Tween {
public:
    Sequence();

    Sequence& Append(Tween);
    Sequence& Join(Tween); // with the one that was appended last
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
    void Kill(const Thing* targetOrId, bool completes = false); // a component's object counts as another target
    bool IsTweening(const Thing* targetOrId) const;
    std::size_t Count() const { return running.size(); }

private:
    friend class Tween;
    friend Tween Animate(const Thing*, float, std::function<void(float)>);
    const Clock& clock;
    std::vector<std::shared_ptr<Tween::State>> running;
};

}
