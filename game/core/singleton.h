#pragma once
#include "engine/base/log.h"
#include "engine/scene/scenes.h"

namespace turnsong {
using namespace engine;

// A component that there is one of, kept from scene to scene. The first use of Instance finds it among the
// active objects, or makes it:
//     class ToastManager : public Singleton<ToastManager> { ... FIELDS(ToastManager, Component, ...) };
template<class T> class Singleton : public Component {
public:
    static T& Instance() {
        if (!instance) instance = FindOrCreate();
        return *instance;
    }

protected:
    void Wake() override { instance = static_cast<T*>(this); }
    virtual void OnSingletonCreated() {} // only for one that Instance has made

private:
    static T* FindOrCreate() {
        const std::vector<T*> found = The<Game>().FindAll<T>();
        if (found.size() > 1) {
            LogError("[Singleton] Something went really wrong  - there should never be more than 1 "
                     "singleton! Reopening the scene might fix it.");
            return found.front();
        }
        if (!found.empty()) {
            LogInfo("[Singleton] Using instance already created: {}", found.front()->object->name);
            The<Scenes>().Keep(*found.front()->object);
            return found.front();
        }
        const std::string type(T::ItsType().name);
        Object& object = *The<Game>().root.AddNew("(singleton) " + type);
        T* created = object.Add<T>();
        instance = created;
        static_cast<Singleton*>(created)->OnSingletonCreated();
        LogInfo("[Singleton] An instance of {} is needed in the scene, so '{}' was created with "
                "DontDestroyOnLoad.",
                type, object.name);
        return created;
    }

    static inline Ref<T> instance;
};

// A lighter one: silent, and a second one removes itself.
template<class T> class SingletonComponent : public Component {
public:
    static T& Instance() {
        if (instance) return *instance;
        instance = The<Game>().Find<T>();
        if (!instance) instance = The<Game>().root.AddNew(std::string(T::ItsType().name))->template Add<T>();
        The<Scenes>().Keep(*instance->object);
        return *instance;
    }

protected:
    void Wake() override { KeepIfSoleInstance(); }
    bool KeepIfSoleInstance() {
        if (&Instance() == this) return true;
        Destroy();
        return false;
    }

private:
    static inline Ref<T> instance;
};

}
