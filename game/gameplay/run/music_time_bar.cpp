#include "game/gameplay/run/music_time_bar.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/core/player_data_store.h"
#include "game/core/time_utils.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

void MusicTimeBar::Start() {
    if (sliderTime) sliderTime->Set(0);
    if (txtTimeLeft) txtTimeLeft->text = "00:00";
    if (txtTime) txtTime->object->SetActive(PlayerDataStore::IsDebugMode);
    if (buttonSkipTime) buttonSkipTime->object->SetActive(false);
}

void MusicTimeBar::Step() {
    const GameController* game = GameController::THIS.Get();
    if (!game || !game->isPlaying()) return;
    const MusicController& music = *game->musicController;
    const float start = music.currentSong->startTime, length = music.currentSong->endTime - start;
    const float time = float(music.GetCurrentTimePlay()) - start;
    if (length <= 0) return;
    if (txtTimeLeft) txtTimeLeft->text = TimeUtils::FormatClock(int(std::ceil(length - time)));
    if (txtTime) txtTime->text = ShowNumber(std::trunc(time * 10) / 10);
    if (sliderTime) sliderTime->Set(time / length);
}

void MusicTimeBar::OnBtnSkipTimeClick() {
    if (GameController::THIS) GameController::THIS->SkipTime(timeSkip);
}

REGISTER(MusicTimeBar)

}
