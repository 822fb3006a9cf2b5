#pragma once
#include "engine/scene/template.h"
#include "game/catalogue/week_info.h"
#include "game/ui/widgets/tab_controller.h"

namespace turnsong {

class FreePlayController;

// A tab over the list of songs.
class FreePlayTabHeader : public TabHeader {
public:
    Ref<Image> icon; // set in the template

    int tab = 0;
    std::string modId;

    void FitText(); // widens the tab if its text is too long for the template's width

private:
    float usualWidth = 0;

    FIELDS(FreePlayTabHeader, TabHeader, icon)
};

// The tabs over a list of songs: all of them, the newest, the favourites, and one for each group of weeks.
class FreePlayTabHeaderController : public TabController {
public:
    // set in the template
    bool isForPractice = false; // show only weeks that are unlocked in the story
    Ref<Object> tabs;           // parent of the tabs
    Ref<Object> gSearchBox;     // moved behind the last tab; may be missing
    TemplateWith<"FreePlayTabHeader"> allTemplate, newTemplate, favoriteTemplate, weekTemplate;

    void LoadListTabHeader(FreePlayController&, int tab, const std::string& id);
    void SetTabEnable(int tab, const std::string& id);
    bool HasTab(int tab, const std::string& id) const;

protected:
    void Start() override {} // doesn't look for existing tabs: LoadListTabHeader makes them

private:
    FreePlayTabHeader& AddTab(const Template&, int tab, const std::string& modId);
    void AddWeeks();
    std::vector<WeekInfo> GetWeekPerMod() const;
    void ScrollTo(const Object& tab);

    Ref<FreePlayController> freePlayController;

    FIELDS(FreePlayTabHeaderController, TabController, isForPractice, tabs, gSearchBox, allTemplate, newTemplate,
           favoriteTemplate, weekTemplate)
};

}
