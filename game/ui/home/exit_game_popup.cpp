#include "game/ui/home/exit_game_popup.h"
#include "engine/app/app.h"
#include "engine/base/register.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"

namespace turnsong {

void ExitGamePopup::Show() {
    const std::string question = TextTranslator::Instance().GetCurrentLanguageTextByContentDefault("Leave the game?");
    CommonPopup::ins->Ask("", question, {nullptr, [] { The<App>().Quit(); }});
}

REGISTER(ExitGamePopup)

}
