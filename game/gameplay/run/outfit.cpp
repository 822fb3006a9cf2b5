#include "game/gameplay/run/outfit.h"
#include "engine/base/log.h"
#include "game/core/game_config.h"
#include "game/core/player_storage.h"
#include "game/cosmetics/worn.h"
#include "game/gameplay/effects/intro_data.h"
#include "game/gameplay/effects/text_score_bonus_effect.h"
#include "game/gameplay/effects/touch_effect.h"
#include "game/gameplay/run/box_base.h"
#include "game/gameplay/run/health_bar.h"
#include "game/gameplay/run/note_theme_data.h"
#include "game/gameplay/run/tap_area_controller.h"
#include "game/gameplay/stage/chosen_singer.h"

namespace turnsong {

namespace {

bool IsWhole(const NoteThemeData& skin) {
    const auto isNote = [](const std::shared_ptr<Template>& note) { return note && note->object->Get<BoxBase>(); };
    return isNote(skin.shortNote) && isNote(skin.longNote) && skin.tapArea &&
           skin.tapArea->object->Get<TapAreaController>();
}

}

Routine Outfit::Load(Ref<Component> host, bool hasSingers, Outfit& into) {
    if (hasSingers) {
        co_yield LoadChosenSinger(host, "", into.singers[std::size_t(CharacterType::Boyfriend)]);
        co_yield LoadChosenSinger(host, "GF-", into.singers[std::size_t(CharacterType::Girlfriend)]);
        co_yield LoadChosenSinger(host, "OP-", into.singers[std::size_t(CharacterType::Opponent)]);
        PlayerStorage::InUse.Delete("OP-");
    }
    co_yield LoadWorn<NoteThemeData>(host, "NOTE-", into.noteSkin);
    if (into.noteSkin && !IsWhole(*into.noteSkin->object->Get<NoteThemeData>())) {
        LogError("{} lacks receptors or notes", into.noteSkin->name);
        into.noteSkin = nullptr;
    }
    if (GameConfig::CUSTOM_TOUCH_EFFECT_ENABLE > 0)
        co_yield LoadWorn<TouchEffect>(host, "toucheffect-", into.touchEffect);
    if (GameConfig::CUSTOM_HEALTH_BAR_ENABLE > 0) co_yield LoadWorn<HealthBar>(host, "healthbar-", into.healthBar);
    if (GameConfig::CUSTOM_COMBO_TEXT_ENABLE > 0)
        co_yield LoadWorn<TextScoreBonusEffect>(host, "combotext-", into.comboText);
    if (GameConfig::COUNT_DOWN_START_GAME_ENABLE > 0) co_yield LoadWorn<IntroData>(host, "countdown-", into.countDown);
}

}
