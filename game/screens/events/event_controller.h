#pragma once
#include "engine/ui/scroll.h"
#include "game/core/singleton.h"
#include "game/flow/scene_controller.h"
#include "game/screens/events/week_event_items.h"

namespace turnsong {

// The screen of a week event: its weeks with their rewards, and one button for the next step.
class EventController : public TheOne<EventController, SceneController> {
public:
    // ---- set in the scene
    Ref<Object> tListHolder;
    TemplateWith<"WeekEventRegularItemUI"> gWeekItem;
    TemplateWith<"WeekEventRewardRegularItemUI"> gRewardItem;
    std::shared_ptr<Template> gAllSungItem; // last row, if all weeks are cleared
    Ref<Label> txtName, txtNext;
    Ref<ScrollView> scrollbar;
    Ref<WeekEventItem> gRewardReceive; // shows the reward of an event of the older kind, EventData

    void OnClickNext(); // claims the reward of the week that was cleared last, or else starts the next week
    void OnClickQuit();

    static void HandleReceiveReward(const std::string& eventId, const EventWeekData&);
    void ReceiveReward(const std::vector<EventReward>&, int week); // only for events of the older kind

protected:
    void Start() override;

private:
    void LoadListWeek();
    bool HasRewardWaiting() const; // for the week that was cleared last
    void ShowWhatIsNext();
    Routine DelayLoadEventScene();
    int CurrentWeek() const; // index of the first week that isn't cleared; the number of weeks if all are

    EventPtr eventMaster;
    Ref<WeekEventRewardRegularItemUI> lastWeekRewardItem;

    FIELDS(EventController, SceneController, tListHolder, gWeekItem, gRewardItem, gAllSungItem, txtName, txtNext,
           scrollbar, gRewardReceive)
    OPERATIONS(OnClickNext, OnClickQuit)
};

// A button that announces the current event and opens it.
class RegularEventButtonController : public Component {
public:
    Ref<Label> eventNameText, eventDescriptionText; // set in the template

    void UpdateInfo();
    void OnClick();

protected:
    void Start() override;
    void Enable() override;

private:
    std::string eventId; // empty until the button has shown an event

    FIELDS(RegularEventButtonController, Component, eventNameText, eventDescriptionText)
    OPERATIONS(OnClick)
};

}
