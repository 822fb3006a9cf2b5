#include "game/screens/wardrobe/item_preview.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/draw/renderer.h"
#include "engine/store/resources.h"
#include "game/assets/asset_source.h"
#include "game/core/debug_log.h"
#include "game/gameplay/effects/intro_data.h"
#include "game/gameplay/effects/touch_effect.h"
#include "game/gameplay/run/note_theme_data.h"
#include "game/gameplay/stage/map_data.h"
#include "game/screens/wardrobe/preview_animations.h"
#include "game/ui/loading/small_loading_ui.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/show_animation.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

REGISTER(ItemPreview)

constexpr float usualHeight = 560; // canvas units; singers have their normal size in a preview of this height
constexpr float smallest = 0.7f, largest = 1.12f; // limits of the singers' scale, however high the preview is

// Shows the loading sign during the lifetime of this object, so that the sign also disappears if the load is cancelled.
struct BusySign {
    BusySign() { SmallLoadingUI::ShowLoading(false); }
    ~BusySign() { SmallLoadingUI::HideLoading(); }
};

// Draws its children far outside the screen, so that their images are ready before the item is shown.
class OffscreenWarmUp : public Component, public DrawStateChanger {
    void Change(DrawState&, Matrix& world) override { world.origin.x += 1e5f; }

    FIELDS(OffscreenWarmUp, Component)
};
REGISTER(OffscreenWarmUp)

void ItemPreview::Wake() {
    The<Renderer>().onResize.Add(this, [this] {
        FitFloor();
        if (const auto* stage = shown ? shown->Get<MapData>() : nullptr) FillScreen(*stage);
    });
}

void ItemPreview::Clear() {
    showing.Stop();
    if (coming) coming->Destroy();
    TakeAway();
}

void ItemPreview::TakeAway() {
    if (shown) shown->Destroy();
    for (const auto& part : {podium, ground, dimmed, Ref(icon->object)}) part->SetActive(false);
}

void ItemPreview::Show(const ResourcePtr& next, bool isOnlyIcon) {
    showing.Stop();
    if (coming) coming->Destroy();
    thing = next;
    if (!isOnlyIcon) showing = StartRoutine(ShowRoutine(thing));
    else TakeAway(), ShowIcon();
}

void ItemPreview::ShowIcon() {
    icon->picture = thing->Icon();
    icon->object->SetActive(icon->picture != nullptr);
}

// A singer sings one of the four lanes, depending on where the tap is. For any other item, restarts the preview.
void ItemPreview::OnRelease(const Touch& touch, bool isInside) {
    if (!isInside || !shown) return;
    const Box area = RectangleOf(*object);
    const float share = (ToLocal(touch.place).x - area.min.x) / area.Size().x;
    if (auto* singer = shown->Get<Character>()) singer->Sing(std::clamp(int(share * 4), 0, 3));
    else Show(thing);
}

// Scales singers to the height of the preview.
void ItemPreview::FitFloor() {
    const float size = std::clamp(RectangleOf(*object).Size().y / usualHeight, smallest, largest);
    podium->parent->scale = {size, size, 1};
}

Object* ItemPreview::PlaceFor(const Object& original) const {
    if (original.Get<Character>()) return foot.Get();
    if (original.Get<NoteThemeData>() || original.Get<TouchEffect>()) return lanes.Get();
    return original.Get<RectArea>() ? screen.Get() : middle.Get();
}

Routine ItemPreview::ShowRoutine(ResourcePtr thing) {
    The<Resources>().ForgetUnused();
    co_yield Load(thing);
    if (coming) {
        co_yield FrameEnd(); // the item is drawn for the first time after this
        do co_yield FrameEnd();
        while (!The<Renderer>().IsComplete());
    }
    TakeAway();
    if (!coming) {
        ShowIcon();
        if (!thing->IsDownloaded()) ToastManager::Instance().showToast(Translate("Download failed"));
        co_return;
    }
    shown = std::exchange(coming, nullptr);
    shown->name = thing->id;
    shown->Get<OffscreenWarmUp>()->Destroy();
    podium->SetActive(shown->parent == foot.Get());
    ground->SetActive(shown->Get<MapData>());
    dimmed->SetActive((shown->parent == screen.Get() || shown->parent == middle.Get()) && !ground->IsActive());
    FitFloor();
    onShown.Invoke(*shown);
    const Routine moves = AnimatePreview(shown.Get());
    if (shown->Get<IntroData>()) { // a countdown begins with a sound: show its icon until it becomes visible
        ShowIcon();
        co_yield Until{[this] { return shown->GetBelow<Drawable>() != nullptr; }};
        icon->object->SetActive(false);
    }
    co_yield moves;
}

Routine ItemPreview::Load(ResourcePtr thing) {
    std::optional<BusySign> busy;
    for (Routine load = thing->LoadModel(this); !coming && load.Step();) {
        const auto* found = load.As<AssetLoadResult>();
        if (const auto original = found ? std::dynamic_pointer_cast<Template>(found->LoadedObject) : nullptr) {
            DebugLog::Log("LOAD CHARACTER SUCCESS: Template");
            auto copy = Clone(*original->object);
            if (auto* animation = copy->Get<ShowAnimation>()) animation->DestroyNow();
            copy->SetActive(true);
            coming = PlaceFor(*original->object)->Add(std::move(copy));
            coming->position = {};
            coming->Add<OffscreenWarmUp>();
        } else if (load.As<AssetLoadFailed>()) {
            DebugLog::Log("LOAD CHARACTER FAILED: AssetLoadFailed");
        } else {
            if (!busy) busy.emplace();
            co_yield load.Value();
        }
    }
    auto* singer = coming ? coming->Get<Character>() : nullptr;
    if (!singer) co_return;
    co_yield singer->LoadCharacterResource();
    if (!singer->IsLoaded()) coming->Destroy();
}

}
