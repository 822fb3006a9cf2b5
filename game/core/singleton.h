#pragma once
#include "engine/base/log.h"
#include "engine/scene/scenes.h"

namespace turnsong {
using namespace engine;

// A component that there is one of. Everybody reaches it through `ins`: the one that woke last, or none.
//     class Band : public TheOne<Band> { ... FIELDS(Band, Component, ...) };                if (Band::ins) ...
//     class Stage : public TheOne<Stage, Show> { ... };                                     derived from a Show
// Some have another name for the same handle. Those below are there whenever they are asked for; so are the overlays and
// dialogs that KeptFromTemplate makes.
template<class T, class Base = Component> class TheOne : public Base {
public:
    static inline Ref<T> ins;

protected:
    void Wake() override {
        Base::Wake();
        ins = static_cast<T*>(this);
    }
};

// One that is kept from scene to scene. The first use of Instance finds it among the active objects, or makes it:
//     class ToastManager : public Singleton<ToastManager> { ... FIELDS(ToastManager, Component, ...) };
template<class T> class Singleton : public TheOne<T> {
public:
    static T& Instance() {
        if (!ins) ins = FindOrCreate();
        return *ins;
    }

protected:
    using TheOne<T>::ins;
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
        ins = created;
        static_cast<Singleton*>(created)->OnSingletonCreated();
        LogInfo("[Singleton] An instance of {} is needed in the scene, so '{}' was created with "
                "DontDestroyOnLoad.",
                type, object.name);
        return created;
    }
};

// A lighter one: silent, and a second one removes itself.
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
