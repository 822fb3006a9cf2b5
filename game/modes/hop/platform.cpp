#include "game/modes/hop/platform.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/scene/game.h"
#include "game/core/player_switches.h"

namespace turnsong {

// Place of the note's picture on the platform, in units. iconForward is only for pictures with the pivot at the bottom
constexpr float iconHeight = 0.23f, iconForward = -1.6f;
constexpr float flashTime = 0.1f; // seconds to fade in, and the same to fade out
constexpr int flashes = 3;
constexpr float ringSize = 7; // final scale of the ring

// ---- the pool

Object* Pool::GetItem() {
    if (freeItems.empty()) Grow(1);
    Object* item = freeItems.front().Get();
    freeItems.pop_front();
    item->SetActive(true);
    return item;
}

void Pool::ReturnItem(Object& item) { ReturnItem(item, item.IsActive()); }

void Pool::ReturnItem(Object& item, bool isActive) {
    if (std::ranges::find(freeItems, Ref<Object>(&item)) != freeItems.end()) return; // already returned
    item.name = itemTemplate->object->name;
    item.SetActive(isActive);
    if (auto* animator = item.GetBelow<Animator>(true)) animator->ResetTrigger("Perfect");
    freeItems.push_back(&item);
}

void Pool::Grow(int count) {
    if (!itemTemplate) throw Missing("its template is missing");
    while (count-- > 0) {
        auto copy = Clone(*itemTemplate->object);
        copy->SetActive(false);
        freeItems.push_back(object->Add(std::move(copy)));
    }
}

REGISTER(Pool)

// ---- platforms

void Platform::SetSprite(int noteId, std::shared_ptr<Picture> picture) {
    noteID = noteId;
    if (!sprite) return;
    sprite->object->SetActive(true);
    sprite->picture = std::move(picture);
    sprite->object->position = {0, iconHeight, sprite->pivot.y == 0 ? iconForward : 0};
}

void Platform::SetSprite(int noteId) {
    const int lane = noteId % 4;
    SetSprite(lane, std::size_t(lane) < noteSprites.size() ? noteSprites[lane] : nullptr);
}

void Platform::SetSpriteColor(Color color) {
    if (sprite) sprite->color = color.WithAlpha(sprite->color.a);
}

void Platform::Hit(bool isPerfect) {
    if (!anim) return;
    anim->SetTrigger("Hit");
    if (isPerfect) anim->SetTrigger("Perfect");
}

// Flashes only once if the player has switched flashing lights off.
void Platform::PlayFailEff() {
    if (!meshRenderer) return;
    flash.Kill();
    Sequence blink;
    blink.Append(FadeTo(*meshRenderer, 1, flashTime)).Append(FadeTo(*meshRenderer, 0, flashTime));
    flash = blink.SetLoops(PlayerSwitches::isFlashLightEnable() ? flashes : 1);
}

void Platform::Reset() {
    if (!meshRenderer) return;
    flash.Kill();
    meshRenderer->color.a = 0;
}

REGISTER(Platform)

// ---- the ring

void RoundRingEffect::Enable() {
    elapsed = 0;
    object->scale = {};
    Sprite& ring = object->Need<Sprite>();
    ring.color.a = 1;
    The<Tweens>().Kill(object);
    ScaleTo(*object, {ringSize, ringSize, ringSize}, time);
    FadeTo(ring, 0, time);
}

void RoundRingEffect::Init(Pool& itsPool, Color color) {
    pool = &itsPool;
    Sprite& ring = object->Need<Sprite>();
    ring.color = color.WithAlpha(ring.color.a);
}

void RoundRingEffect::Step() {
    elapsed += float(object->game->clock.delta);
    if (elapsed > time) ReturnToPool();
}

void RoundRingEffect::ReturnToPool() {
    if (pool) pool->ReturnItem(*object, false);
}

REGISTER(RoundRingEffect)

}
