#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// A panel with a warning, which stays until it is closed. Callers have to translate the text.
class SomethingWentWrong : public Component {
public:
    Ref<Label> txtContent; // set in the template

    void ShowWarning(const std::string& text);
    void Hide();

private:
    FIELDS(SomethingWentWrong, Component, txtContent)
    OPERATIONS(Hide)
};

}
