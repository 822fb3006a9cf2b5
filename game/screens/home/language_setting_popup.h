#pragma once
#include "engine/scene/template.h"
#include "game/ui/widgets/tab_controller.h"

namespace turnsong {

// Lists all languages, each under its own name. The settings screen is updated when the popup closes.
class LanguageSettingPopup : public Component {
public:
    // set in the template
    TemplateWith<"TabHeader"> tabTemplate;
    Ref<Object> container; // parent of the tabs: the tabController's object or one below it
    Ref<TabController> tabController;

    void OnSelectLanguage(std::string code);

protected:
    void Enable() override;
    void Start() override;
    void Disable() override;

private:
    std::vector<Ref<TabHeader>> tabHeaders; // in the order of the languages

    FIELDS(LanguageSettingPopup, Component, tabTemplate, container, tabController)
    OPERATIONS(OnSelectLanguage)
};

}
