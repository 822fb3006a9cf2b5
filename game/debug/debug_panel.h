#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"
#include "engine/ui/list_view.h"

namespace turnsong {
using namespace engine;

// Testers' tools, over every screen while debug mode is on: a line for the commands of the debug console, a list of them,
// and in a song a bar that leads to any part of it.
class DebugPanel : public Component {
public:
    // ---- set in the template
    Ref<Object> handle, panel; // the first one opens and closes the second
    Ref<Layout> dialog;
    Ref<TextField> line;
    Ref<Label> answer; // what the last command wrote to the log
    Ref<ListView> commands;
    std::shared_ptr<Template> command; // its row, a button: it writes the command on the line
    Ref<Object> timeBar, inSong;       // shown in a song, the second one instead of the commands

    void Toggle();
    void RunLine();

protected:
    void Step() override;

private:
    void ShowTools(); // those for where the game is
    void ShowCommands();

    FIELDS(DebugPanel, Component, handle, panel, dialog, line, answer, commands, command, timeBar, inSong)
    OPERATIONS(Toggle, RunLine)
};

}
