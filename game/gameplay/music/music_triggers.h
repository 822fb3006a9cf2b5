#pragma once
#include "game/core/objects/do_trigger.h"
#include "game/core/singleton.h"
#include <algorithm>

namespace turnsong {

// Walks the objects of a scene that registered with it.
template<class T> class BaseObjectUpdateManager : public Component {
public:
    void AddObject(T* object) {
        if (std::ranges::find(objects, Ref<T>(object)) == objects.end()) objects.push_back(object);
    }
    void RemoveObject(T* object) { std::erase(objects, Ref<T>(object)); }

protected:
    std::vector<Ref<T>> objects;
};

class TimeLevelLoadTriggerManager;

// Sets off actions once, when the song has passed a time.
class TimeMusicTrigger : public Component {
public:
    // set in the scene
    float timeTrigger = 0; // seconds of the song
    std::vector<Ref<DoTrigger>> listTrigger;
    int numTriggerRandom = 0;                                     // above 0: only so many of them, drawn anew each time
    Ref<TimeLevelLoadTriggerManager> timeLevelLoadTriggerManager; // its time counts, too: the first one does

    void CheckAndTrigger(float time);
    void DebugCheckAndTrigger(float time); // a time before the trigger's arms it again
    void SkipAll(float time);              // past it without setting it off

protected:
    void Enable() override;
    void Disable() override;

private:
    void Fire();

    bool isTriggered = false;

    FIELDS(TimeMusicTrigger, Component, timeTrigger, listTrigger, numTriggerRandom, timeLevelLoadTriggerManager)
};

class TimeTriggerManager : public BaseObjectUpdateManager<TimeMusicTrigger> {
public:
    void Tell(float time);
};

// Tells the triggers of a scene the time of the song, once a frame. It must be awake before them.
class TimeMusicTriggerManager : public TheOne<TimeMusicTriggerManager, TimeTriggerManager> {
public:
    static inline auto& instance = ins;

private:
    FIELDS(TimeMusicTriggerManager, Component)
};

// Tells those triggers that name it the time since the scene was loaded, whether or not a song plays. One a scene.
class TimeLevelLoadTriggerManager : public TheOne<TimeLevelLoadTriggerManager, TimeTriggerManager> {
public:
    static inline auto& instance = ins;

protected:
    void Wake() override;
    void Step() override;

private:
    FIELDS(TimeLevelLoadTriggerManager, Component)
};

}
