#include "game/screens/home/game_intro_controller.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"
#include "engine/store/resources.h"
#include "game/ads/ads_manager.h"
#include "game/core/storage_registry.h"

namespace turnsong {

static GameIntroStorage& Seen() { return StorageRegistry::Instance().GetGameIntroStorage(); }

// Pauses the video while the game is in the background.
void GameIntroController::Start() {
    object->game->onPause.Add(this, [this] {
        if (isPlaying) youtubeVideoPlayer->Pause();
    });
    object->game->onResume.Add(this, [this] {
        if (isPlaying) StartRoutine(PlayWhenVisible());
    });
}

void GameIntroController::Cover(bool isSeen) {
    isOpening = isSeen;
    gameIntroContainer->SetActive(isSeen);
    for (const auto& hidden : objectsDisableWhenPlay) hidden->SetActive(!isSeen);
}

// Builds for tests don't contain the videos.
static bool IsThere(const std::string& film) {
    return film.starts_with("http") || The<Resources>().Find<FilmFile>(film);
}

void GameIntroController::PreloadGameIntro() {
    if (!gameIntroDataConfig) return;
    const auto& films = gameIntroDataConfig->listGameIntroData;
    const auto film = std::ranges::find_if(
        films, [](const GameIntroData& one) { return !Seen().IsIntroSeen(one.url) && IsThere(one.url); });
    if (film == films.end()) return;
    currentIntro = film->url;
    Cover(true);
    youtubeVideoPlayer->startTime = film->startTime;
    youtubeVideoPlayer->endTime = film->endTime;
    youtubeVideoPlayer->object->Need<VideoPlayer>().source = film->url;
    youtubeVideoPlayer->Preload();
}

void GameIntroController::PlayGameIntro() {
    if (!isOpening || isPlaying) return;
    if (youtubeVideoPlayer->IsFailed()) return SkipGameIntro(); // not marked as seen, so the next start tries again
    isPlaying = true;
    StartRoutine(PlayWhenVisible());
    finishRoutine = StartRoutine(FinishGameIntro());
}

// Waits for the end of an ad, which may cover the screen when the game starts or resumes.
Routine GameIntroController::PlayWhenVisible() {
    co_yield Until{[] { return !AdsManager::ins || AdsManager::ins->IsFree(); }};
    if (!isPlaying) co_return;
    youtubeVideoPlayer->Play();
    Seen().SetIntroSeen(currentIntro);
}

// Uses the video's own time, because that stops while the video is paused.
Routine GameIntroController::FinishGameIntro() {
    co_yield Until{[this] { return youtubeVideoPlayer->GetTime() >= youtubeVideoPlayer->GetLength(); }};
    SkipGameIntro();
}

void GameIntroController::SkipGameIntro() {
    if (!isOpening) return;
    finishRoutine.Stop();
    isPlaying = false;
    youtubeVideoPlayer->Pause();
    Cover(false);
}

REGISTER(GameIntroData)
REGISTER(GameIntroDataConfig)
STAND_IN(GameIntroDataConfig, std::make_shared<GameIntroDataConfig>)
REGISTER(GameIntroController)

}
