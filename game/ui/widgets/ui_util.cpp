#include "game/ui/widgets/ui_util.h"
#include "engine/base/register.h"
#include "game/core/game_config.h"
#include "game/core/game_static.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"

namespace turnsong {

REGISTER(UiUtil)

void UiUtil::Start() { object->SetActive(!GameConfig::GAME_URL().empty()); }

void UiUtil::OpenStore() { GameStatic::openStore(); }

void UiUtil::NoticeAndOpenStore() {
    CommonPopup::ins->Ask("",
                          Translate("Please rate 5 star and add your mod name in review. "
                                    "We will try to add as soon as possible!"),
                          {ForEver(), GameStatic::openStore});
}

}
