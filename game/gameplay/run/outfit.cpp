#include "game/gameplay/run/outfit.h"
#include "engine/base/log.h"
#include "game/core/game_config.h"
#include "game/core/player_storage.h"
#include "game/cosmetics/wardrobe.h"
#include "game/gameplay/effects/intro_data.h"
#include "game/gameplay/effects/text_score_bonus_effect.h"
#include "game/gameplay/effects/touch_effect.h"
#include "game/gameplay/run/box_base.h"
#include "game/gameplay/run/health_bar.h"
#include "game/gameplay/run/note_theme_data.h"
#include "game/gameplay/run/tap_area_controller.h"

namespace turnsong {

namespace {

// Loads run by themselves: if one breaks, the song goes on.
template<class Part> Routine LoadWorn(Ref<Component> host, std::string prefix, std::shared_ptr<Template>& into) {
    const Routine load = host->StartRoutine(Wardrobe::Instance().LoadInUse(prefix, host));
    co_yield load;
    const auto* loaded = load.As<AssetLoadResult>();
    if (!loaded) co_return; // nothing was chosen, or the log tells why it can't be had
    if (loaded->As<Part>()) into = std::dynamic_pointer_cast<Template>(loaded->LoadedObject);
    else LogError("{} has no {}", loaded->LoadedObject->name, NameOfClass(typeid(Part)));
}

bool IsWhole(const NoteThemeData& skin) {
    const auto isNote = [](const std::shared_ptr<Template>& note) { return note && note->object->Get<BoxBase>(); };
    return isNote(skin.shortNote) && isNote(skin.longNote) && skin.tapArea &&
           skin.tapArea->object->Get<TapAreaController>();
}

Routine LoadSinger(Ref<Component> host, std::string prefix, Ref<Character>& into) {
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

}

Routine Outfit::Load(Ref<Component> host, bool hasSingers, Outfit& into) {
    if (hasSingers) {
        co_yield LoadSinger(host, "", into.singers[std::size_t(CharacterType::Boyfriend)]);
        co_yield LoadSinger(host, "GF-", into.singers[std::size_t(CharacterType::Girlfriend)]);
        co_yield LoadSinger(host, "OP-", into.singers[std::size_t(CharacterType::Opponent)]);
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
