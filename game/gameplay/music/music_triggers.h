#pragma once
#include "game/core/objects/do_trigger.h"
#include "game/core/singleton.h"
#include <algorithm>

namespace turnsong {

// Keeps a list of the scene's objects that registered with it.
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

// Fires a list of triggers once, when the song has passed a certain time.
class TimeMusicTrigger : public Component {
public:
    // set in the scene
    float timeTrigger = 0; // seconds of the song
    std::vector<Ref<DoTrigger>> listTrigger;
    int numTriggerRandom = 0; // if above 0, fires only this many of them, chosen at random
    // If set, the time since the scene was loaded counts, too: whichever of the two times passes `timeTrigger` first
    // fires the triggers.
    Ref<TimeLevelLoadTriggerManager> timeLevelLoadTriggerManager;

    void CheckAndTrigger(float time);
    void DebugCheckAndTrigger(float time); // an earlier time than `timeTrigger` re-arms it
    void SkipAll(float time);              // if `time` is later than `timeTrigger`, it won't fire any more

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
    void Update(float time);
};

// Passes the time of the song to the scene's triggers, once a frame. It must wake before them, because they register
// with it.
class TimeMusicTriggerManager : public TheOne<TimeMusicTriggerManager, TimeTriggerManager> {
public:
    static inline auto& instance = ins;

private:
    FIELDS(TimeMusicTriggerManager, Component)
};

// Passes the time since the scene was loaded to the triggers that refer to it, whether or not a song plays. A scene has
// only one.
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
