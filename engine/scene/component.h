#pragma once
#include "engine/base/record.h"
#include "engine/scene/routine.h"

namespace engine {

class Object;
class Game;

// A part of an object: what it looks like or what it does. A class lists its fields with FIELDS and says
// REGISTER in its source file; scenes then name it. Constructors do no work: that belongs in Wake.
class Component : public Thing {
public:
    Object* object = nullptr;
    const Type* type = nullptr;

    bool IsEnabled() const { return isEnabled; }    // its own flag
    bool IsOn() const { return isOn && !IsGone(); } // enabled, on an object that is active in the tree
    void SetEnabled(bool isEnabled);

    Routine StartRoutine(Routine); // ends when the object is switched off or destroyed

    void Destroy(); // gone for others now, destroyed at the frame's end
    void DestroyNow();

protected:
    // In the order of a component's life. An error in one is logged and ends only that one.
    virtual void Wake() {} // once, at the first activation; the whole tree is there
    virtual void Enable() {}
    virtual void Start() {}     // once, after the first enable, before its first step
    virtual void FixedStep() {} // fifty times a second of game time
    virtual void Step() {}      // every frame
    virtual void LateStep() {}  // every frame, after routines, animation and tweens
    virtual void Disable() {}
    virtual void Gone() {} // once, if it ever woke

    // Steps run in the order in which components were made; a lower place is earlier.
    virtual int StepPlace() const { return 0; }

private:
    friend class Object;
    friend class Game;
    friend struct Copying;

    void RunGoneHooks();

    bool isEnabled = true;
    bool isAwake = false, isOn = false, hasStarted = false;
    static inline std::uint64_t lastBorn = 0;
    std::uint64_t born = ++lastBorn; // steps run in this order

    FIELDS(Component, NoBase, isEnabled)
    OPERATIONS(SetEnabled)
};

}
