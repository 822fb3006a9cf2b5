#pragma once
#include "engine/base/clock.h"
#include "engine/base/signal.h"
#include "engine/scene/object.h"
#include <functional>
#include <map>

namespace engine {

// The object tree of the running game, whose components it runs in every frame. Other code can listen to onBegin,
// onMotion or onEnd to run once a frame.
class Game {
public:
    explicit Game(Clock&);
    ~Game();

    void Close(); // destroys all objects, at the end of the game

    Object root; // parent of the current scene, and of objects that outlive it
    Clock& clock;
    Routines routines;

    // The phases of a frame: onBegin (input, events of controls, server responses, change of scenes), fixed steps,
    // steps, routines, onMotion (animations, then tweens), late steps, routines that wait for FrameEnd, removal of
    // destroyed objects, onEnd. App draws the frame after that. Before each phase, components that were enabled in the
    // meantime get their Start call.
    Signal<> onBegin, onMotion, onEnd;
    Signal<> onPause, onResume, onQuit; // the window is minimised or restored, or the game ends
    void Frame(double seconds);

    Routine StartRoutine(Routine); // runs until it ends, because its host is the root, which is always active

    // These search all objects in tree order, and skip inactive ones unless `withInactive` is set.
    template<class T> T* Find(bool withInactive = false) const { return root.GetBelow<T>(withInactive); }
    template<class T> std::vector<T*> FindAll(bool withInactive = false) const {
        return root.GetAllBelow<T>(withInactive);
    }
    Object* Find(std::string_view name) const; // "singer", or with a path below it: "singer/head"

    // Runs a hook of a component. An exception is logged with the component's path, and ends only this hook.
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

    // The components that take part in one kind of step, in order.
    struct StepList {
        StepKind kind;
        void (Component::*step)();
        std::vector<Component*> components = {};
        bool isSorted = true;
    };
    void RunStarts();
    void RunSteps(StepList&);
    void RunRoutines(Wait::Kind phase);
    void FreeDestroyed(); // runs the last hooks of what was destroyed in this frame, and frees it
    void Report(const Component* who, const std::exception& error);

    std::vector<Component*> starting;
    StepList fixedSteps, frameSteps, lateSteps;
    double fixedTimeLeft = 0;
    std::map<std::string, double> faults; // recently logged errors, with the time at which each occurred last

    // Destroyed objects and components are freed at the end of the frame, since their code may still be running.
    std::vector<Object*> doomedObjects;
    std::vector<Component*> doomedComponents;
    std::vector<std::unique_ptr<Object>> deadObjects;
};

}
