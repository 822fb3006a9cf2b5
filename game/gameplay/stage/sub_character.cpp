#include "game/gameplay/stage/sub_character.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/store/resources.h"
#include "game/gameplay/music/music_controller.h"
#include "game/gameplay/stage/music_effects.h"

namespace turnsong {

Character& SubCharacter::Of(Character& singer) {
    if (!singer.subCharacter) singer.subCharacter = Make(singer);
    Character& ghost = *singer.subCharacter;
    ghost.object->position = singer.object->position;
    ghost.object->scale = singer.object->scale;
    ghost.color->r = singer.color->r;
    ghost.color->g = singer.color->g;
    ghost.color->b = singer.color->b;
    return ghost;
}

Character* SubCharacter::Make(const Character& singer) {
    Object* copy = Instantiate(*singer.object, singer.object->parent);
    copy->name = singer.object->name + "_Sub";
    EchoFX::RemoveFrom(*copy);
    Character* ghost = copy->Get<Character>();
    ghost->color = std::make_shared<VeskColor>();
    if (const auto faint = The<Resources>().Find<VeskColor>("maps/ColorSubCharacter")) ghost->color->a = faint->a;
    int highest = singer.GetSortingOrder();
    for (const auto& sprite : ghost->spriteRenderers) highest = std::max(highest, sprite->sortingOrder);
    ghost->SetSortingOrder(2 * singer.GetSortingOrder() - highest - 1);
    copy->Add<SubCharacter>()->ghost = ghost;
    if (MusicController::ins) MusicController::ins->Add(copy);
    return ghost;
}

void SubCharacter::LateStep() { ghost->SetAlpha(ghost->IsIdle() ? 0 : ghost->color->a); }

REGISTER(SubCharacter)

}
