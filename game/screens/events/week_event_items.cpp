#include "game/screens/events/week_event_items.h"
#include "engine/base/register.h"
#include "engine/ui/layout.h"
#include "game/catalogue/level_controller.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/screens/events/event_controller.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

REGISTER(WeekEventRegularItemUI)
REGISTER(WeekEventRewardRegularItemUI)
REGISTER(WeekEventItem)

namespace {

void ShowSongs(const std::vector<Ref<Label>>& labels, const std::vector<SongPtr>& songs) {
    for (std::size_t i = 0; i < labels.size(); ++i) labels[i]->text = i < songs.size() ? songs[i]->songName : "";
}

void AddReward(const Template& cell, Object* holder, const std::shared_ptr<Picture>& icon, const std::string& text) {
    Object* added = Instantiate(*cell.object, holder);
    UiObjectUtils::ShowPicture(added->NeedBelow<Image>(), icon);
    added->NeedBelow<Label>().text = text;
}

}

// ---- a week

void WeekEventRegularItemUI::SetData(int index, int count, const EventWeekData& week) {
    const int current = TheLevel().currentWeek;
    txtName->text = ToUpper(Translate(week.weekName));
    const Ref<Object> icons[] = {iconEasy, iconNormal, iconHard, iconHell};
    for (std::size_t i = 0; i < std::size(icons); ++i) Switch(icons[i], i == std::size_t(week.gameDifficultMode));
    bg->color = index == current ? currentColor : index < current ? clearedColor : lockedColor;
    Switch(gFinished, index < current);
    Switch(gNext, index < count - 1 || !week.rewards.empty());
    ShowSongs(listTxtTrackName, TheLevel().GetWeekSong(week.weekId));
}

// ---- the reward of a week

void WeekEventRewardRegularItemUI::SetData(const std::string& itsEvent, int index, int count,
                                           const EventWeekData& itsWeek) {
    eventId = itsEvent;
    week = itsWeek;
    const bool isCleared = index < TheLevel().currentWeek;
    UpdateReceivedRewardStatus(isCleared, PlayerDataStore::IsEventRewardReceived(eventId, week.weekId));
    Switch(gNext, index < count - 1);
    for (const auto& reward : week.rewards)
        AddReward(*gTemplateRewardItem, tRewardHolder.Get(), reward->icon, "x" + std::to_string(reward->num));
    MakeRoom();
}

// If the rewards need several lines, this row becomes higher.
void WeekEventRewardRegularItemUI::MakeRoom() {
    auto* lines = tRewardHolder->Get<Layout>();
    if (!lines || !lines->fitsSize) return;
    const RectArea& filled = tRewardHolder->Need<RectArea>();
    const float before = filled.Size().y;
    lines->Arrange();
    object->Need<RectArea>().sizeDelta.y += filled.Size().y - before;
}

void WeekEventRewardRegularItemUI::UpdateReceivedRewardStatus(bool isUnlocked, bool isReceived) {
    Switch(gFinished, isReceived);
    bg->color = !isUnlocked ? lockedColor : isReceived ? receivedColor : readyColor;
    button->SetEnabled(isUnlocked && !isReceived);
}

void WeekEventRewardRegularItemUI::Receive() {
    if (PlayerDataStore::IsEventRewardReceived(eventId, week.weekId)) return;
    UpdateReceivedRewardStatus(true, true);
    EventController::HandleReceiveReward(eventId, week);
}

// ---- events of the older kind

void WeekEventItem::SetData(const EventWeekSetting& week) {
    const int current = TheLevel().currentWeek;
    txtName->text = ToUpper(Translate(week.weekName));
    txtHardMode->text = Translate(ToUpper(NameOf(week.hardMode)));
    Switch(gGlow, week.index == current);
    Switch(gFinished, week.index < current);
    Switch(gNext, type == WeekEventItemType::week || week.index + 1 == TheLevel().GetMaxWeekLocal());
    const auto songs = TheLevel().GetWeekSong(week.index);
    ShowSongs(listTxtTrackName, songs);
    for (std::size_t i = 0; i < listTxtTrackName.size(); ++i) listTxtTrackName[i]->object->SetActive(i < songs.size());
}

void WeekEventItem::SetData(std::vector<EventReward> itsRewards) {
    rewards = std::move(itsRewards);
    const EventReward& first = rewards.front();
    const bool isReceived = first.IsReceived(TheLevel().eventId);
    const bool isReady = first.weekIndex < TheLevel().currentWeek && !isReceived;
    if (button) button->SetEnabled(isReady);
    Switch(gGlow, isReady);
    Switch(gFinished, isReceived);
    Switch(gNext, type == WeekEventItemType::week || first.weekIndex != TheLevel().GetMaxWeekLocal());
    constexpr const char* names[] = {"BOYFRIEND", "GIRLFRIEND", "OPPONENT", "ARROW"}; // indexed by rewardType
    while (!tRewardHolder->children.empty()) tRewardHolder->children.back()->DestroyNow();
    for (const EventReward& reward : rewards) {
        const auto kind = std::size_t(reward.rewardType);
        AddReward(*gTemplateRewardItem, tRewardHolder.Get(), reward.rewardIcon,
                  Translate(names[kind < std::size(names) ? kind : 0]));
    }
}

void WeekEventItem::Receive() {
    if (rewards.empty() || (button && !button->IsEnabled())) return;
    if (button) button->SetEnabled(false);
    EventController::ins->ReceiveReward(rewards, rewards.front().weekIndex);
}

}
