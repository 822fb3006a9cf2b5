#include "game/screens/browser/week_progression_ui.h"
#include "engine/base/register.h"
#include "engine/motion/tween.h"
#include "engine/ui/layout.h"
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"
#include "game/screens/browser/week_progression_item.h"
#include "game/screens/browser/week_select.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

constexpr int maxWeeks = 10;
constexpr float fadeTime = 0.2f; // seconds

void WeekProgressionUI::Start() {
    MakeWeeks();
    ArrangeWeeks();
    DrawWeekLines();
    Enable();
}

// Each time the map is shown, it shows what the player has reached by then. Before Start it is empty.
void WeekProgressionUI::Enable() {
    if (!weekItems.empty()) ScrollToWeek(TheLevel().currentWeek, 0);
}

void WeekProgressionUI::MakeWeeks() {
    const LevelController& level = TheLevel();
    for (const WeekInfo& week : level.weeksInfo) {
        if (int(weekItems.size()) == maxWeeks) break;
        if (week.week < level.currentWeek || level.GetWeekSong(week.week).empty()) continue;
        auto& item = Instantiate(*weekItemTemplate->object, weekContainer.Get())->Need<WeekProgressionItem>();
        item.weekInfo = week;
        item.onClick = {this, [this](int clicked) { OnClickWeek(clicked); }};
        weekItems.push_back(&item);
    }
}

// Centres the row if it is narrower than the screen.
void WeekProgressionUI::ArrangeWeeks() {
    auto& row = weekContainer->Need<Layout>();
    row.Arrange();
    const float room = object->Need<RectArea>().Size().x - row.object->Need<RectArea>().Size().x;
    row.padding.x += std::max(room / 2, 0.0f);
    row.Arrange();
}

// Draws a line from each week to every week that follows it, if that is on the map.
void WeekProgressionUI::DrawWeekLines() {
    for (const auto& item : weekItems) {
        for (const WeekLine& line : LinesFrom(item->weekInfo)) {
            const int week = TheLevel().GetWeekByWeekId(line.weekId);
            const auto* next = Find(week);
            if (!next) continue;
            item->DrawLine(next->object->position - item->object->position, line.line,
                           TheLevel().IsWeekUnlocked(TheLevel().gameMode, week));
        }
    }
}

WeekProgressionItem* WeekProgressionUI::Find(int week) const {
    const auto found = std::ranges::find_if(weekItems, [&](const auto& item) { return item->weekInfo.week == week; });
    return found == weekItems.end() ? nullptr : found->Get();
}

void WeekProgressionUI::SelectWeek(int week) {
    const LevelController& level = TheLevel();
    for (const auto& item : weekItems) {
        const WeekInfo& info = item->weekInfo;
        item->SetInfo(info, level.IsWeekUnlocked(level.gameMode, info.week),
                      PlayerDataStore::IsWeekCompleted(level.gameMode, info.weekId));
        const bool isSelected = info.week == week;
        item->SetWeekSelected(isSelected);
        for (const auto& path : item->linePaths) path->object->SetActive(isSelected);
    }
}

void WeekProgressionUI::ScrollToWeek(int week, float seconds) {
    SelectWeek(week);
    const auto* item = Find(week);
    const int index = item ? item->object->Index() : 0;
    ScrollTo(float(index) / float(std::max<std::size_t>(weekItems.size(), 1)), seconds);
}

void WeekProgressionUI::ScrollToCurrent(float seconds) {
    ScrollTo(std::min(float(TheLevel().currentWeek) / float(std::max(TheLevel().GetMaxWeek(), 1)), 1.0f), seconds);
}

void WeekProgressionUI::ScrollTo(float place, float seconds) {
    const float from = scrollRect->Position().x;
    Animate(this, seconds, [this, from, place](float t) { scrollRect->SetPosition({Lerp(from, place, t), 0}); });
}

void WeekProgressionUI::OnClickWeek(int week) {
    AudioManager2::Instance().PlaySFX("clickText");
    if (WeekSelect::ins) WeekSelect::ins->SelectWeek(week);
}

// ---- animations

void WeekProgressionUI::PlayAnimClearWeek(int week) {
    const auto* item = Find(week);
    if (!item) return;
    Object& icon = *item->weekIcon->object;
    Sequence().Append(ScaleTo(icon, {1.5f, 1.5f, 1.5f}, fadeTime)).Append(ScaleTo(icon, {1, 1, 1}, fadeTime));
}

void WeekProgressionUI::PlayAnimUnlockNextWeek() {
    Sequence steps;
    auto* current = Find(TheLevel().currentWeek);
    if (current) {
        steps.Append(FadeTo(*current->lockIcon, 0, fadeTime));
        steps.Append(FadeTo(*current->clearIcon, 1, fadeTime));
    }
    std::vector<int> opened = LevelController::GetNextWeeksCanUnlock(TheLevel().currentWeek);
    std::ranges::sort(opened); // from left to right
    for (int week : opened)
        if (const auto* next = Find(week)) steps.Append(FadeTo(*next->lockIcon, 0, fadeTime));
    steps.AppendCall(this, [this, current = Ref(current), opened] {
        if (current) current->SetScale(1);
        for (int week : opened)
            if (auto* next = Find(week)) next->SetScale(WeekProgressionItem::selectedScale);
        if (!current) return;
        for (const WeekLine& line : LinesFrom(current->weekInfo))
            if (std::ranges::find(opened, TheLevel().GetWeekByWeekId(line.weekId)) != opened.end())
                current->ColorLine(line.line, true);
    });
}

REGISTER(WeekProgressionUI)

}
