#include "game/debug/debug_panel.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "game/core/debug_console.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

REGISTER(DebugPanel)

static bool IsSong() { return GameController::THIS && GameController::THIS->hasStarted; }

void DebugPanel::Step() {
    if (!PlayerDataStore::IsDebugMode) panel->SetActive(false);
    handle->SetActive(PlayerDataStore::IsDebugMode && !panel->IsActive());
    if (panel->IsActive() && inSong->IsActive() != IsSong()) ShowTools(); // a song has started or ended
    const Vec2 screen = RectangleOf(*object).Size();
    dialog->kind = screen.x > screen.y ? LayoutKind::Row : LayoutKind::Column; // a wide screen is too low for a column
    dialog->object->Need<RectArea>().SetSize({576, 480});                      // the layout makes it longer if needed
}

void DebugPanel::Toggle() {
    panel->SetActive(!panel->IsActive());
    if (!panel->IsActive()) return;
    answer->text.clear();
    ShowTools();
}

void DebugPanel::ShowTools() {
    const bool isSong = IsSong();
    timeBar->SetActive(isSong);
    inSong->SetActive(isSong);
    commands->object->SetActive(!isSong);
    if (!isSong) ShowCommands();
}

void DebugPanel::ShowCommands() {
    const std::vector<std::string> help = DebugConsole::Instance().Help();
    commands->Show(int(help.size()), *command->object, {this, [this, help](Object& row, int i) {
                                                            const std::string& text = help[std::size_t(i)];
                                                            row.NeedBelow<Label>().text = text;
                                                            const std::string code = text.substr(0, text.find(':'));
                                                            row.Need<Button>().onClick.Set(this, [this, code] {
                                                                line->Set(code + " ");
                                                                line->Focus(true);
                                                            });
                                                        }});
}

void DebugPanel::RunLine() {
    const std::vector<Log::Line>& log = The<Log>().lines;
    const std::size_t before = log.size();
    bool isDone = DebugConsole::Instance().Run(line->text);
    for (std::size_t i = before; i < log.size(); ++i) isDone &= log[i].level != Log::Error;
    answer->text = isDone ? "done" : "";
    for (std::size_t i = before; i < log.size(); ++i) answer->text += "\n" + log[i].text;
    if (isDone) line->Set("");
}

}
