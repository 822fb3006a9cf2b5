#include "game/ui/widgets/line_path_ui.h"
#include "engine/base/register.h"

namespace turnsong {

constexpr float lineThickness = 5; // canvas units

void LinePathUI::DrawLines() {
    for (std::size_t i = 1; i < pathPoints.size(); ++i) DrawSegment(pathPoints[i - 1], pathPoints[i]);
}

void LinePathUI::DrawSegment(Vec3 from, Vec3 to) {
    Object& line = *TakeLine();
    line.Need<RectArea>().SetSize(
        {std::max(lineThickness, std::abs(to.x - from.x)), std::max(lineThickness, std::abs(to.y - from.y))});
    line.position = (from + to) * 0.5f;
    lines.push_back(line.Get<Image>());
}

Object* LinePathUI::TakeLine() {
    if (Object* line = linePool.Get(true)) return line;
    Object* first = Instantiate(*lineTemplate->object, container.Get());
    linePool.AddInUse(*first);
    return first;
}

void LinePathUI::SetColor(Color color) {
    for (const auto& line : lines) line->color = color;
}

void LinePathUI::DeleteAllLines() {
    pathPoints.clear();
    lines.clear();
    linePool.ReleaseAll();
}

REGISTER(LinePathUI)

}
