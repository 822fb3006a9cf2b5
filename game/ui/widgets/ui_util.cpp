#include "game/ui/widgets/ui_util.h"
#include "engine/base/register.h"
#include "game/core/game_static.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"

namespace turnsong {

REGISTER(UiUtil)

void UiUtil::OpenStore() { GameStatic::openStore(); }

void UiUtil::NoticeAndOpenStore() {
    const auto translated = [](const char* english) {
        return TextTranslator::Instance().GetCurrentLanguageTextByContentDefault(english);
    };
    const auto openAndHide = [] {
        GameStatic::openStore();
        CommonPopup::ins->Hide();
    };
    CommonPopup::ins->Show(
        "",
        translated("Please rate 5 star and add your mod name in review. "
                   "We will try to add as soon as possible!"),
        {{translated("Yes"), {nullptr, openAndHide}}, {translated("No"), {nullptr, [] { CommonPopup::ins->Hide(); }}}},
        true);
}

}
