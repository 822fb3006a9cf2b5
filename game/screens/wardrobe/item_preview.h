#pragma once
#include "engine/ui/controls.h"
#include "game/cosmetics/character_resource.h"

namespace turnsong {

// Previews a cosmetic item as it looks and moves in a song: singers dance, health bars fill, notes fall and are hit. A
// tap makes a singer sing. For everything else it restarts the preview.
class ItemPreview : public TouchArea {
public:
    // ---- set in the template
    Ref<Object> podium; // shown below a singer
    Ref<Object> ground; // shown below a stage
    Ref<Object> dimmed; // a dimmed stage, shown behind items such as health bars
    Ref<Object> foot;   // parent of singers. In `foot`, `lanes` and `middle`, a unit is about as large as in a song
    Ref<Object> lanes;  // parent of notes and touch effects
    Ref<Object> middle; // parent of all other items, except UI items
    Ref<Object> screen; // parent of UI items
    Ref<Image> icon;    // shown if the item itself can't be

    void Show(const ResourcePtr&, bool isOnlyIcon = false); // replaces the last item once this one is loaded
    void Clear();

    Signal<Object&> onShown; // called when the item appears, before it starts to move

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
    Ref<Object> shown, coming; // the current item, and the next one while it loads
    Routine showing;

    FIELDS(ItemPreview, TouchArea, podium, ground, dimmed, foot, lanes, middle, screen, icon)
    OPERATIONS(Clear)
};

}
