#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Lets the player enter a name of 4 to 15 letters, digits and spaces.
class PlayerNamePopup : public Component {
public:
    Ref<TextField> nameField; // set in the template

    Callback<> onClose;                        // called when the popup closes, whether a name was saved or not
    Signal<std::string> ChangePlayerNameEvent; // raised when a name was saved

    void SaveName(); // saves the name and closes the popup, unless the name is too short

protected:
    void Enable() override;
    void Start() override;
    void Disable() override { onClose(); }

private:
    void SanitizeName();

    std::string savedName; // the player's name when the popup was last opened

    FIELDS(PlayerNamePopup, Component, nameField)
    OPERATIONS(SaveName)
};

}
