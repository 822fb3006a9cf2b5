#include "engine/draw/particles.h"
#include "game/core/language.h"
#include "game/core/setting_controller.h"
#include "tests/support/player/new_player.h"

namespace turnsong {

using Setting = SettingController;

class StoredOptions : public NewPlayer {};

TEST_F(StoredOptions, AreOnAtFirst) {
    EXPECT_TRUE(Setting::isVibration() && Setting::IsShowRatingStatus() && Setting::TapAreaTransparentEnabled());
    EXPECT_EQ(Setting::TapAreaPositionSetting(), 1);
    EXPECT_EQ(Setting::Quality(), 2);
    EXPECT_FLOAT_EQ(Setting::PlayerSensitivity(), 2.7f);
    EXPECT_FLOAT_EQ(Setting::GetTimeNoteDelay(""), 0);
    EXPECT_FLOAT_EQ(Setting::GetTimeNoteDelay("bluetooth"), 400);
    Setting::IsShowHUD.Set(false);
    EXPECT_TRUE(Setting::IsShowFPS());
    EXPECT_FALSE(Setting::IsShowFPSStatus() || Setting::IsShowComboStatus()) << "hiding the HUD hides them, too";
}

TEST_F(StoredOptions, SetTheHeightOfTheTapArea) {
    const struct {
        int setting;
        float own, line;
    } cases[] = {{0, -999, -4.5f},  {1, -999, -2.9f}, {2, -999, -2},     {3, -999, -4.5f},
                 {3, -1.5f, -1.5f}, {3, -70, -5.6f},  {1, -1.5f, -2.9f}, {-8, -999, -4.5f}};
    for (const auto& [setting, own, line] : cases) {
        Setting::SetTapAreaPositionSetting(setting);
        Setting::SetCustomTapAreaPosition(own);
        EXPECT_FLOAT_EQ(Setting::TapAreaPosition(), line) << setting << " " << own;
    }
    Setting::SetTapAreaPositionSetting(3);
    GameConfig::CUSTOM_TAP_AREA_POSITION_ENABLE = 0;
    EXPECT_FLOAT_EQ(Setting::TapAreaPosition(), -4.5f);
}

TEST_F(StoredOptions, OutOfRangeAreClamped) {
    settings.SetInt("setting_quality", 99);
    settings.SetInt("setting_fps", -5);
    settings.SetInt("currentNoteDirection", 7);
    settings.SetFloat("player_sensitivity", 1e9f);
    settings.SetFloat("timeNoteDelay", -1e9f);
    EXPECT_EQ(Setting::Quality(), 3);
    EXPECT_EQ(Setting::FPS(), 30);
    EXPECT_EQ(Setting::CurrentNoteDirection(), 1);
    EXPECT_FLOAT_EQ(Setting::PlayerSensitivity(), 10);
    EXPECT_FLOAT_EQ(Setting::GetTimeNoteDelay(""), -1000);
}

TEST_F(StoredOptions, SetTheShareOfParticles) {
    Setting::SetQuality(0);
    EXPECT_FLOAT_EQ(Particles::share, 0.25f);
    settings.Delete("setting_quality");
    Setting::ApplySetting();
    EXPECT_FLOAT_EQ(Particles::share, 1);
}

TEST_F(StoredOptions, HaveDefaultsFromTheScreenAndTheSystem) {
    const struct {
        int screen, usual;
    } screens[] = {{60, 60}, {90, 90}, {144, 120}};
    for (const auto& [refreshRate, usual] : screens) {
        device.refreshRate = refreshRate;
        EXPECT_EQ(Setting::FPS(), usual);
    }
    const struct {
        const char* system;
        const char* chosen;
    } languages[] = {{"ja", "ja"}, {"zh-TW", "zh-CN"}, {"tlh", "en"}, {"kok-IN", "en"}, {"de-AT", "de"}};
    for (const auto& [system, chosen] : languages) {
        settings.Delete("CurrentLanguage");
        device.language = system;
        Setting::ApplySetting();
        EXPECT_EQ(Language::CurrentCode(), chosen);
    }
    device.language = "fr";
    Setting::ApplySetting();
    EXPECT_EQ(Language::CurrentCode(), "de") << "once stored, the language stays";
}

}
