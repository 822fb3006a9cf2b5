#pragma once
#include "engine/base/record.h"
#include <string>
#include <vector>

namespace turnsong {
using namespace engine;

// What somebody says until the player reads on.
struct DialogLine {
    std::string portrait;   // who speaks; "bf" is the player's side
    std::string expression; // which clip his portrait plays, and which of its lists of pictures
    std::string text;
    std::string boxState; // how the box looks, as its animator calls it
    std::string sound;    // his voice, if it isn't the usual one of his side

    FIELDS(DialogLine, NoBase, portrait, expression, text, boxState, sound)
};

// A conversation, as a text with a line for each of theirs:
//
//     :op:The lamp went out.
//     :bf:I know its tune.
//
// If all of them have one colon more, ":op:sad:The lamp went out.", the second part is the expression. A text that
// begins with "{" is JSON, which can tell all that a line has: {"dialogue": [{"portrait": "op", "text": ...}]}
struct DialogScript {
    std::vector<DialogLine> dialogue;

    // What can't be read is logged with the script's name, and left out.
    static DialogScript Read(const std::string& text, const std::string& name);

    FIELDS(DialogScript, NoBase, dialogue)
};

}
