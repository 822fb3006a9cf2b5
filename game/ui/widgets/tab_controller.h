#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

class TabController;

// Something that is on or off: a tab, or alone a mark such as the star of a favourite. It comes with the objects that
// belong to either state.
class TabHeader : public Component {
public:
    // set in the scene
    bool active = false;
    std::vector<Ref<Object>> listObjActive; // shown while it is on
    Ref<Object> objInActive;                // shown while it is off
    Ref<Label> text;                        // bright while it is on

    void setActive(bool isOn); // the other tabs of its controller go off

protected:
    void Start() override;

private:
    Ref<TabController> tabController; // none: it stands alone

    FIELDS(TabHeader, Component, active, listObjActive, objInActive, text)
    OPERATIONS(setActive)
};

// Sees to it that one of the tabs below it is on.
class TabController : public Component {
public:
    void Init(); // looks for its tabs; again after more of them were made
    void DisableAllTab();

protected:
    void Start() override { Init(); }

    std::vector<Ref<TabHeader>> tabHeaders;

    FIELDS(TabController, Component)
    OPERATIONS(Init, DisableAllTab)
};

}
