#include "game/debug/debug_music_timebar.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "game/core/time_utils.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

REGISTER(DebugMusicTimebar)

namespace {

// A part of the music, in seconds.
struct Span {
    double start, length;
};

std::optional<Span> RunningSong() {
    const auto& run = GameController::THIS;
    if (!run || !run->musicController || !run->musicController->currentSong) return {};
    const Song& song = *run->musicController->currentSong;
    return Span{song.startTime, song.endTime - song.startTime};
}

}

void DebugMusicTimebar::Start() {
    sliderTime->onChanged.Add(this, [this] { ShowTimes(); });
    lastSliderValue = sliderTime->value;
}

// Places the handle at the song's current time.
void DebugMusicTimebar::Enable() {
    const auto song = RunningSong();
    if (!song || song->length <= 0) return;
    const double time = GameController::THIS->musicController->GetCurrentTimePlay();
    sliderTime->value = lastSliderValue = Clamp01(float((time - song->start) / song->length));
    sliderTime->Show();
    ShowTimes();
}

void DebugMusicTimebar::Step() {
    for (const Touch& touch : The<Input>().touches)
        if (touch.IsOver() && touch.taker.thingId == sliderTime->thingId) Release();
}

void DebugMusicTimebar::ShowTimes() {
    const auto song = RunningSong();
    if (!song) return;
    const double position = song->length * sliderTime->value;
    if (txtTime) txtTime->text = ShowNumber(std::trunc(position * 10) / 10);
    if (txtTimeLeft) txtTimeLeft->text = TimeUtils::FormatClock(int(std::ceil(song->length - position)));
}

void DebugMusicTimebar::Release() {
    const float value = sliderTime->value;
    if (value == lastSliderValue) return;
    LogInfo("sliderTime value changed from {} to {}", lastSliderValue, value);
    lastSliderValue = value;
    ShowTimes();
    if (const auto song = RunningSong()) GameController::THIS->SeekToTime(float(song->start + song->length * value));
}

}
