#pragma once
#include "engine/scene/template.h"
#include "engine/ui/scroll.h"
#include "game/gameplay/result/vesk_week_clear.h"

namespace turnsong {

class WeekProgressionItem;

// A map of the story from the current week on, shown after the player has cleared a week.
class WeekProgressionUI : public Component, public StoryMap {
public:
    // set in the template
    TemplateWith<"WeekProgressionItem"> weekItemTemplate;
    Ref<Object> weekContainer; // the row of weeks in the scroll view
    Ref<ScrollView> scrollRect;

    void ScrollToWeek(int week, float seconds) override;
    void ScrollToCurrent(float seconds); // to the place of the current week in the whole story; selects no week
    void PlayAnimClearWeek(int week) override;
    void PlayAnimUnlockNextWeek() override;

protected:
    void Start() override;
    void Enable() override;

private:
    void MakeWeeks();
    void ArrangeWeeks();
    void SelectWeek(int week);
    void ScrollTo(float place, float seconds); // from 0 to 1
    void DrawWeekLines();
    void OnClickWeek(int week);
    WeekProgressionItem* Find(int week) const;

    std::vector<Ref<WeekProgressionItem>> weekItems;

    FIELDS(WeekProgressionUI, Component, weekItemTemplate, weekContainer, scrollRect)
    OPERATIONS(ScrollToCurrent)
};

}
