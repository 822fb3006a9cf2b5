#pragma once
#include "engine/base/record.h"
#include <string>
#include <vector>

namespace turnsong {
using namespace engine;

struct DialogLine {
    std::string portrait;   // the speaker; "bf" is the player's side
    std::string expression; // the animation clip, or the list of pictures, that the portrait plays
    std::string text;
    std::string boxState; // chooses the look of the speech box; see Dialog::animBoxState
    std::string sound;    // name of a voice in Dialog::listCustomSound; if empty, the usual voice of the speaker's side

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
