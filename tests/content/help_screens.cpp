#include "engine/ui/controls.h"
#include "engine/ui/long_text_field.h"
#include "engine/ui/scroll.h"
#include "game/core/game_config.h"
#include "game/flow/mode_select_controller.h"
#include "game/screens/help/submit_panels.h"
#include "tests/content/screens.h"

namespace turnsong {

static void OpenHelp(Stage& stage, const char* button = nullptr) {
    GameConfig::PRIVACY_POLICY_URL = "http://127.0.0.1/privacy";
    OpenHub(stage);
    ModeSelectController::ins->ShowPage("Help");
    stage.Run(0.5);
    if (!button) return;
    stage.Tap(button);
    stage.Run(2);
}

static const ModuleScreens screens{
    {"way to support",
     [](Stage& stage) {
         stage.app.analytics.SetValue("ISCLLAPI", "1"); // as ./serve sets it
         OpenHub(stage);
         stage.Find<ScrollView>("ways")->SetPosition({0, 0.4f});
         stage.Run(0.2);
     }},
    {"support", [](Stage& stage) { OpenHelp(stage); }},
    {"support with pages elsewhere",
     [](Stage& stage) {
         GameConfig::FACEBOOK_URL = GameConfig::DISCORD_URL = GameConfig::TIKTOK_URL = GameConfig::YOUTUBE_URL =
             "http://127.0.0.1/";
         OpenHelp(stage);
     }},
    {"moving into the cloud", [](Stage& stage) { OpenHelp(stage, "move"); }},
    {"question before the move into the cloud",
     [](Stage& stage) {
         OpenHelp(stage, "move");
         stage.Tap("dialog/move");
         stage.Run(0.5);
     }},
    {"bringing back", [](Stage& stage) { OpenHelp(stage, "bring back"); }},
    {"news by e-mail", [](Stage& stage) { OpenHelp(stage, "news"); }},
    {"end of the news",
     [](Stage& stage) {
         OpenHelp(stage, "news");
         const GetUserInformationResponse known{"lotte.lampe@home.org", true};
         stage.Find<SubmitEmailUI>()->Show(std::make_shared<GetUserInformationResponse>(known));
         stage.Run(0.1);
     }},
    {"a message", [](Stage& stage) { OpenHelp(stage, "write"); }},
    {"a message without an address",
     [](Stage& stage) {
         OpenHelp(stage, "write");
         stage.Tap("dialog/send");
         stage.Run(1);
     }},
    {"kinds of messages",
     [](Stage& stage) {
         OpenHelp(stage, "write");
         stage.Find<LongTextField>()->Set(
             "The lantern burns out too soon when I sing with my left thumb alone, and then "
             "it takes some time until it is seen again.\nThank you!");
         stage.Tap("kind");
         stage.Run(0.2);
     }},
};

}
