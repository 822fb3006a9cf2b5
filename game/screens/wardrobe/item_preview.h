#pragma once
#include "engine/ui/controls.h"
#include "game/cosmetics/character_resource.h"

namespace turnsong {

// Shows a thing to wear as it will be in a song, and moving: singers dance, bars fill, notes come down and are hit. A
// singer who is touched sings, everything else begins anew.
class ItemPreview : public TouchArea {
public:
    // ---- set in the scene
    Ref<Object> podium; // seen while a singer stands on it
    Ref<Object> ground; // seen below a stage
    Ref<Object> dimmed; // a stage behind what is met in a song
    Ref<Object> foot;   // where he stands. In this place and the next two a unit is about as large as in a song
    Ref<Object> lanes;  // for notes and their splashes
    Ref<Object> middle; // for all else
    Ref<Object> screen; // for what lies on a screen
    Ref<Image> icon;    // in place of what can't be shown

    void Show(const ResourcePtr&, bool isOnlyIcon = false); // in place of what was there, as soon as it is whole
    void Clear();

    Signal<Object&> onShown; // it stands there, and begins to move

    void OnRelease(const Touch&, bool isInside) override;

protected:
    void Wake() override;

private:
    Routine ShowRoutine(ResourcePtr);
    Routine Load(ResourcePtr);
    void TakeAway();
    void ShowIcon();
    void FitFloor();
    Object* PlaceFor(const Object& original) const;

    ResourcePtr thing;
    Ref<Object> shown, coming; // the next one
    Routine showing;

    FIELDS(ItemPreview, TouchArea, podium, ground, dimmed, foot, lanes, middle, screen, icon)
    OPERATIONS(Clear)
};

}
