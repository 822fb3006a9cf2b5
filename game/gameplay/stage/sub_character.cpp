#include "game/gameplay/stage/sub_character.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/store/resources.h"
#include "game/gameplay/music/music_controller.h"

namespace turnsong {

SubCharacter& SubCharacter::Of(Character& singer) {
    if (!singer.subCharacter) singer.subCharacter = Make(singer);
    auto& ghost = static_cast<SubCharacter&>(*singer.subCharacter);
    ghost.CopyProperty(singer);
    return ghost;
}

SubCharacter* SubCharacter::Make(Character& singer) {
    Object* copy = Instantiate(*singer.object, singer.object->parent);
    copy->name = singer.object->name + "_Sub";
    Character* original = copy->Get<Character>();
    auto ghost = copy->Add<SubCharacter>();
    CopyFields(*original, *ghost);
    original->DestroyNow();

    ghost->color = std::make_shared<VeskColor>();
    if (const auto faint = The<Resources>().Find<VeskColor>("maps/ColorSubCharacter")) ghost->color->a = faint->a;
    int highest = singer.GetSortingOrder();
    for (const auto& sprite : ghost->spriteRenderers) highest = std::max(highest, sprite->sortingOrder);
    ghost->SetSortingOrder(2 * singer.GetSortingOrder() - highest - 1);
    if (MusicController::ins) MusicController::ins->Add(copy);
    return ghost;
}

void SubCharacter::CopyProperty(const Character& singer) {
    object->position = singer.object->position;
    object->scale = singer.object->scale;
    color->r = singer.color->r;
    color->g = singer.color->g;
    color->b = singer.color->b;
}

void SubCharacter::LateStep() { SetAlpha(IsIdle() ? 0 : color->a); }

REGISTER(SubCharacter)

}
