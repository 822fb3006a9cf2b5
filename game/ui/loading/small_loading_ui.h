#pragma once
#include "engine/scene/object.h"

namespace turnsong {
using namespace engine;

// A small sign that the game is busy.
class SmallLoadingUI : public Component {
public:
    static void ShowLoading(bool hasBackground);
    static void HideLoading();

    Ref<Object> bg; // set in the template

private:
    static SmallLoadingUI& Instance();

    FIELDS(SmallLoadingUI, Component, bg)
};

}
