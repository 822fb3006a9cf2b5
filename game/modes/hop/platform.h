#pragma once
#include "engine/draw/drawable.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/scene/template.h"
#include "game/modes/hop/plinkaro_level_data.h"
#include <deque>

namespace turnsong {

// Copies of one object that take turns: the one that came back first is lent first.
class Pool : public Component {
public:
    // set in the scene
    int startAmount = 1;
    std::shared_ptr<Template> itemTemplate;

    Object* GetItem(); // switched on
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

// What the flame lands on, with the note that is sung then. The strip below a row is one, too: it flashes when the row was
// missed.
class Platform : public Component {
public:
    // set in the template
    Ref<Animator> anim;
    std::vector<std::shared_ptr<Picture>> noteSprites; // by note
    Ref<Sprite> sprite;                                // of the note
    Ref<Sprite> meshRenderer;                          // of a strip

    float timePlay = 0;           // seconds of the song, when the flame is here
    int currentLane = 2;          // of five
    int noteID = 0;               // which hop leads here
    TileNode* noteData = nullptr; // none: it is only there to stand on

    void SetSprite(int noteId, std::shared_ptr<Picture>);
    void SetSprite(int noteId); // one of its own
    void SetSpriteColor(Color); // keeps its alpha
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
    Ref<Pool> pool; // that it goes back to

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
