#include "engine/device/device.h"
#include "engine/ui/controls.h"
#include "engine/ui/scroll.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/progression/achievements/mode_locker.h"
#include "game/progression/achievements/unlockable_mode.h"
#include "tests/content/screens.h"

namespace turnsong {

static void OpenWithAllWays(Stage& stage) {
    for (const GameMode mode : AllModes())
        if (const std::string_view flag = ModeOf(mode).remoteKey; !flag.empty())
            stage.app.analytics.SetValue(std::string(flag), "1");
    OpenHub(stage);
}

static const ModuleScreens screens{
    {"home",
     [](Stage& stage) {
         StorageRegistry::Instance().GetGameIntroStorage().SetIntroSeen("films/opening");
         stage.Load("scenes/Home");
         stage.Run(1.2);
     }},
    {"home asks about ads",
     [](Stage& stage) {
         StorageRegistry::Instance().GetGameIntroStorage().SetIntroSeen("films/opening");
         GameConfig::IS_GDPR_ENABLE = 1;
         GameConfig::PRIVACY_POLICY_URL = "https://example.com/{}";
         stage.Load("scenes/Home");
         stage.Run(1.2);
     }},
    {"mode select",
     [](Stage& stage) {
         stage.Load("scenes/ModeSelect5");
         stage.Run(1.2);
     }},
    {"hub", OpenHub},
    {"hub with all ways to play", OpenWithAllWays},
    {"hub below",
     [](Stage& stage) {
         OpenWithAllWays(stage);
         stage.Find<ScrollView>("ways")->SetPosition({0, 1});
         stage.Run(0.2);
     }},
    {"hub with ways that just opened",
     [](Stage& stage) {
         TheLevel().SetWeekCompleteStatus(GameMode::StoryMode, UnlockableMode::Of(GameMode::TwoZorbel).UnlockWeek(),
                                          true);
         OpenWithAllWays(stage);
         stage.Find<ScrollView>("ways")->SetPosition({0, 1});
         stage.Run(0.2);
     }},
    {"what a locked way asks for",
     [](Stage& stage) {
         OpenWithAllWays(stage);
         stage.Find<Button>("others/duel")->Click();
         stage.Run(0.5);
     }},
    {"name", [](Stage& stage) { OpenFromHub(stage, "player/name"); }},
    {"picture", [](Stage& stage) { OpenFromHub(stage, "player/picture"); }},
    {"settings", [](Stage& stage) { OpenFromHub(stage, "settings"); }},
    {"last settings",
     [](Stage& stage) {
         OpenFromHub(stage, "settings");
         stage.Find<ScrollView>("Settings/screen/column/list")->SetPosition({0, 1});
         stage.Run(0.2);
     }},
    {"wireless headphones",
     [](Stage& stage) {
         OpenFromHub(stage, "settings");
         stage.Find<Button>("rows/wireless")->Click();
         stage.Find<ScrollView>("Settings/screen/column/list")->SetPosition({0, 0.66f});
         stage.Run(0.5);
     }},
    {"settings for testers",
     [](Stage& stage) {
         PlayerDataStore::IsDebugMode = true;
         OpenFromHub(stage, "settings");
         PlayerDataStore::IsDebugMode = false; // hides the pen at the edge, a button for testers only
         stage.Find<ScrollView>("Settings/screen/column/list")->SetPosition({0, 1});
         stage.Run(0.2);
     }},
    {"languages",
     [](Stage& stage) {
         OpenFromHub(stage, "settings");
         stage.Find<Button>("language")->Click();
         stage.Run(0.5);
     }},
    {"late sound by a click",
     [](Stage& stage) {
         OpenFromHub(stage, "settings");
         stage.Find<Button>("by click")->Click();
         stage.Run(2.9);
         stage.Tap("field");
         stage.Find<Button>("offset/more")->Click();
         stage.Run(0.4);
     }},
    {"late sound by a song",
     [](Stage& stage) {
         OpenFromHub(stage, "settings");
         stage.Find<Button>("by song")->Click();
         stage.Run(0.5);
         stage.Tap("column/start");
         for (int i = 0; i < 8; ++i) stage.Run(1), stage.Tap("column/touch");
     }},
    {"height of the line",
     [](Stage& stage) {
         OpenFromHub(stage, "settings");
         stage.Find<Button>("own line")->Click();
         stage.Run(0.5);
     }},
    {"a way that is closed",
     [](Stage& stage) {
         PlayerDataStore::IsLoginBonusPopupShown = true;
         stage.Load("scenes/ModeSelect5");
         stage.Find<ModeLocker>("others/challenge")->ShowLockedWarning();
         stage.Run(0.5);
     }},
};

}
