#pragma once
#include "engine/scene/template.h"
#include "game/ui/widgets/tab_controller.h"

namespace turnsong {

// All languages in one list, each in its own words. The settings follow when it closes.
class LanguageSettingPopup : public Component {
public:
    // set in the template
    TemplateWith<"TabHeader"> tabTemplate;
    Ref<Object> container; // on the controller's object or below it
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
