#include "game/cosmetics/screens/item_preview.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/store/resources.h"
#include "game/assets/asset_source.h"
#include "game/core/objects/scene_object_extensions.h"
#include "game/cosmetics/screens/item_moves.h"
#include "game/gameplay/run/note_theme_data.h"
#include "game/gameplay/stage/character.h"
#include "game/ui/loading/small_loading_ui.h"

namespace turnsong {

REGISTER(ItemPreview)

constexpr float usualHeight = 510;                // canvas units of the stage, on a short phone
constexpr float smallest = 0.7f, largest = 1.12f; // that singers become on others

// Seen while something is on its way to the device, whichever way that ends.
struct BusySign {
    BusySign() { SmallLoadingUI::ShowLoading(false); }
    ~BusySign() { SmallLoadingUI::HideLoading(); }
};

void ItemPreview::Clear() {
    showing.Stop();
    for (const auto& place : {foot, lanes, middle, screen}) CommonExtensions::DestroyAllChildren(*place);
    podium->SetActive(false);
    icon->object->SetActive(false);
}

void ItemPreview::Show(const ResourcePtr& shown, bool isOnlyIcon) {
    Clear();
    thing = shown;
    if (isOnlyIcon) ShowIcon();
    else showing = StartRoutine(ShowRoutine(thing));
}

void ItemPreview::ShowIcon() {
    icon->picture = thing->iconSprite;
    icon->object->SetActive(icon->picture != nullptr);
}

// He sings the lane that lies there.
void ItemPreview::OnRelease(const Touch& touch, bool isInside) {
    if (!isInside || !thing || icon->object->IsActive()) return;
    const Box area = RectangleOf(*object);
    const float share = (ToLocal(touch.place).x - area.min.x) / area.Size().x;
    if (auto* singer = foot->GetBelow<Character>()) singer->Sing(std::clamp(int(share * 4), 0, 3));
    else Show(thing);
}

// Singers are as large as the device lets them be.
void ItemPreview::FitFloor() {
    const float size = std::clamp(RectangleOf(*object).Size().y / usualHeight, smallest, largest);
    podium->parent->scale = {size, size, 1};
}

Object* ItemPreview::PlaceFor(const Object& original) const {
    if (original.Get<Character>()) return foot.Get();
    if (original.Get<NoteThemeData>()) return lanes.Get();
    return original.Get<RectArea>() ? screen.Get() : middle.Get();
}

Routine ItemPreview::ShowRoutine(ResourcePtr thing) {
    The<Resources>().ForgetUnused();
    Object* shown = nullptr;
    std::optional<BusySign> busy;
    for (Routine load = thing->LoadModel(this); !shown && load.Step();) {
        const auto* found = load.As<AssetLoadResult>();
        if (const auto original = found ? std::dynamic_pointer_cast<Template>(found->LoadedObject) : nullptr) {
            shown = Instantiate(*original->object, PlaceFor(*original->object));
            shown->name = thing->id;
            shown->position = {};
        } else if (!load.As<AssetLoadFailed>()) {
            if (!busy) busy.emplace();
            co_yield load.Value();
        }
    }
    if (auto* singer = shown ? shown->Get<Character>() : nullptr) {
        co_yield singer->LoadCharacterResource();
        if (!singer->IsLoaded()) std::exchange(shown, nullptr)->Destroy();
    }
    busy.reset();
    if (!shown) {
        ShowIcon();
        co_return;
    }
    podium->SetActive(shown->parent == foot.Get());
    FitFloor();
    onShown.Invoke(*shown);
    co_yield Move(shown);
}

}
