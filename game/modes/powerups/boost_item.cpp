#include "game/modes/powerups/boost_item.h"
#include "engine/base/register.h"
#include "engine/device/analytics.h"
#include "engine/scene/game.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/mode_table.h"
#include "game/core/objects/parts.h"
#include "game/cosmetics/wardrobe.h"
#include "game/flow/scene_controller.h"
#include "game/flow/watch_ad.h"

namespace turnsong {

REGISTER(BoostItem)
REGISTER(BoostItemUI)
REGISTER(BoostSigns)

void BoostItem::Enable() {
    if (!BoostState::IsUsable(boostType)) return object->SetActive(false);
    const auto showRate = [this](float rate) { txtInfo->text = "x" + ShowNumber(rate); };
    if (boostType == BoostState::Health) showRate(GameConfig::BOOST_HEALTH_RATE);
    if (boostType == BoostState::SpeedDown) showRate(GameConfig::BOOST_SPEED_DOWN_RATE);
    if (boostType == BoostState::SpeedUp) showRate(GameConfig::BOOST_SPEED_UP_RATE);
    Switch(gInUse, BoostState::Flag(boostType));
}

void BoostItem::OnBtnClick() {
    if (isAdRunning || BoostState::Flag(boostType)) return;
    isAdRunning = true;
    WatchAdFor({this, [this] { OnActive(); }}, {this, [this] { isAdRunning = false; }});
}

void BoostItem::OnActive() {
    isAdRunning = false;
    BoostState::Flag(boostType) = true;
    Switch(gInUse, true);
    const SongPtr song = TheLevel().GetCurrentSong();
    The<Analytics>().Note("BoostItem:" + NameOf(boostType) + ":" + (song ? song->id : ""));
    onActive.Invoke();
}

void BoostSigns::Step() {
    for (std::size_t i = 0; i < signs.size(); ++i) Switch(signs[i], BoostState::IsInEffect(BoostState::BoostType(i)));
}

void BoostItemUI::Start() { object->SetActive(!ModeOf(TheLevel().gameMode).isCharacterTest); }

// The panel covers the whole scene, so its parent is the SceneController's object.
void BoostItemUI::OnClickBoosts() {
    if (!panel) panel = Instantiate(*boosts->object, object->NeedAbove<SceneController>().object);
    panel->SetActive(true);
}

void BoostItemUI::OpenWardrobe(const std::string& prefix) {
    if (auto* page = The<Game>().Find<WardrobePage>(true)) page->OpenList(prefix);
}

}
