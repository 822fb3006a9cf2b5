#include "game/modes/challenge/challenge_achievement_detail.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/debug_log.h"
#include "game/core/objects/parts.h"
#include "game/flow/scene_controller.h"
#include "game/flow/watch_ad.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/tab_controller.h"
#include "game/ui/widgets/toast_manager.h"
#include "game/ui/widgets/ui_object_utils.h"
#include <algorithm>

namespace turnsong {

REGISTER(ChallengeAchievementDetail)

// ---- display

std::array<ChallengeAchievementDetail::Tab, 4> ChallengeAchievementDetail::Tabs() const {
    return {{{GameMode::FreePlay, noteDownButton},
             {GameMode::FreePlayNoteUp, noteUpButton},
             {GameMode::PlinkaroFreePlay, plinkaroButton},
             {GameMode::FreePlayShottingGame, shootingGameButton}}};
}

void ChallengeAchievementDetail::Show(ChallengePtr shownChallenge, std::shared_ptr<ChallengeAchievement> shown) {
    challenge = std::move(shownChallenge);
    achievement = std::move(shown);
    txtTitle->text = achievement->Title();
    txtDescription->text = achievement->Description();
    Switch(adsIcon, IsSolvedByAd());
    UiObjectUtils::ShowPicture(*imgIcon, achievement->songFilter->Icon());
    playButton->isInteractable = achievement->GetSong() != nullptr;
    object->SetActive(true);

    const std::vector<GameMode> modes = achievement->GameModes();
    for (const auto& [mode, header] : Tabs()) header->object->SetActive(std::ranges::find(modes, mode) != modes.end());
    Select(modes.front());
    const Ref<Object> difficulties[] = {gameDificultModeEasy, gameDificultModeNormal, gameDificultModeHard,
                                        gameDificultModeHell};
    for (int i = 0; i < 4; ++i) Switch(difficulties[i], i == int(achievement->difficultMode));
}

void ChallengeAchievementDetail::Select(GameMode selected) {
    chosenMode = selected;
    for (const auto& [mode, header] : Tabs()) header->setActive(mode == selected);
}

// ---- starting the task

// While an event runs, only the event offers the songs of its weeks.
static bool IsOnlyInEvent(const Song& song) {
    const auto offered = *TheLevel().SongsOf(GameMode::Challenge);
    return std::ranges::find(offered, song.id, &Song::id) == offered.end();
}

void ChallengeAchievementDetail::OnPlayButtonClicked() {
    if (IsOnlyInEvent(*achievement->GetSong()))
        return ToastManager::Instance().showToast(
            Translate("Until the event ends, you can only sing this song there!"));
    if (!IsSolvedByAd()) return PlayChallenge();
    DebugLog::Log("REQUIRE ADS!!!");
    WatchAdFor({this, [this] { PlayChallenge(); }});
    AnalyticsEventHub::ChallengeEvents.OnWatchAdsToPlay(challenge->id, achievement->id);
}

void ChallengeAchievementDetail::PlayChallenge() {
    if (!playButton->isInteractable) return; // the song is already loading
    playButton->isInteractable = false;
    TheLevel().gameModeChallenge = chosenMode;
    AudioManager2::Instance().StopBGM();
    object->NeedAbove<SceneController>().EnterSong({.song = achievement->GetSong(),
                                                    .mode = GameMode::Challenge,
                                                    .play = {.ownDifficulty = achievement->difficultMode},
                                                    .isShowAdsBeforeScene = !IsSolvedByAd()});
    PlayingChallenge::Instance().Set(challenge, achievement);
    AnalyticsEventHub::ChallengeEvents.OnStartedChallenge(challenge->id, achievement->id);
}

}
