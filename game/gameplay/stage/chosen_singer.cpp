#include "game/gameplay/stage/chosen_singer.h"
#include "engine/base/register.h"
#include "game/cosmetics/worn.h"

namespace turnsong {

constexpr float repeatTime = 4.8f; // seconds, in which the animations of all singers come to an end

Routine LoadChosenSinger(Ref<Component> host, std::string prefix, Ref<Character>& into) {
    std::shared_ptr<Template> original;
    co_yield LoadWorn<Character>(host, prefix, original);
    if (!original) co_return;
    auto copy = Clone(*original->object);
    copy->SetActive(false);
    const Ref<Character> singer = host->object->Add(std::move(copy))->Get<Character>();
    singer->characterResource = Wardrobe::Instance().InUse(prefix);
    if (!singer->IsLoaded()) co_yield host->StartRoutine(singer->LoadCharacterResource());
    if (singer->IsLoaded()) into = singer;
    else singer->object->Destroy();
}

void ChosenSinger::Enable() {
    usual->isVisible = !Wardrobe::HasChosen("");
    if (!usual->isVisible) StartRoutine(Show());
}

Routine ChosenSinger::Show() {
    if (!singer) co_yield LoadChosenSinger(this, "", singer);
    usual->isVisible = !singer;
    if (!singer) co_return;
    singer->object->SetActive(true);
    singer->object->scale = Vec3(1, 1, 1) * singer->characterSelectionScale;
    singer->SetPosition(object->WorldPosition());
    for (;;) {
        singer->PlayAnimationByName(animation);
        co_yield WaitSeconds(repeatTime);
    }
}

REGISTER(ChosenSinger)

}
