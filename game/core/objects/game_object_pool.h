#pragma once
#include "engine/scene/object.h"
#include <functional>

namespace turnsong {
using namespace engine;

// Objects of one kind that come and go: notes, texts, splashes. They are switched off and on again instead of being
// made and destroyed. What it makes from a template lies switched off until Get hands it out.
//
// A user may also make the first object itself and tell AddInUse; from then on the pool grows by copies of it.
class GameObjectPool : public Thing {
public:
    GameObjectPool() = default;
    explicit GameObjectPool(std::function<void(Object&)> onCreate) : onCreate(std::move(onCreate)) {}

    Object* Get(bool allowGrow); // switched on; none if all are in use and it may not or cannot grow
    void Release(Object&);       // doesn't switch it off
    void ReleaseAndSetActive(Object&, bool isActive);
    void ReleaseAfter(Object&, float seconds); // of game time; not from whoever has taken it again meanwhile
    void ReleaseAll();                         // and switches them off
    void DestroyAll();
    void AddInUse(Object&);

    void CreateInstance(const Object& original, Object* parent);          // without a parent it lies beside the scene
    Routine Preload(Ref<Object> original, Ref<Object> parent, int count); // one a frame, if fewer are free

    std::size_t CountFree() const { return freeList.size(); }
    std::size_t CountInUse() const { return inUseList.size(); }

private:
    struct Use {
        Ref<Object> object;
        int turn;
    };

    std::function<void(Object&)> onCreate;
    Ref<Object> original;
    std::vector<Ref<Object>> freeList; // the one that was given back first is taken first
    std::vector<Use> inUseList;
    int turns = 0;
};

// A part of an object that knows its pool, so that it can give itself back.
class PoolItemComponent : public Component {
public:
    Ref<GameObjectPool> pool;

    FIELDS(PoolItemComponent, Component)
};

}
