#pragma once
#include "engine/base/log.h"
#include "engine/scene/scenes.h"

namespace turnsong {
using namespace engine;

// Base class for a component that exists only once. `ins` refers to the instance that woke last, or is null.
//     class Band : public TheOne<Band> { ... FIELDS(Band, Component, ...) };                if (Band::ins) ...
//     class Stage : public TheOne<Stage, Show> { ... };                                     also derived from Show
// Some classes have a second name for `ins`, such as `Instance`. The two classes below create their instance when it is
// first used. So does the function KeptFromTemplate, for overlays and dialogs.
template<class T, class Base = Component> class TheOne : public Base {
public:
    static inline Ref<T> ins;

protected:
    void Wake() override {
        Base::Wake();
        ins = static_cast<T*>(this);
    }
};

// Base class for a singleton that survives changes of scene. The first call of Instance looks for it among the active
// objects, and creates it if there is none:
//     class ToastManager : public Singleton<ToastManager> { ... FIELDS(ToastManager, Component, ...) };
template<class T> class Singleton : public TheOne<T> {
public:
    static T& Instance() {
        if (!ins) ins = FindOrCreate();
        return *ins;
    }

protected:
    using TheOne<T>::ins;
    virtual void OnSingletonCreated() {} // called if Instance has created the singleton, not if it was in the scene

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
        ins = created;
        static_cast<Singleton*>(created)->OnSingletonCreated();
        LogInfo("[Singleton] An instance of {} is needed in the scene, so '{}' was created with "
                "DontDestroyOnLoad.",
                type, object.name);
        return created;
    }
};

// Like Singleton, but it logs nothing, and a second instance destroys itself.
template<class T> class SingletonComponent : public TheOne<T> {
public:
    static T& Instance() {
        if (ins) return *ins;
        ins = The<Game>().Find<T>();
        if (!ins) ins = The<Game>().root.AddNew(std::string(T::ItsType().name))->template Add<T>();
        The<Scenes>().Keep(*ins->object);
        return *ins;
    }

protected:
    void Wake() override { KeepIfSoleInstance(); }
    bool KeepIfSoleInstance() {
        if (&Instance() == this) return true;
        this->Destroy();
        return false;
    }
    using TheOne<T>::ins;
};

}
