#pragma once
#include "engine/scene/object.h"
#include <functional>

namespace turnsong {
using namespace engine;

// A pool of objects of one kind, such as notes, texts or splashes. They are deactivated and reused instead of being
// destroyed and created again. New objects are inactive until Get returns them.
//
// The first object can also be created elsewhere and passed to AddInUse. The pool then creates copies of it.
class GameObjectPool : public Thing {
public:
    GameObjectPool() = default;
    explicit GameObjectPool(std::function<void(Object&)> onCreate) : onCreate(std::move(onCreate)) {}

    // Returns an active object. Null if all are in use, and `allowGrow` is false or there is nothing to copy.
    Object* Get(bool allowGrow);
    void Release(Object&); // doesn't deactivate it
    void ReleaseAndSetActive(Object&, bool isActive);
    // Releases the object after so many seconds of game time, or never if `seconds` is 0. Does nothing if it has been
    // released in the meantime, even if it is in use again.
    void ReleaseAfter(Object&, float seconds);
    void ReleaseAll(); // also deactivates the objects
    void DestroyAll();
    void AddInUse(Object&);

    void CreateInstance(const Object& original, Object* parent); // a null parent means the game's root
    // Creates `count` objects, one a frame. Does nothing if that many are free already.
    Routine Preload(Ref<Object> original, Ref<Object> parent, int count);

    std::size_t CountFree() const { return freeList.size(); }
    std::size_t CountInUse() const { return inUseList.size(); }

private:
    struct Use {
        Ref<Object> object;
        int useId;
    };

    std::function<void(Object&)> onCreate;
    Ref<Object> original;
    std::vector<Ref<Object>> freeList; // the object that was released first is reused first
    std::vector<Use> inUseList;
    int turns = 0;
};

// A component that knows the pool of its object, so that it can release the object.
class PoolItemComponent : public Component {
public:
    Ref<GameObjectPool> pool;

    FIELDS(PoolItemComponent, Component)
};

}
