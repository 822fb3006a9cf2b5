#pragma once
#include "engine/ui/controls.h"
#include "game/catalogue/week_info.h"
#include "game/ui/widgets/line_path_ui.h"

namespace turnsong {

// A week of the story in a list or on the map, with lines to the weeks that follow it.
class WeekProgressionItem : public Component {
public:
    // ---- set in the template
    Ref<Object> container; // enlarged while the week is selected
    Ref<Image> weekIcon, lockIcon, clearIcon;
    Ref<Label> weekName;
    Ref<Object> border;                     // shown while the week is selected
    std::vector<Ref<Object>> points;        // points[0]: where lines start and end; points[i]: where linePaths[i] bends
    std::vector<Ref<LinePathUI>> linePaths; // lines to the next weeks; the first is straight, the others have bends

    WeekInfo weekInfo;
    Callback<int> onClick; // called with the week's number

    void SetInfo(const WeekInfo&, bool isUnlocked, bool isCompleted);
    static constexpr float selectedScale = 1.1f;
    void SetScale(float scale) { container->scale = {scale, scale, scale}; }
    void SetWeekSelected(bool isSelected);
    void DrawLine(Vec3 way, int line, bool isOpen); // `way`: offset to the target cell
    void ColorLine(int line, bool isOpen);
    void DisableAllLine();
    void OnClickWeekItem() { onClick(weekInfo.week); }

private:
    FIELDS(WeekProgressionItem, Component, container, weekIcon, lockIcon, clearIcon, weekName, border, points, linePaths)
    OPERATIONS(OnClickWeekItem)
};

// A line from a week to one that follows it. `line` is an index into linePaths. Line 0 is straight and only used if the
// first of the next weeks comes right after this one. The other lines have bends at different heights.
struct WeekLine {
    std::string weekId;
    int line;
};
std::vector<WeekLine> LinesFrom(const WeekInfo&);

}
