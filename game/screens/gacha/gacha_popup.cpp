#include "game/screens/gacha/gacha_popup.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"
#include "engine/sound/sound.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/debug_log.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/core/random_util.h"
#include "game/progression/rewards/reward_system.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/toast_manager.h"
#include "game/ui/widgets/ui_object_utils.h"
#include <algorithm>

namespace turnsong {

REGISTER(GachaRewardItemUI)
REGISTER(GachaPopup)

constexpr double stepTime = 0.02; // seconds from cell to cell, or a frame if that is longer
constexpr int minLaps = 5;
constexpr int trail = 5;          // lit cells, each weaker than the one before it
constexpr float pauseTime = 0.2f; // seconds from the end of the spin until the prize is shown

// Shows the reward's title if it has one, as cosmetic items do, and otherwise the amount.
void GachaRewardItemUI::Show(const GachaRewardMaster& prize) {
    UiObjectUtils::ShowPicture(*icon, prize.icon);
    const std::string amount = prize.reward->num >= 1 ? "x" + std::to_string(prize.reward->num) : "";
    numText->text = prize.reward->title.empty() ? amount : Translate(prize.reward->title);
    if (!usualBackground) usualBackground = backgroundImg->picture;
    backgroundImg->picture = prize.customBgIcon ? prize.customBgIcon : *usualBackground;
    backgroundImg->color = prize.customColor;
}

// ---- display

void GachaPopup::Wake() {
    RewardSystem::ins->onItemsChanged.Add(this, [this] { UpdateInfo(); });
}

void GachaPopup::Open(GachaPtr gacha) {
    if (!gachaMaster) gachaMaster = std::move(gacha);
    ShowPrizes();
    UpdateInfo();
    object->SetActive(true);
}

int GachaPopup::Tickets() const { return PlayerDataStore::GetGachaItemCount(gachaMaster->itemRequire->id); }

// Leaves out prizes that would give the player nothing new, unless none of the others can be won.
void GachaPopup::ShowPrizes() {
    prizes = gachaMaster->listRewards;
    std::erase_if(prizes, [](const auto& prize) { return !RewardSystem::ins->CanGive(*prize.reward); });
    if (std::ranges::none_of(prizes, [](const auto& prize) { return prize.weight > 0; }))
        prizes = gachaMaster->listRewards;
    for (std::size_t i = 0; i < listRewardUI.size(); ++i) listRewardUI[i]->Show(prizes[i % prizes.size()]);
}

void GachaPopup::UpdateInfo() {
    if (!gachaMaster) return;
    const bool canDraw = Tickets() >= gachaMaster->numItemPerRound;
    iconItemInfo->picture = iconItemInButton->picture = gachaMaster->itemRequire->icon;
    numItemPerRoundText->text = "x" + std::to_string(gachaMaster->numItemPerRound);
    numPlayerItemText->text = std::to_string(Tickets());
    descriptionText->text = Replace(Translate(gachaMaster->DescriptionByCurrentLanguage()), "T_T", "\n");
    buttonDrawEffect->SetActive(canDraw);
    buttonDrawImg->color.a = canDraw ? 1 : 0.6f;
}

// ---- the spin

void GachaPopup::DrawGacha() {
    if (spin.isOn) return;
    if (Tickets() < gachaMaster->numItemPerRound)
        return ToastManager::Instance().showToast(Translate("Not enough item!!!"));

    // Otherwise the wheel could stop again at the last item of a kind, and give nothing for it.
    GiveWonPrize();
    ShowPrizes();

    // The price and the prize are saved together.
    PlayerDataStore::AddGachaItems(gachaMaster->itemRequire->id, -gachaMaster->numItemPerRound);
    DebugLog::Log("DRAW GACHA :: {}", gachaMaster->id);
    const GachaRewardMaster& prize = GachaDrawer::Draw(prizes);
    RewardSystem::ins->StoreForLater(*prize.reward);
    numPlayerItemText->text = std::to_string(Tickets());

    std::vector<int> cells; // indices of the cells that show the prize
    for (int i = 0; i < int(listRewardUI.size()); ++i)
        if (&prizes[std::size_t(i) % prizes.size()] == &prize) cells.push_back(i);
    spin = {.isOn = true, .at = spin.at, .target = RandomUtil::PickRandom(cells)};
    AudioManager2::Instance().PlaySFX(drawSoundEff);
    handingOver.Stop();
    handingOver = StartRoutine(HandOverAfterSpin(prize.reward));
    AnalyticsEventHub::GameEvents.SendDesignEvent("Gacha:" + gachaMaster->id + ":Draw", 1);
}

void GachaPopup::Step() {
    Switch(panel, !RewardSystem::ins->IsShowing());
    if (!spin.isOn) return;
    spin.wait += The<Clock>().delta;
    if (spin.wait < stepTime) return;
    spin.wait = 0;
    StepSpin();
}

void GachaPopup::StepSpin() {
    if (++spin.at == int(listRewardUI.size())) {
        spin.at = 0;
        ++spin.laps;
    }
    const bool isThere = spin.laps >= minLaps && spin.at == spin.target;
    const int lit = isThere ? int(listRewardUI.size()) : trail; // at the end, only the prize stays lit
    for (int i = 0; i < lit; ++i) CellBehind(i).Light(isThere ? float(i == 0) : float(trail - i) / trail);
    spin.isOn = !isThere;
}

GachaRewardItemUI& GachaPopup::CellBehind(int steps) const {
    const int count = int(listRewardUI.size());
    return *listRewardUI[std::size_t((spin.at - steps + count) % count)];
}

Routine GachaPopup::HandOverAfterSpin(std::shared_ptr<RewardData> prize) {
    co_yield Until{[this] { return !spin.isOn; }};
    co_yield WaitSeconds(pauseTime);
    RewardSystem::ins->GiveStored(*prize);
    if (!spin.isOn) ShowPrizes();
    UpdateInfo();
}

void GachaPopup::Close() {
    if (std::exchange(spin.isOn, false)) // otherwise cells would still be lit when the wheel is opened again
        for (const auto& cell : listRewardUI) cell->Light(0);
    object->SetActive(false);
    GiveWonPrize();
}

void GachaPopup::GiveWonPrize() {
    for (const GachaRewardMaster& prize : gachaMaster->listRewards) RewardSystem::ins->GiveStored(*prize.reward);
}

}
