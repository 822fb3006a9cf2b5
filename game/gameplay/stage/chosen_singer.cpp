#include "game/gameplay/stage/chosen_singer.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "game/core/debug_log.h"
#include "game/cosmetics/item_in_use.h"
#include "game/gameplay/stage/character_gif.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

constexpr int menuBpm = 88;
constexpr float patience = 1;      // seconds after which the default singer is shown until the chosen one is loaded
constexpr float repeatTime = 4.8f; // seconds between two starts of `animation`; enough for the game's own singers

Routine LoadChosenSinger(Ref<Component> host, std::string prefix, Ref<Character>& into) {
    std::shared_ptr<Template> original;
    co_yield LoadItemInUse<Character>(host, prefix, original);
    if (!original) co_return;
    auto copy = Clone(*original->object);
    copy->SetActive(false);
    const Ref<Character> singer = host->object->Add(std::move(copy))->Get<Character>();
    singer->characterResource = Wardrobe::Instance().InUse(prefix);
    if (prefix.empty() && singer->object->Get<CharacterGif>()) DebugLog::Log("Load Boyfriend Gif");
    if (!singer->IsLoaded()) co_yield host->StartRoutine(singer->LoadCharacterResource());
    if (singer->IsLoaded()) {
        into = singer;
    } else {
        LogError("{} has no pictures", singer->characterResource->id);
        singer->object->Destroy();
    }
}

void ChosenSinger::Wake() {
    Wardrobe::Instance().onPutOn.Add(this, [this] {
        if (IsOn()) Enable();
    });
}

static void PutOnLayer(Object& tree, int layer) {
    tree.layer = layer;
    for (const auto& child : tree.children) PutOnLayer(*child, layer);
}

void ChosenSinger::ShowInstead(const Character& other) {
    showing.Stop();
    if (singer) singer->object->Destroy();
    auto copy = Clone(*other.object);
    copy->SetActive(false);
    PutOnLayer(*copy, object->layer);
    singer = object->Add(std::move(copy))->Get<Character>();
    isGiven = true;
    if (IsOn()) showing = StartRoutine(Show());
}

// Replaces the singer if the player has chosen another one since the last time.
void ChosenSinger::Enable() {
    showing.Stop();
    if (isGiven) {
        showing = StartRoutine(Show());
        return;
    }
    if (singer && singer->characterResource->id != Wardrobe::IdInUse(prefix)) singer->object->Destroy();
    usual->isVisible = !Wardrobe::HasChosen(prefix);
    if (usual->isVisible) return;
    showing = StartRoutine(Show());
    Delayed(this, patience, [this] { usual->isVisible |= !singer; }).SetRealTime();
}

Routine ChosenSinger::Show() {
    if (!singer) co_yield LoadChosenSinger(this, prefix, singer);
    usual->isVisible = !singer;
    if (!singer) co_return;
    singer->object->SetActive(true);
    singer->object->scale = Vec3(1, 1, 1) * singer->characterSelectionScale;
    singer->SetPosition(object->WorldPosition());
    singer->SetSortingOrder(usual->sortingOrder);
    if (animation.empty()) co_yield Dance();
    singer->ShowPose("miss"); // stays visible if the singer has no poses for the animation
    for (;;) {
        singer->PlayAnimationByName(animation);
        co_yield WaitSeconds(repeatTime);
    }
}

Routine ChosenSinger::Dance() {
    if (singer->animator) singer->animator->isRealTime = true;
    const auto beat = [] { return int(AudioManager2::Instance().GetBgmTime() * menuBpm / 60); };
    for (;;) {
        singer->Idle(menuBpm);
        co_yield Until{[beat, last = beat()] { return beat() != last; }};
    }
}

REGISTER(ChosenSinger)

}
