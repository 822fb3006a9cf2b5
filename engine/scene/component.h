#pragma once
#include "engine/base/record.h"
#include "engine/scene/routine.h"

namespace engine {

class Object;
class Game;

// A part of an object that defines how it looks or what it does. List the fields of a component class with FIELDS and
// put REGISTER into its source file; scenes can then use it by name. Constructors must do no work; use Wake for that.
class Component : public Thing {
public:
    Object* object = nullptr;
    const Type* type = nullptr;

    bool IsEnabled() const { return isEnabled; }    // the component's own flag; its object may be inactive
    bool IsOn() const { return isOn && !IsGone(); } // enabled, on an object that is active in the tree
    void SetEnabled(bool isEnabled);

    Routine StartRoutine(Routine); // ends when the object is deactivated, or the component is destroyed

    void Destroy(); // Refs to it test false immediately; it is destroyed at the end of the frame
    void DestroyNow();

protected:
    // Hooks, in the order in which they are called. An exception is logged and ends only that call.
    virtual void Wake() {} // once, when the object is first active; the whole object tree exists by then
    virtual void Enable() {}
    virtual void Start() {}     // once, after the first enable, before its first step
    virtual void FixedStep() {} // fifty times a second of game time
    virtual void Step() {}      // every frame
    virtual void LateStep() {}  // every frame, after routines, animation and tweens
    virtual void Disable() {}
    virtual void Gone() {} // once, when it is destroyed, if Wake was called

    // Components with a lower value step first, those with the same value in the order in which they were created.
    virtual int StepOrder() const { return 0; }

private:
    friend class Object;
    friend class Game;
    friend struct Copying;

    void RunGoneHooks();

    bool isEnabled = true;
    bool isAwake = false, isOn = false, hasStarted = false;
    static inline std::uint64_t lastBorn = 0;
    std::uint64_t born = ++lastBorn; // order of creation, for the order of steps

    FIELDS(Component, NoBase, isEnabled)
    OPERATIONS(SetEnabled)
};

}
