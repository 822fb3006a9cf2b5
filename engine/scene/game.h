#pragma once
#include "engine/base/clock.h"
#include "engine/base/signal.h"
#include "engine/scene/object.h"
#include <functional>
#include <map>

namespace engine {

// The running tree and its frame. Everything else that happens once a frame hangs itself on one of its phases.
class Game {
public:
    explicit Game(Clock&);
    ~Game();

    void Close(); // destroys all there is; the game is over

    Object root; // scenes, and what outlives them, lie below it
    Clock& clock;
    Routines routines;

    // A frame: begin (input, control events, answers, the scene change), fixed steps, steps, routines, motion
    // (animation, then tweens), late steps, end-of-frame waits, destroyed objects go, end (drawing). What was
    // switched on meanwhile starts before each of these.
    Signal<> onBegin, onMotion, onEnd;
    Signal<> onPause, onResume, onQuit; // the player turns to something else, or leaves
    void Frame(double seconds);

    Routine StartRoutine(Routine); // on a host that is always on

    // Searches over all that is active, in tree order
    template<class T> T* Find(bool withInactive = false) const { return root.GetBelow<T>(withInactive); }
    template<class T> std::vector<T*> FindAll(bool withInactive = false) const {
        return root.GetAllBelow<T>(withInactive);
    }
    Object* Find(std::string_view name) const; // by its own name, or a path below it

    // Runs a hook: an error is logged, with who it happened to, and ends only the hook.
    template<class F> void Guard(const Component& who, F&& hook) {
        try {
            hook();
        } catch (const std::exception& error) {
            Report(&who, error);
        }
    }

private:
    friend class Object;
    friend class Component;

    // Who takes part in one of a frame's steps, in order.
    struct StepList {
        StepKind kind;
        void (Component::*step)();
        std::vector<Component*> components = {};
        bool isSorted = true;
    };
    void RunStarts();
    void RunSteps(StepList&);
    void RunRoutines(Wait::Kind phase);
    void Bury(); // what was destroyed in this frame
    void Report(const Component* who, const std::exception& error);

    std::vector<Component*> starting;
    StepList fixedSteps, frameSteps, lateSteps;
    double fixedTimeLeft = 0;
    std::map<std::string, std::uint64_t> faults; // each with the last frame in which it came

    // Destroyed things keep their memory to the frame's end, since their code may be running.
    std::vector<Object*> doomedObjects;
    std::vector<Component*> doomedComponents;
    std::vector<std::unique_ptr<Object>> deadObjects;
};

}
