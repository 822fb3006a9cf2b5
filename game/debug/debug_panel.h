#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"
#include "engine/ui/list_view.h"

namespace turnsong {
using namespace engine;

// Tools for testers, over every screen while debug mode is on: an input line for the debug console, a list of its
// commands, and during a song a bar that jumps to any part of it.
class DebugPanel : public Component {
public:
    // ---- set in the template
    Ref<Object> handle, panel; // `handle` opens and closes `panel`
    Ref<Layout> dialog;
    Ref<TextField> line;
    Ref<Label> answer; // what the last command wrote to the log
    Ref<ListView> commands;
    TemplateWith<"Button"> command; // a row of `commands`: a button that writes its command into `line`
    Ref<Object> timeBar, inSong;    // shown during a song; `inSong` replaces the list of commands

    void Toggle();
    void RunLine();

protected:
    void Step() override;

private:
    void ShowTools(); // shows the bar during a song, otherwise the commands
    void ShowCommands();

    FIELDS(DebugPanel, Component, handle, panel, dialog, line, answer, commands, command, timeBar, inSong)
    OPERATIONS(Toggle, RunLine)
};

}
