#pragma once
#include "engine/scene/template.h"
#include "engine/ui/list_view.h"
#include "game/catalogue/week_info.h"

namespace turnsong {

class WeekProgressionItem;

// All weeks of the story in groups, which open when they are picked. It can be searched by the weeks' songs.
class ModListUI : public Component {
public:
    using List = std::vector<WeekInfo>;

    // ---- set in the scene
    Ref<ListView> scroller;
    Ref<TextField> searchInputField;
    Ref<Object> informText; // nothing was found
    TemplateWith<"WeekProgressionItem"> weekItemTemplate;

    Callback<int> onPick; // hears of the week

    void OnClickWeekItem(int week); // opens its group, or closes it when the week was selected already
    void OnSelectWeekItem(int week);
    void ReloadData(); // in the mode and the language of now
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
