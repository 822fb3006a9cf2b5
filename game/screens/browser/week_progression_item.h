#pragma once
#include "engine/ui/controls.h"
#include "game/catalogue/week_info.h"
#include "game/ui/widgets/line_path_ui.h"

namespace turnsong {

// A week of the story among the others, with lines to those that follow it.
class WeekProgressionItem : public Component {
public:
    // ---- set in the template
    Ref<Object> container; // grows when it is selected
    Ref<Image> weekIcon, lockIcon, clearIcon;
    Ref<Label> weekName;
    Ref<Object> border;                     // around the selected one
    std::vector<Ref<Object>> points;        // lines begin and end at the first; each other one is where a line turns
    std::vector<Ref<LinePathUI>> linePaths; // a straight one, and one by each turning point

    WeekInfo weekInfo;
    Callback<int> onClick; // with the week's number

    void SetInfo(const WeekInfo&, bool isUnlocked, bool isCompleted);
    static constexpr float selectedScale = 1.1f;
    void SetScale(float scale) { container->scale = {scale, scale, scale}; }
    void SetWeekSelected(bool isSelected);
    void DrawLine(Vec3 way, int line, bool isOpen); // to a cell that lies so far from here
    void ColorLine(int line, bool isOpen);
    void DisableAllLine();
    void OnClickWeekItem() { onClick(weekInfo.week); }

private:
    FIELDS(WeekProgressionItem, Component, container, weekIcon, lockIcon, clearIcon, weekName, border, points, linePaths)
    OPERATIONS(OnClickWeekItem)
};

// The lines that lead from a week: the first of its next ones has the straight line if it comes right after it, and each
// other one turns in a place of its own.
struct WeekLine {
    std::string weekId;
    int line;
};
std::vector<WeekLine> LinesFrom(const WeekInfo&);

}
