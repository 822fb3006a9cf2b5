#include "game/core/setting_controller.h"
#include "engine/base/service.h"
#include "engine/device/device.h"
#include "engine/draw/particles.h"
#include "game/core/language.h"
#include <algorithm>

namespace turnsong {

// The judgement line can be seen and touched between these heights, in world units.
constexpr float lowestLine = -5.6f, highestLine = 0;
constexpr int minFPS = 30;
constexpr std::array particleShares{0.25f, 0.5f, 1.0f, 1.5f}; // factor for the number of particles, by quality level
constexpr float minSensitivity = 0.5f, maxSensitivity = 10;

// ---- notes and their line

int SettingController::CurrentNoteDirection() { return std::clamp(NoteDirectionOption(), 0, 1); }

int SettingController::TapAreaPositionSetting() { return std::clamp(TapAreaOption(), 0, 3); }

float SettingController::CustomTapAreaPosition() {
    return GameConfig::CUSTOM_TAP_AREA_POSITION_ENABLE == 0 ? noHeight : CustomTapArea();
}

bool SettingController::HasCustomTapAreaPosition() { return CustomTapAreaPosition() != noHeight; }

float SettingController::TapAreaPosition() {
    const int setting = TapAreaPositionSetting();
    if (setting == 3 && HasCustomTapAreaPosition()) return std::clamp(CustomTapAreaPosition(), lowestLine, highestLine);
    return setting == 1   ? GameConfig::LINE_POS_Y
           : setting == 2 ? GameConfig::LINE_POS_Y_HIGH
                          : GameConfig::LINE_POS_Y_LOW;
}

std::string SettingController::OutputInUse() {
    return GameConfig::ADJUST_LATENCY_ENABLE >= 1 && The<Device>().hasBluetoothOutput ? "bluetooth" : "";
}

float SettingController::GetTimeNoteDelay(const std::string& output) {
    const float most = float(std::max(GameConfig::MAX_LATENCY_AUDIO_TIME, 0));
    return std::clamp(output.empty() ? OwnNoteDelay() : NoteDelay(output), -most, most);
}

// ---- graphics and steering

int SettingController::maxFPS() { return std::max(The<Device>().refreshRate, minFPS); }

int SettingController::FPS() { return std::clamp(FPSOption(), minFPS, maxFPS()); }

void SettingController::SetFPS(int framesPerSecond) {
    FPSOption.Set(framesPerSecond);
    The<Device>().frameRate = FPS();
}

int SettingController::Quality() { return std::clamp(QualityOption(), 0, int(particleShares.size()) - 1); }

static void ApplyQuality() { Particles::share = particleShares[std::size_t(SettingController::Quality())]; }

void SettingController::SetQuality(int level) {
    QualityOption.Set(level);
    ApplyQuality();
}

static float Choosable(float sensitivity) { return std::clamp(sensitivity, minSensitivity, maxSensitivity); }
float SettingController::PlayerSensitivity() { return Choosable(Sensitivity()); }
void SettingController::SetPlayerSensitivity(float wanted) { Sensitivity.Set(Choosable(wanted)); }

// ---- the start

static std::string WithoutCountry(const std::string& code) { return code.substr(0, code.find_first_of("-_")); }

// Languages are compared without their countries: any variant of Chinese selects the only one that the game has.
void SettingController::SettingDefaultLanguage() {
    if (Language::IsChosen()) return;
    const auto& codes = GameConfig::LANGUAGES_CODE;
    const auto found = std::ranges::find(codes, WithoutCountry(The<Device>().language), WithoutCountry);
    Language::SetCurrent(found == codes.end() ? Language::ENGLISH : int(found - codes.begin()));
}

void SettingController::ApplyToDevice() {
    The<Device>().isVibrationOn = isVibration();
    The<Device>().hasBluetoothOutput = HasWirelessHeadphones();
}

void SettingController::ApplySetting() {
    SettingDefaultLanguage();
    ApplyToDevice();
    ApplyQuality();
    The<Device>().frameRate = FPS();
}

}
