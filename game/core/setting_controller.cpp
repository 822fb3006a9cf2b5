#include "game/core/setting_controller.h"
#include "engine/base/service.h"
#include "engine/device/device.h"
#include "engine/draw/particles.h"
#include "engine/store/settings.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include <algorithm>

namespace turnsong {

constexpr float noHeight = -999;
constexpr float lowestLine = -5.6f, highestLine = 0; // what the camera sees, and where presses count
constexpr int leastFPS = 30;
constexpr std::array particleShares{0.25f, 0.5f, 1.0f, 1.5f}; // by quality
constexpr float usualSensitivity = 2.7f, leastSensitivity = 0.5f, mostSensitivity = 10;

static Settings& Store() { return The<Settings>(); }

static void SaveInt(const char* key, int value) {
    Store().SetInt(key, value);
    Store().Save();
}

static void SaveFloat(const char* key, float value) {
    Store().SetFloat(key, value);
    Store().Save();
}

// ---- notes and their line

int SettingController::CurrentNoteDirection() {
    return std::clamp(Store().GetInt("currentNoteDirection", GameConfig::DEFAULT_NOTE_DIRECTION), 0, 1);
}

void SettingController::SetCurrentNoteDirection(int direction) { SaveInt("currentNoteDirection", direction); }

int SettingController::TapAreaPositionSetting() {
    return std::clamp(Store().GetInt("tap_area_position", GameConfig::TAP_AREA_POS_SETTING), 0, 3);
}

void SettingController::SetTapAreaPositionSetting(int setting) { SaveInt("tap_area_position", setting); }

static float CustomTapAreaPosition() {
    if (GameConfig::CUSTOM_TAP_AREA_POSITION_ENABLE == 0) return noHeight;
    return Store().GetFloat("custom_tap_area_position", noHeight);
}

bool SettingController::HasCustomTapAreaPosition() { return CustomTapAreaPosition() != noHeight; }

void SettingController::SetCustomTapAreaPosition(float height) { SaveFloat("custom_tap_area_position", height); }

float SettingController::TapAreaPosition() {
    const int setting = TapAreaPositionSetting();
    if (setting == 3 && HasCustomTapAreaPosition()) return std::clamp(CustomTapAreaPosition(), lowestLine, highestLine);
    return setting == 1   ? GameConfig::LINE_POS_Y
           : setting == 2 ? GameConfig::LINE_POS_Y_HIGH
                          : GameConfig::LINE_POS_Y_LOW;
}

float SettingController::GetTimeNoteDelay(const std::string& output) {
    const float usual = output.empty() ? GameConfig::DEFAULT_LATENCY_TIME : GameConfig::DEFAULT_LATENCY_BLUETOOTH_TIME;
    const float most = float(GameConfig::MAX_LATENCY_AUDIO_TIME);
    return std::clamp(Store().GetFloat("timeNoteDelay" + output, usual), -most, most);
}

void SettingController::SetTimeNoteDelay(float milliseconds, const std::string& output) {
    Store().SetFloat("timeNoteDelay" + output, milliseconds);
}

// ---- the picture

int SettingController::maxFPS() { return std::max(The<Device>().refreshRate, leastFPS); }

int SettingController::FPS() {
    return std::clamp(Store().GetInt("setting_fps", GameConfig::DEFAULT_FPS), leastFPS, maxFPS());
}

void SettingController::SetFPS(int framesPerSecond) {
    SaveInt("setting_fps", framesPerSecond);
    The<Device>().frameRate = FPS();
}

int SettingController::Quality() {
    return std::clamp(Store().GetInt("setting_quality", GameConfig::DEFAULT_QUALITY_LEVEL), 0,
                      int(particleShares.size()) - 1);
}

static void ApplyQuality() { Particles::share = particleShares[std::size_t(SettingController::Quality())]; }

void SettingController::SetQuality(int level) {
    SaveInt("setting_quality", level);
    ApplyQuality();
}

float SettingController::PlayerSensitivity() {
    return std::clamp(Store().GetFloat("player_sensitivity", usualSensitivity), leastSensitivity, mostSensitivity);
}

void SettingController::SetPlayerSensitivity(float factor) { SaveFloat("player_sensitivity", factor); }

// ---- the start

// Languages are compared without their countries: who reads any Chinese gets ours.
void SettingController::SettingDefaultLanguage() {
    if (Language::IsChosen()) return;
    const std::string language = The<Device>().language.substr(0, 2);
    const auto& codes = GameConfig::LANGUAGES_CODE;
    const auto found = std::ranges::find(codes, language, [](const std::string& code) { return code.substr(0, 2); });
    Language::SetCurrent(found == codes.end() ? Language::ENGLISH : int(found - codes.begin()));
}

void SettingController::ApplySetting() {
    SettingDefaultLanguage();
    The<Device>().arePulsesOn = isVibration();
    ApplyQuality();
    The<Device>().frameRate = FPS();
}

}
