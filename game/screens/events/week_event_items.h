#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/catalogue/event_service.h"

namespace turnsong {

// The rows of the event screen. Their colours show how far the player is.

// A week: its name, difficulty and songs.
class WeekEventRegularItemUI : public Component {
public:
    // set in the template
    Ref<Label> txtName;
    Ref<Object> iconEasy, iconNormal, iconHard, iconHell;
    Ref<Image> bg;
    Ref<Object> gFinished, gNext; // gNext is a bar that connects this row with the next one
    std::vector<Ref<Label>> listTxtTrackName;
    Color currentColor{1, 0.635f, 0.055f, 1}, clearedColor{0.5f, 0.5f, 0.5f, 1}, lockedColor;

    void SetData(int index, int count, const EventWeekData&);

private:
    FIELDS(WeekEventRegularItemUI, Component, txtName, iconEasy, iconNormal, iconHard, iconHell, bg, gFinished, gNext,
           listTxtTrackName, currentColor, clearedColor, lockedColor)
};

// The reward of a week. Once the week is cleared, a tap claims it.
class WeekEventRewardRegularItemUI : public Component {
public:
    // set in the template
    Ref<Image> bg;
    Ref<Object> gFinished, gNext;
    Ref<Object> tRewardHolder;
    TemplateWith<"RectArea"> gTemplateRewardItem; // an icon and an amount
    Ref<Button> button;                           // enabled while there is a reward to claim
    Color readyColor{1, 0.92f, 0.016f, 1}, receivedColor{0.5f, 0.5f, 0.5f, 1}, lockedColor;

    void SetData(const std::string& eventId, int index, int count, const EventWeekData&);
    void UpdateReceivedRewardStatus(bool isUnlocked, bool isReceived);
    void Receive();

private:
    void MakeRoom();

    std::string eventId;
    EventWeekData week;

    FIELDS(WeekEventRewardRegularItemUI, Component, bg, gFinished, gNext, tRewardHolder, gTemplateRewardItem, button,
           readyColor, receivedColor, lockedColor)
    OPERATIONS(Receive)
};

enum class WeekEventItemType { week, reward };
NAMED_VALUES(WeekEventItemType, week, reward)

// A row for an event of the older kind, EventData. It shows either a week, or the cosmetic items for clearing a week.
class WeekEventItem : public Component {
public:
    // set in the template
    WeekEventItemType type = WeekEventItemType::week;
    Ref<Label> txtName, txtHardMode;
    Ref<Object> gGlow, gFinished, gNext;
    std::vector<Ref<Label>> listTxtTrackName;
    Ref<Object> tRewardHolder;
    TemplateWith<"RectArea"> gTemplateRewardItem;
    Ref<Button> button; // enabled while there is a reward to claim

    void SetData(const EventWeekSetting&);
    void SetData(std::vector<EventReward>); // takes all rewards of one week, at least one
    void Receive();

private:
    std::vector<EventReward> rewards;

    FIELDS(WeekEventItem, Component, type, txtName, txtHardMode, gGlow, gFinished, gNext, listTxtTrackName,
           tRewardHolder, gTemplateRewardItem, button)
    OPERATIONS(Receive)
};

}
