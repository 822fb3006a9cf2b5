#include "game/gameplay/run/outfit.h"
#include "engine/base/log.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/resource_families.h"
#include "game/cosmetics/item_in_use.h"
#include "game/gameplay/effects/intro_data.h"
#include "game/gameplay/effects/text_score_bonus_effect.h"
#include "game/gameplay/effects/touch_effect.h"
#include "game/gameplay/run/health_bar.h"
#include "game/gameplay/run/note_theme_data.h"
#include "game/gameplay/stage/chosen_singer.h"

namespace turnsong {

// Seconds to wait for a slow server. Most items that arrive later are used from the next song on.
constexpr double patience = 4;

namespace {

Routine LoadNoteSkin(Ref<Component> host, std::shared_ptr<Template>& into) {
    std::shared_ptr<Template> skin;
    co_yield LoadItemInUse<NoteThemeData>(host, ItemKind::NOTES, skin);
    if (skin && !skin->object->Need<NoteThemeData>().IsWhole()) LogError("{} lacks receptors or notes", skin->name);
    else into = skin;
}

}

Routine Outfit::Load(Ref<Component> host, bool hasSingers, Outfit& into) {
    std::vector<Routine> loads;
    const auto load = [&](Routine one) { loads.push_back(host->StartRoutine(std::move(one))); };
    if (hasSingers) {
        load(LoadChosenSinger(host, "", into.singers[std::size_t(CharacterType::Boyfriend)]));
        load(LoadChosenSinger(host, ItemKind::COMPANION, into.singers[std::size_t(CharacterType::Girlfriend)]));
        load(LoadChosenSinger(host, ItemKind::OPPONENT, into.singers[std::size_t(CharacterType::Opponent)]));
    }
    load(LoadNoteSkin(host, into.noteSkin));
    if (GameConfig::CUSTOM_TOUCH_EFFECT_ENABLE > 0)
        load(LoadItemInUse<TouchEffect>(host, ItemKind::TOUCH_EFFECT, into.touchEffect));
    if (GameConfig::CUSTOM_HEALTH_BAR_ENABLE > 0)
        load(LoadItemInUse<HealthBar>(host, ItemKind::HEALTH_BAR, into.healthBar));
    if (GameConfig::CUSTOM_COMBO_TEXT_ENABLE > 0)
        load(LoadItemInUse<TextScoreBonusEffect>(host, ItemKind::COMBO_TEXT, into.comboText));
    if (GameConfig::COUNT_DOWN_START_GAME_ENABLE > 0)
        load(LoadItemInUse<IntroData>(host, ItemKind::COUNT_DOWN, into.countDown));

    const double end = The<Clock>().game + patience;
    while (std::ranges::any_of(loads, &Routine::IsRunning) && The<Clock>().game < end) co_yield NextFrame();
    // An opponent that couldn't be loaded in time is kept for the next song.
    const bool isKept =
        !into.singers[std::size_t(CharacterType::Opponent)] && Wardrobe::Instance().InUse(ItemKind::OPPONENT);
    if (hasSingers && !isKept) TheLevel().TakeOneTimeChoice(ItemKind::OPPONENT);
}

}
