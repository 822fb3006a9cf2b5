#include "game/ui/loading/alpha_loading.h"
#include "game/ui/loading/scene_loading.h"
#include "game/ui/loading/scene_loading_icon.h"
#include "game/ui/loading/small_loading_ui.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/toast_manager.h"
#include "tests/content/screens.h"

namespace turnsong {

static const ModuleScreens screens{
    {"question",
     [](Stage& stage) {
         stage.Load("scenes/Home");
         CommonPopup::ins->Show("Leave the song?", "What you have sung so far is lost.",
                                {{Translate("Yes"), nullptr}, {Translate("No"), nullptr}}, true);
         stage.Run(1);
     }},
    {"long question",
     [](Stage& stage) {
         stage.Load("scenes/Home");
         CommonPopup::ins->ShowWithIcon(
             "",
             "<color=#f54900>gId: turnsong\nsId: slowboat</color>\n\n" +
                 Format(Translate("{0} can't be fetched: there is no room left on this device."), "Slow Boat"),
             CommonPopup::ins->iconNoWifi,
             {{Translate("Try again"), nullptr}, {Translate("OK"), nullptr}, {Translate("Contact Us"), nullptr}}, false);
         stage.Run(1);
     }},
    {"long message with answers",
     [](Stage& stage) {
         stage.Load("scenes/Home");
         std::string text;
         for (int i = 0; i < 60; ++i) text += "many words ";
         CommonPopup::ins->ShowWithIcon("", text, CommonPopup::ins->iconNoWifi,
                                        {{Translate("OK"), nullptr},
                                         {Translate("Contact Us"), nullptr},
                                         {Translate("Try again"), nullptr},
                                         {"Go home", nullptr}},
                                        false);
         stage.Run(1);
     }},
    {"notice",
     [](Stage& stage) {
         stage.Load("scenes/Home");
         ToastManager::Instance().showToast(Translate("No ads or network is not available, please try again later"));
         stage.Run(2); // it rises towards the upper edge
     }},
    {"loading",
     [](Stage& stage) {
         SceneLoading::Instance().StartLoading();
         SceneLoading::Instance().ShowCustomLoadingTextWithSkipButton("Loading song from cached...45%", nullptr, true);
         stage.Run(0.6);
     }},
    {"loading that can be left",
     [](Stage& stage) {
         SceneLoading::Instance().StartLoading();
         SceneLoading::Instance().ShowCustomLoadingText("Downloading Slow Boat...42% of 12.5MB");
         SceneLoading::Instance().OfferToLeave({});
         stage.Run(0.6);
     }},
    {"loading with icons",
     [](Stage& stage) {
         SceneLoadingIcon::Instance().StartLoading();
         stage.Run(1);
     }},
    {"waiting",
     [](Stage& stage) {
         stage.Load("scenes/Home");
         AlphaLoading::StartLoading(0.3f);
         stage.Run(0.6);
     }},
    {"busy",
     [](Stage& stage) {
         stage.Load("scenes/Home");
         SmallLoadingUI::ShowLoading(true);
         stage.Run(0.6);
     }},
};

}
