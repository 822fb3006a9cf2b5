#include "game/core/objects/game_object_pool.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/motion/tween.h"
#include "engine/scene/game.h"
#include "game/core/debug_log.h"

namespace turnsong {

Object* GameObjectPool::Get(bool allowGrow) {
    while (!freeList.empty()) {
        Object* object = freeList.front().Get();
        freeList.erase(freeList.begin());
        if (!object) continue; // something else has destroyed it
        AddInUse(*object);
        object->SetActive(true);
        return object;
    }
    Object* sibling = inUseList.empty() ? nullptr : inUseList.front().object.Get();
    const Object* source = original.IsSet() ? original.Get() : sibling;
    Object* parent = sibling ? sibling->parent : source ? source->parent : nullptr;
    if (!allowGrow || !source || !parent) return nullptr;
    DebugLog::Log("getInCache overloaded : {} : {}", source->name, inUseList.size());
    CreateInstance(*source, parent);
    return Get(false);
}

void GameObjectPool::Release(Object& object) {
    const auto use = std::ranges::find(inUseList, Ref<Object>(&object), &Use::object);
    if (use != inUseList.end()) inUseList.erase(use);
    if (std::ranges::find(freeList, Ref<Object>(&object)) == freeList.end()) freeList.push_back(&object);
}

void GameObjectPool::ReleaseAndSetActive(Object& object, bool isActive) {
    object.SetActive(isActive);
    Release(object);
}

void GameObjectPool::ReleaseAfter(Object& object, float seconds) {
    const auto use = std::ranges::find(inUseList, Ref<Object>(&object), &Use::object);
    if (seconds <= 0 || use == inUseList.end()) return;
    Delayed(this, seconds, [this, useId = use->useId] {
        const auto still = std::ranges::find(inUseList, useId, &Use::useId);
        if (still != inUseList.end() && still->object) Release(*still->object);
    });
}

void GameObjectPool::ReleaseAll() {
    const auto all = std::exchange(inUseList, {});
    for (const Use& use : all)
        if (use.object) {
            use.object->SetActive(false);
            freeList.push_back(use.object);
        }
}

void GameObjectPool::DestroyAll() {
    for (const Use& use : std::exchange(inUseList, {}))
        if (use.object) use.object->DestroyNow();
    for (const Ref<Object>& object : std::exchange(freeList, {}))
        if (object) object->DestroyNow();
}

void GameObjectPool::AddInUse(Object& object) { inUseList.push_back({&object, ++turns}); }

void GameObjectPool::CreateInstance(const Object& from, Object* parent) {
    std::unique_ptr<Object> copy = Clone(from);
    copy->SetActive(false);
    Object& made = *(parent ? parent : &The<Game>().root)->Add(std::move(copy));
    freeList.push_back(&made);
    if (auto item = made.Get<PoolItemComponent>()) item->pool = this;
    if (onCreate) onCreate(made);
    original = &from;
}

Routine GameObjectPool::Preload(Ref<Object> original, Ref<Object> parent, int count) {
    if (int(freeList.size()) >= count) co_return;
    DebugLog::Log("PreCachedCor name : {} count = {}", original->name, count);
    for (int i = 0; i < count; ++i) {
        CreateInstance(*original, parent.Get());
        co_yield NextFrame();
    }
}

REGISTER(PoolItemComponent)

}
