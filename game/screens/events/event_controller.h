#pragma once
#include "engine/ui/scroll.h"
#include "game/core/singleton.h"
#include "game/flow/scene_controller.h"
#include "game/screens/events/week_event_items.h"

namespace turnsong {

// The screen of a week event: its weeks with what they give, and one button for whatever comes next.
class EventController : public TheOne<EventController, SceneController> {
public:
    // ---- set in the scene
    Ref<Object> tListHolder;
    TemplateWith<"WeekEventRegularItemUI"> gWeekItem;
    TemplateWith<"WeekEventRewardRegularItemUI"> gRewardItem;
    std::shared_ptr<Template> gAllSungItem; // the last one, when there is nothing new left
    Ref<Label> txtName, txtNext;
    Ref<ScrollView> scrollbar;
    Ref<WeekEventItem> gRewardReceive; // shows what an older kind of event gives

    void OnClickNext(); // takes what the last week gave, or else sings the next one
    void OnClickQuit();

    static void HandleReceiveReward(const std::string& eventId, const EventWeekData&);
    void ReceiveReward(const std::vector<EventReward>&, int week); // of the older kind

protected:
    void Start() override;

private:
    void LoadListWeek();
    bool HasRewardWaiting() const; // of the week that was sung last
    void ShowWhatIsNext();
    Routine DelayLoadEventScene();
    int CurrentWeek() const; // the first that isn't cleared; the number of weeks when all are

    EventPtr eventMaster;
    Ref<WeekEventRewardRegularItemUI> lastWeekRewardItem;

    FIELDS(EventController, SceneController, tListHolder, gWeekItem, gRewardItem, gAllSungItem, txtName, txtNext,
           scrollbar, gRewardReceive)
    OPERATIONS(OnClickNext, OnClickQuit)
};

// Announces the event that runs now, and leads to it.
class RegularEventButtonController : public Component {
public:
    Ref<Label> eventNameText, eventDescriptionText; // set in the scene

    void UpdateInfo();
    void OnClick();

protected:
    void Start() override;
    void Enable() override;

private:
    std::string eventId; // that it shows

    FIELDS(RegularEventButtonController, Component, eventNameText, eventDescriptionText)
    OPERATIONS(OnClick)
};

}
