#pragma once
#include "engine/scene/template.h"
#include "engine/ui/list_view.h"
#include "game/catalogue/week_info.h"

namespace turnsong {

class WeekProgressionItem;

// Lists all weeks of the story in groups, which expand when they are tapped. Weeks can be searched by their songs.
class ModListUI : public Component {
public:
    using List = std::vector<WeekInfo>;

    // ---- set in the template
    Ref<ListView> scroller;
    Ref<TextField> searchInputField;
    Ref<Object> informText; // shown if nothing was found
    TemplateWith<"WeekProgressionItem"> weekItemTemplate;

    Callback<int> onPick; // called with the week's number

    // Selects the week and expands its group. If the week is already selected, collapses or expands the group.
    void OnClickWeekItem(int week);
    void OnSelectWeekItem(int week);
    void ReloadData(); // call after the game mode or the language may have changed
    void OnSearchValueChanged();
    const List& Rows() const { return rows; }

protected:
    void Disable() override;

private:
    bool FindRows();
    void BuildModRows();
    void Search(const std::string& text);
    List::iterator FindHead(int week);
    void OpenGroup(List::iterator head);
    void CloseGroup(const std::string& modId);
    void ShowRows(bool keepsPosition);
    void FillCell(WeekProgressionItem&, int index);
    void ShowSelected();
    void DrawLines(WeekProgressionItem&, int index) const;

    List rows;
    int selectedWeek = -1;

    FIELDS(ModListUI, Component, scroller, searchInputField, informText, weekItemTemplate)
    OPERATIONS(OnSearchValueChanged)
};

}
