#include "game/screens/home/calibration/delay_panel.h"
#include "engine/base/register.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/screens/home/setting_screen.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

// ---- taps

void TapPad::Enable() {
    areKeysOwn = !GameController::THIS;
    if (areKeysOwn) The<Input>().SetLanePlaces({4, Vec2()});
}

void TapPad::Disable() {
    if (areKeysOwn) The<Input>().SetLanePlaces({});
}

void TapPad::Step() {
    for (const Touch& touch : The<Input>().touches)
        if (touch.IsOfLaneKey() && touch.phase == TouchPhase::Began) Tell(touch);
}

void TapPad::Tell(const Touch& touch) const { onTap.Invoke(std::max(The<Clock>().frameStart - touch.at, 0.0)); }

// ---- the delay

void DelayPanel::Enable() {
    wasMusicPlaying = AudioManager2::Instance().IsPlayingBGM();
    AudioManager2::Instance().PauseBGM();
}

void DelayPanel::Disable() {
    if (auto settings = The<Game>().Find<SettingScreen>()) settings->UpdateDelayTimeText();
    if (wasMusicPlaying) AudioManager2::Instance().PlayBGM();
}

float DelayPanel::StoredDelay() {
    return SettingController::GetTimeNoteDelay(SettingController::CurrentAudioOutputDeviceSelected);
}

void DelayPanel::StoreDelay(float milliseconds) {
    SettingController::SetTimeNoteDelay(milliseconds, SettingController::CurrentAudioOutputDeviceSelected);
}

REGISTER(TapPad)
REGISTER(DelayPanel)

}
