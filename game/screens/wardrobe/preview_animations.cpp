#include "game/screens/wardrobe/preview_animations.h"
#include "engine/base/service.h"
#include "engine/store/resources.h"
#include "game/core/resource_families.h"
#include "game/cosmetics/item_in_use.h"
#include "game/gameplay/effects/intro_data.h"
#include "game/gameplay/effects/text_score_bonus_effect.h"
#include "game/gameplay/effects/touch_effect.h"
#include "game/gameplay/run/health_bar.h"
#include "game/gameplay/stage/map_data.h"
#include "game/screens/wardrobe/note_skin_demo.h"
#include "game/screens/wardrobe/song_sample.h"

namespace turnsong {

constexpr int danceBpm = 100;
constexpr float wordTime = 0.8f, healthTime = 1; // seconds between two words, and between two changes of the health
constexpr float nearer = 1.6f, barNearer = 1.2f; // scale of small things, which are shown larger than in a song
constexpr float lower = 1.15f; // how far a stage is moved down, in units, so that its sky begins below the title
constexpr Vec2 smallestStage{8, 6.2f}; // units from the centre to the right and upper edges of the smallest stage
constexpr float lowerLanes = 1.1f; // how far lanes are moved down if there are no colour sliders below them, in units

static BPMTick& GiveBeat(Object& object) {
    auto* beat = object.Add<BPMTick>();
    beat->bpm = danceBpm;
    return *beat;
}

// Places the singer by its feet, wherever these are in its images.
static void Dance(Character& singer) {
    Object& object = *singer.object;
    object.scale = Vec3(1, 1, 1) * singer.characterSelectionScale;
    singer.SetPosition(object.parent->WorldPosition());
    auto* song = object.Get<BPMTick>(); // exists if the singer performs a song
    (song ? *song : GiveBeat(object)).Add(&object);
}

void FillScreen(const MapData& stage) {
    Object& object = *stage.object;
    const Canvas& canvas = object.NeedAbove<Canvas>();
    const Vec3 corner = object.parent->ToLocal(canvas.object->ToWorld(canvas.Local().max));
    object.scale = Vec3(1, 1, 1) * std::max(corner.x / smallestStage.x, (corner.y + lower) / smallestStage.y);
    object.position.y = -lower;
}

static void ShowPlace(MapData& stage) {
    FillScreen(stage);
    GiveBeat(*stage.object).AddRange(stage.listTick);
}

// Changes the health as in a song that is nearly lost, and then won.
static Routine FillAndEmpty(Ref<HealthBar> bar) {
    bar->Init();
    bar->object->scale = bar->object->scale * barNearer;
    const ResourcePtr singer = Wardrobe::Instance().InUse("");
    if (singer && bar->myIcon) bar->myIcon->picture = singer->Icon();
    for (;;)
        for (const float share : {0.5f, 0.65f, 0.4f, 0.15f, 0.35f, 0.6f, 0.85f, 1.0f, 0.7f}) {
            bar->SetPlayerHealth(bar->MAX_HEALTH * share);
            co_yield WaitSeconds(healthTime);
        }
}

// Shows the touch effect where notes are hit, in the note skin that the player uses.
static Routine Splash(Ref<TouchEffect> effect) {
    auto skin = The<Resources>().Find<Template>("notes/default-note");
    co_yield LoadItemInUse<NoteThemeData>(effect, ItemKind::NOTES, skin);
    if (!skin) co_return; // an error was logged
    effect->object->position.y = -lowerLanes;
    const auto splash = std::make_shared<Template>();
    splash->object = Clone(*effect->object);
    Object& notes = *Instantiate(*skin->object, effect->object);
    notes.name = Wardrobe::IdInUse(ItemKind::NOTES);
    notes.Add<NoteSkinDemo>()->splash = splash;
}

static void LetFall(Object& skin) {
    if (skin.name == DefaultId(ItemKind::NOTES)) skin.position.y = -lowerLanes;
    skin.Add<NoteSkinDemo>();
}

static Routine Praise(Ref<TextScoreBonusEffect> words) {
    words->object->scale = words->object->scale * nearer;
    constexpr BonusState hits[] = {BonusState::PERFECT, BonusState::PERFECT, BonusState::GOOD, BonusState::COOL,
                                   BonusState::BAD};
    for (int combo = 1;; ++combo) {
        words->PlayEffectByState(hits[std::size_t(combo - 1) % std::size(hits)], std::to_string(combo), "", 0);
        co_yield WaitSeconds(wordTime);
    }
}

Routine AnimatePreview(Object* shown) {
    if (auto* sample = shown->Get<SongSample>()) sample->SetEnabled(true);
    if (auto* singer = shown->Get<Character>()) Dance(*singer);
    if (auto* stage = shown->Get<MapData>()) ShowPlace(*stage);
    if (shown->Get<NoteThemeData>()) LetFall(*shown);
    if (auto* countDown = shown->Get<IntroData>()) countDown->Preview();
    if (auto* bar = shown->Get<HealthBar>()) return FillAndEmpty(bar);
    if (auto* effect = shown->Get<TouchEffect>()) return Splash(effect);
    if (auto* words = shown->Get<TextScoreBonusEffect>()) return Praise(words);
    return {};
}

}
