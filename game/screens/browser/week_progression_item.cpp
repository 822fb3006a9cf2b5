#include "game/screens/browser/week_progression_item.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/ui_object_utils.h"

namespace turnsong {

constexpr Color openLine{0, 200 / 255.0f, 1}, lockedLine{0.5f, 0.5f, 0.5f};

void WeekProgressionItem::SetInfo(const WeekInfo& shown, bool isUnlocked, bool isCompleted) {
    weekInfo = shown;
    UiObjectUtils::ShowPicture(*weekIcon, shown.iconOP);
    UiObjectUtils::FitHeightToSpriteAspect(*weekIcon);
    weekName->text = Translate(shown.weekName);
    lockIcon->color.a = isUnlocked ? 0 : 1;
    clearIcon->color.a = isCompleted ? 1 : 0;
}

void WeekProgressionItem::SetWeekSelected(bool isSelected) {
    SetScale(isSelected ? selectedScale : 1);
    border->SetActive(isSelected);
}

// ---- lines

std::vector<WeekLine> LinesFrom(const WeekInfo& week) {
    std::vector<WeekLine> lines;
    const std::vector<std::string> next = LevelController::GetNextWeeksId(week.week);
    const bool isFirstFarther = !next.empty() && TheLevel().GetWeekByWeekId(next.front()) - week.week > 1;
    for (const std::string& weekId : next) lines.push_back({weekId, int(lines.size()) + isFirstFarther});
    return lines;
}

void WeekProgressionItem::DrawLine(Vec3 way, int line, bool isOpen) {
    if (line >= int(std::min(linePaths.size(), points.size()))) return; // there are more next weeks than lines
    LinePathUI& path = *linePaths[std::size_t(line)];
    const Vec3 begin = points.front()->position, turn = points[std::size_t(line)]->position;
    path.AddPoint(begin);
    if (line > 0) {
        path.AddPoint(turn);
        path.AddPoint(turn + way);
    }
    path.AddPoint(begin + way);
    path.DrawLines();
    ColorLine(line, isOpen);
}

void WeekProgressionItem::ColorLine(int line, bool isOpen) {
    if (line < int(linePaths.size())) linePaths[std::size_t(line)]->SetColor(isOpen ? openLine : lockedLine);
}

void WeekProgressionItem::DisableAllLine() {
    for (const auto& path : linePaths) path->DeleteAllLines();
}

REGISTER(WeekProgressionItem)

}
