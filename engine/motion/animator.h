#pragma once
#include "engine/base/signal.h"
#include "engine/draw/picture.h"
#include "engine/scene/object.h"
#include <map>

namespace engine {

// Animates one value of an object. `object` is its path below the animator's object; empty for that object itself.
struct ClipCurve {
    std::string object;
    std::string value;      // "position.x", "rotation", "scale.y", "alpha", "isActive",
                            // or a field: "Sprite.sortingOrder", "Sprite.color.r"
    std::vector<Vec2> keys; // (time in seconds, value), in order of time; linear in between
    bool isStepped = false; // holds each value until the next key

    FIELDS(ClipCurve, NoBase, object, value, keys, isStepped)
};

struct ClipFrame {
    float time = 0;
    std::shared_ptr<Picture> picture;

    FIELDS(ClipFrame, NoBase, time, picture)
};

// Pictures that an object's sprite or image shows in turn, in the order of their times.
struct ClipPictures {
    std::string object;
    std::vector<ClipFrame> frames;

    FIELDS(ClipPictures, NoBase, object, frames)
};

// Calls an operation by name, on the first component of the animator's object that has it.
struct ClipEvent {
    float time = 0;
    std::string operation;
    Argument argument;
    std::string to; // path below the animator's object; if set, that object is the argument

    FIELDS(ClipEvent, NoBase, time, operation, argument, to)
};

class AnimationClip : public Asset {
public:
    float length = 0; // seconds; 0: until the last key, picture or event
    bool isLooping = false;
    std::vector<ClipCurve> curves;
    std::vector<ClipPictures> pictures;
    std::vector<ClipEvent> events;

    float Length() const;

    FIELDS(AnimationClip, Asset, length, isLooping, curves, pictures, events)
};

struct AnimatorTransition {
    std::string to;      // a state's name
    std::string trigger; // if empty, the transition starts by itself at exitTime
    float exitTime = -1; // earliest time of the transition, in lengths of the clip; -1: any time
    float blend = 0;     // seconds of crossfade

    FIELDS(AnimatorTransition, NoBase, to, trigger, exitTime, blend)
};

struct AnimatorState {
    std::string name;
    std::shared_ptr<AnimationClip> clip;
    float speed = 1;
    std::string speedParameter; // name of a parameter that the speed is multiplied by
    std::vector<AnimatorTransition> transitions;

    FIELDS(AnimatorState, NoBase, name, clip, speed, speedParameter, transitions)
};

struct AnimatorParameter {
    std::string name;
    float value = 0;

    FIELDS(AnimatorParameter, NoBase, name, value)
};

// A state machine for animations. It starts in the first state.
class AnimationController : public Asset {
public:
    std::vector<AnimatorState> states;
    std::vector<AnimatorTransition> fromAny; // transitions that can start in every state
    std::vector<AnimatorParameter> parameters;

    bool isChecked = false; // unknown states and values have been logged

    const AnimatorState* Find(std::string_view state) const;
    const AnimatorParameter* FindParameter(std::string_view name) const;

    FIELDS(AnimationController, Asset, states, fromAny, parameters)
};

// Plays the states of a controller on its object and its descendants. A clip only changes the values that it lists.
// Whenever the animator is enabled, it starts in the first state.
class Animator : public Component {
public:
    std::shared_ptr<AnimationController> controller;
    float speed = 1;
    bool isRealTime = false; // also runs while the game is paused

    // A trigger stays set until a transition takes it. Triggers that the controller doesn't know are ignored.
    void SetTrigger(const std::string& name);
    void ResetTrigger(const std::string& name);
    bool HasTrigger(std::string_view name) const; // true if the controller has a transition for it
    void SetFloat(const std::string& name, float value);
    float GetFloat(std::string_view name) const;
    bool HasFloat(std::string_view name) const;

    std::string StateName() const;                             // during a transition, the state that it leaves
    float StateTime() const;                                   // in lengths of its clip: 1.5 is in the second loop
    const AnimationClip* ClipOf(std::string_view state) const; // null for an unknown state, or one without a clip
    float ClipLength(std::string_view state) const;            // seconds; 0 if there is no clip
    void Play(const std::string& state);                       // jumps to the beginning of a state
    void PlayAt(const std::string& state, float time);         // time in lengths of the clip
    void SetController(std::shared_ptr<AnimationController>);  // starts in the first state, and clears the triggers

    void Advance(float seconds); // with 0, applies triggers and shows the result without waiting for the next frame

    FIELDS(Animator, Component, controller, speed, isRealTime)
    OPERATIONS(SetTrigger, ResetTrigger, Play)

protected:
    void Enable() override;
    void Disable() override;

private:
    struct Playing {
        const AnimatorState* state = nullptr;
        double time = 0;     // in lengths of the clip
        double told = -1e-6; // events up to this time have been called
    };
    using Events = std::vector<ClipEvent>;
    void TakeController();
    void Run(Playing&, double seconds, Events& due) const;
    void TakeTransition();
    void Enter(const AnimatorTransition&);
    void Show(const Playing&, float weight) const;
    void Call(const ClipEvent&) const;

    std::shared_ptr<AnimationController> taken; // the controller that `now` and `next` belong to
    Playing now, next;
    float blended = 0, blend = 0; // seconds of the transition to `next`: passed, and in total
    std::vector<std::string> triggers;
    std::map<std::string, float, std::less<>> floats;
};

// Advances all enabled animators by a frame. The app calls it after routines and before tweens.
void StepAnimators();

}
