#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

class TabController;

// Something that is on or off: a tab or, without a TabController, a mark such as the star of a favourite. Each state
// has its own objects.
class TabHeader : public Component {
public:
    // set in the template
    bool active = false;
    std::vector<Ref<Object>> listObjActive; // shown while it is on
    Ref<Object> objInActive;                // shown while it is off
    Ref<Label> text;                        // in GameConfig::mainColor while it is on, otherwise white

    void setActive(bool isOn); // if `isOn`, switches off all other tabs of the controller

protected:
    void Start() override;

private:
    Ref<TabController> tabController; // null for a mark

    FIELDS(TabHeader, Component, active, listObjActive, objInActive, text)
    OPERATIONS(setActive)
};

// Makes sure that only one of the tabs below it is on.
class TabController : public Component {
public:
    void Init(); // finds its tabs; call again after adding some
    void DisableAllTab();

protected:
    void Start() override { Init(); }

    std::vector<Ref<TabHeader>> tabHeaders;

    FIELDS(TabController, Component)
    OPERATIONS(Init, DisableAllTab)
};

}
