#include "game/screens/home/calibration/setting_adjust_latency_audio.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/base/text.h"
#include "engine/draw/renderer.h"
#include "engine/scene/game.h"
#include "game/core/objects/parts.h"
#include "game/core/setting_controller.h"
#include "game/screens/home/setting_screen.h"

namespace turnsong {

constexpr float fall = 350;    // units a second
constexpr float cycle = 2;     // seconds from click to click
constexpr float lowest = -150; // height at which the note disappears, before it covers the text
constexpr float outOfSight = 9999;

// ---- the note and its click

void SettingAdjustLatencyAudioController::Wake() {
    audioSource->isLooping = true;
    pad->onTap.Add(this, [this](double ago) {
        if (audioSource->IsPlaying()) OnClickButtonTouchNote(HeightAt(audioSource->Time() - ago));
    });
}

// Returns a sound that is as long as a cycle and contains one click. It is played in a loop, and its position is the
// time of the animation. The click is played slightly before the note reaches the line, as the music of songs is.
std::shared_ptr<Sound> SettingAdjustLatencyAudioController::MakeCycle() const {
    const float lead = GameConfig::DELAY_TIME_PLAY_MUSIC + GameConfig::DELAY_TIME_CUSTOM_DEFAULT;
    const float travel = defaultNoteTransform->position.y / fall;
    auto sound = std::make_shared<Sound>();
    if (clip) sound->rate = clip->rate, sound->channels = clip->channels;
    const auto samples = [&](float seconds) { return std::size_t(seconds * float(sound->rate)) * sound->channels; };
    sound->Samples().resize(samples(cycle));
    if (!clip) return sound;
    const std::size_t begin = samples(std::max(travel - lead, 0.0f));
    std::copy_n(clip->Samples().begin(), std::min(clip->Samples().size(), sound->Samples().size() - begin),
                sound->Samples().begin() + std::ptrdiff_t(begin));
    return sound;
}

float SettingAdjustLatencyAudioController::HeightAt(double seconds) const {
    return defaultNoteTransform->position.y - fall * float(std::fmod(seconds + cycle, cycle));
}

void SettingAdjustLatencyAudioController::Enable() {
    DelayPanel::Enable();
    audioSource->clip = MakeCycle(); // not in Wake, because it needs a child's position
    ResetMeasurement();
    OnClickButtonStart();
}

void SettingAdjustLatencyAudioController::Disable() {
    if (audioSource) audioSource->Stop(); // already destroyed if the scene is closing
    DelayPanel::Disable();
}

void SettingAdjustLatencyAudioController::ResetMeasurement() {
    audioSource->Stop();
    noteTransform->position = defaultNoteTransform->position;
    lineTouchTransform->position = {0, outOfSight, 0};
    latencyOffset = StoredDelay();
    ShowOffset();
}

void SettingAdjustLatencyAudioController::OnClickButtonStart() {
    Switch(startButton, false);
    audioSource->Play();
}

// Places the note where it has to be when the frame becomes visible on the screen.
void SettingAdjustLatencyAudioController::Step() {
    if (!audioSource->IsPlaying()) return;
    noteTransform->position.y = HeightAt(audioSource->Time() + The<Renderer>().displayLatency);
    noteTransform->SetActive(noteTransform->position.y > lowest);
}

// ---- taps

void SettingAdjustLatencyAudioController::OnClickButtonTouchNote(float height) {
    const float step = float(GameConfig::ADJUST_LATENCY_TIME_STEP);
    const float early = step * std::nearbyint(height * 1000 / fall / step);
    lineTouchTransform->position = {0, std::nearbyint(early * fall / 1000), 0};
    offsetTimeTouchText->text = ShowNumber(early == 0 ? 0 : -early) + "ms";
}

// ---- the latency that is set

void SettingAdjustLatencyAudioController::ChangeOffset(int steps) {
    const float most = float(GameConfig::MAX_LATENCY_AUDIO_TIME);
    latencyOffset = std::clamp(latencyOffset + float(steps * GameConfig::ADJUST_LATENCY_TIME_STEP), -most, most);
    ShowOffset();
}

void SettingAdjustLatencyAudioController::OnClickButtonResetOffsetTime() {
    latencyOffset = SettingController::CurrentAudioOutputDeviceSelected.empty()
                        ? GameConfig::DEFAULT_LATENCY_TIME
                        : GameConfig::DEFAULT_LATENCY_BLUETOOTH_TIME;
    ShowOffset();
}

void SettingAdjustLatencyAudioController::ShowOffset() {
    lineTransform->position = {0, -latencyOffset * fall / 1000, 0};
    offsetTimeText->text = ShowNumber(latencyOffset) + "ms";
}

void SettingAdjustLatencyAudioController::OnClickButtonDone() {
    StoreDelay(latencyOffset);
    object->SetActive(false);
}

// ---- the dialog after a song

// Opens the settings first: they select the audio output whose delay the panel measures.
void RecommendAdjustLatencyDialog::OnClickYes() {
    auto* screen = The<Game>().Find<SettingScreen>(true);
    auto* click = The<Game>().Find<SettingAdjustLatencyAudioController>(true);
    if (!screen || !click) return End();
    settings = screen->object;
    panel = click->object;
    settings->SetActive(true);
    panel->SetActive(true);
    Advance();
    Switch(buttonYes, false);
    Switch(buttonNo, false);
    Switch(buttonContinue, true);
}

// The settings were only opened for the panel, so they close with it.
void RecommendAdjustLatencyDialog::Step() {
    Dialog::Step();
    if (!panel || panel->IsActive()) return;
    settings->SetActive(false);
    End();
}

REGISTER(SettingAdjustLatencyAudioController)
REGISTER(RecommendAdjustLatencyDialog)

}
