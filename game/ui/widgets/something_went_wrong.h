#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// A panel that tells what is in the way, until it is closed. The text comes translated.
class SomethingWentWrong : public Component {
public:
    Ref<Label> txtContent; // set in the scene

    void ShowWarning(const std::string& text);
    void Hide();

private:
    FIELDS(SomethingWentWrong, Component, txtContent)
    OPERATIONS(Hide)
};

}
