#include "game/screens/home/exit_game_popup.h"
#include "engine/app/app.h"
#include "engine/base/register.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"

namespace turnsong {

void ExitGamePopup::Show() {
    CommonPopup::ins->AskBeforeLoss(Translate("Leave the game?"), {ForEver(), [] { The<App>().Quit(); }});
}

REGISTER(ExitGamePopup)

}
