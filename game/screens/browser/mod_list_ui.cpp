#include "game/screens/browser/mod_list_ui.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"
#include "game/flow/songs/list_song_controller.h"
#include "game/screens/browser/week_progression_item.h"
#include <unordered_set>

namespace turnsong {

constexpr int rowsBeforeSelected = 1, rowsOnScreen = 4;
constexpr float jumpTime = 0.5f; // seconds

void ModListUI::Disable() {
    if (searchInputField) searchInputField->Set("");
}

// ---- rows

void ModListUI::ReloadData() {
    FindRows();
    ShowSelected();
}

static bool HasSongs(int week) { return !TheLevel().GetWeekSong(week).empty(); }

// Adds one row for each group, with its first week, and expands the group of the selected week. Leaves out weeks whose
// songs are only for free play.
void ModListUI::BuildModRows() {
    rows.clear();
    std::unordered_set<std::string> known;
    for (WeekInfo week : TheLevel().weeksInfo) {
        if (!HasSongs(week.week) || !known.insert(week.modId).second) continue;
        week.isMainWeek = true;
        rows.push_back(std::move(week));
    }
    if (const auto head = FindHead(selectedWeek); head != rows.end()) OpenGroup(head);
}

void ModListUI::OnSearchValueChanged() {
    const bool isSearched = FindRows();
    ShowRows(false);
    if (!isSearched && selectedWeek >= 0) ShowSelected();
}

// Lists the results of the search, or all groups if the search field is empty. Returns whether there is a search.
bool ModListUI::FindRows() {
    const std::string wanted = ForSearch(searchInputField->text);
    if (wanted.empty()) BuildModRows();
    else Search(wanted);
    informText->SetActive(rows.empty());
    return !wanted.empty();
}

// Adds a row for each week that has a matching song. The row shows the singer of the first one. Relies on songs and
// weeks being sorted by week number.
void ModListUI::Search(const std::string& wanted) {
    rows.clear();
    const auto& weeks = TheLevel().weeksInfo;
    for (const SongPtr& song : TheLevel().listSong) {
        if (!rows.empty() && rows.back().week == song->week) continue;
        const std::string words =
            song->songName + "\n" + WordsAbout(*song) + "\n" + song->id + "\n" + song->modName + "\n" + song->modId;
        if (ForSearch(words).find(wanted) == std::string::npos) continue;
        const auto week = std::ranges::lower_bound(weeks, song->week, {}, &WeekInfo::week);
        if (week == weeks.end() || week->week != song->week) continue;
        WeekInfo row = *week;
        row.weekName = song->singer;
        row.iconOP = song->opCharacterIcon;
        row.canExpand = false;
        row.isMainWeek = true;
        rows.push_back(std::move(row));
    }
}

// ---- groups

ModListUI::List::iterator ModListUI::FindHead(int week) {
    const auto& weeks = TheLevel().weeksInfo;
    const auto info = std::ranges::find(weeks, week, &WeekInfo::week);
    if (info == weeks.end()) return rows.end();
    return std::ranges::find_if(rows, [&](const WeekInfo& row) { return row.isMainWeek && row.modId == info->modId; });
}

void ModListUI::OpenGroup(List::iterator head) {
    head->isExpand = true;
    List others;
    for (WeekInfo week : TheLevel().weeksInfo) {
        if (week.modId != head->modId || week.weekId == head->weekId || !HasSongs(week.week)) continue;
        week.isExpand = true;
        others.push_back(std::move(week));
    }
    rows.insert(head + 1, others.begin(), others.end());
}

void ModListUI::CloseGroup(const std::string& modId) {
    std::erase_if(rows, [&](const WeekInfo& row) { return row.modId == modId && !row.isMainWeek; });
    const auto head = std::ranges::find(rows, modId, &WeekInfo::modId);
    if (head != rows.end()) head->isExpand = false;
}

void ModListUI::OnClickWeekItem(int week) {
    const auto head = FindHead(week);
    if (head != rows.end() && head->canExpand) {
        if (!head->isExpand) OpenGroup(head);
        else if (week == selectedWeek) CloseGroup(std::string(head->modId));
    }
    selectedWeek = week;
    ShowSelected();
    onPick(week);
}

void ModListUI::OnSelectWeekItem(int week) {
    if (week != selectedWeek) OnClickWeekItem(week);
}

void ModListUI::ShowSelected() {
    ShowRows(true);
    const auto row = std::ranges::find(rows, selectedWeek, &WeekInfo::week);
    if (row == rows.end()) return;
    const int last = std::max(int(rows.size()) - rowsOnScreen, 0);
    scroller->JumpTo(std::clamp(int(row - rows.begin()) - rowsBeforeSelected, 0, last), jumpTime, Ease::OutBack);
}

// ---- cells

void ModListUI::ShowRows(bool keepsPosition) {
    scroller->Show(int(rows.size()), *weekItemTemplate->object,
                   {this, [this](Object& cell, int i) { FillCell(cell.Need<WeekProgressionItem>(), i); }},
                   keepsPosition);
}

void ModListUI::FillCell(WeekProgressionItem& cell, int index) {
    const WeekInfo& row = rows[std::size_t(index)];
    const GameMode mode = TheLevel().gameMode;
    cell.SetInfo(row, TheLevel().IsWeekUnlocked(mode, row.week), PlayerDataStore::IsWeekCompleted(mode, row.weekId));
    cell.onClick = {this, [this](int week) { OnClickWeekItem(week); }};
    cell.SetWeekSelected(row.week == selectedWeek);
    cell.DisableAllLine();
    if (row.week == selectedWeek) DrawLines(cell, index);
}

// The line to a week in a neighbouring row is straight. The others have bends at different heights, to keep them apart.
void ModListUI::DrawLines(WeekProgressionItem& cell, int index) const {
    int bentLines = 0;
    for (const std::string& weekId : LevelController::GetNextWeeksId(cell.weekInfo.week)) {
        const auto next = std::ranges::find(rows, weekId, &WeekInfo::weekId);
        if (next == rows.end()) continue;
        const int distance = int(next - rows.begin()) - index;
        const float pitch = cell.object->Need<RectArea>().Size().x + scroller->spacing;
        cell.DrawLine({float(distance) * pitch, 0}, std::abs(distance) > 1 ? ++bentLines : 0,
                      TheLevel().IsWeekUnlocked(TheLevel().gameMode, next->week));
    }
}

REGISTER(ModListUI)

}
