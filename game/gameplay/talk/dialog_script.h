#pragma once
#include "engine/base/record.h"
#include <string>
#include <vector>

namespace turnsong {
using namespace engine;

// One line of a dialogue.
struct DialogLine {
    std::string portrait;   // the speaker; "bf" is the player's side
    std::string expression; // the animation clip, or the list of pictures, that the portrait plays
    std::string text;
    std::string boxState; // a state of the box's animator
    std::string sound;    // the speaker's voice; empty for the default of the side

    FIELDS(DialogLine, NoBase, portrait, expression, text, boxState, sound)
};

// A dialogue. Its text has a line for each DialogLine:
//
//     :op:The lamp went out.
//     :bf:I know its tune.
//
// If all lines have a third colon, as in ":op:sad:The lamp went out.", the second part is the expression. A text that
// begins with "{" is JSON, which can set every field: {"dialogue": [{"portrait": "op", "text": ...}]}
struct DialogScript {
    std::vector<DialogLine> dialogue;

    // Lines that can't be read are logged with the script's name, and left out.
    static DialogScript Read(const std::string& text, const std::string& name);

    FIELDS(DialogScript, NoBase, dialogue)
};

}
