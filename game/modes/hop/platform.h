#pragma once
#include "engine/draw/drawable.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/scene/template.h"
#include "game/modes/hop/plinkaro_level_data.h"
#include <deque>

namespace turnsong {

// A pool of copies of one object. The copy that was returned first is reused first.
class Pool : public Component {
public:
    // set in the scene
    int startAmount = 1;
    std::shared_ptr<Template> itemTemplate;

    Object* GetItem(); // activates the object
    void ReturnItem(Object&);
    void ReturnItem(Object&, bool isActive);
    void Grow(int count);
    int CountFree() const { return int(freeItems.size()); }

protected:
    void Wake() override {
        if (itemTemplate) Grow(startAmount);
    }

private:
    std::deque<Ref<Object>> freeItems;

    FIELDS(Pool, Component, startAmount, itemTemplate)
};

// A platform on which the flame lands, with the note that is sung at that moment. The strip that lies below it, across
// all lanes, is a Platform, too: it flashes when the flame misses.
class Platform : public Component {
public:
    // set in the template
    Ref<Animator> anim;
    std::vector<std::shared_ptr<Picture>> noteSprites; // one for each of the chart's four lanes
    Ref<Sprite> sprite;                                // shows the note
    Ref<Sprite> meshRenderer;                          // the part of a strip that flashes

    float timePlay = 0;           // song time in seconds at which the flame arrives
    int currentLane = 2;          // 0 to 4
    int noteID = 0;               // from the chart; decides on which side of the previous platform this one is
    TileNode* noteData = nullptr; // null if no note belongs to the platform

    void SetSprite(int noteId, std::shared_ptr<Picture>);
    void SetSprite(int noteId); // shows a picture from noteSprites
    void SetSpriteColor(Color); // keeps the sprite's alpha
    void Hit(bool isPerfect);
    void PlayFailEff();
    void Reset();

private:
    Tween flash;

    FIELDS(Platform, Component, anim, noteSprites, sprite, meshRenderer)
};

// A ring that grows and fades where the flame has landed.
class RoundRingEffect : public Component {
public:
    float time = 3; // seconds
    Ref<Pool> pool; // the ring returns to it at the end

    void Init(Pool& pool, Color color);

protected:
    void Enable() override;
    void Step() override;

private:
    void ReturnToPool();

    float elapsed = 0;

    FIELDS(RoundRingEffect, Component, time)
};

}
