#include "game/gameplay/stage/stage_show.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"
#include "engine/store/resources.h"
#include "engine/video/video.h"
#include "game/gameplay/music/youtube_video_player.h"
#include "game/gameplay/stage/map_data.h"
#include "game/gameplay/stage/words_to_read.h"
#include "game/gameplay/talk/dialog.h"

namespace turnsong {

constexpr float afterFilm = 1; // seconds that a video's last frame stays

void StageShow::UseScriptFor(const char* mode) {
    if (The<Resources>().Find<TextAsset>(script + mode)) script += mode;
}

void StageShow::Begin(Component& itsHost, Objects list, float delay, std::function<void()> then) {
    host = &itsHost;
    objects = std::move(list);
    for (const auto& object : objects)
        if (object) object->SetActive(false);
    onEnd = std::move(then);
    isRunning = true;
    isSkipped = false;
    playing = host->StartRoutine(PlayAll(delay));
}

Routine StageShow::PlayAll(float delay) {
    if (delay > 0) co_yield WaitSeconds(delay);
    for (std::size_t i = 0; i < objects.size(); ++i) co_yield PlayOne(objects[i]);
    isRunning = false;
    std::exchange(onEnd, nullptr)(); // which may begin another show
}

// How long an animation is shown: the length of its first clip, at the speed of its current state.
static float TimeOf(const Animator& animator) {
    if (!animator.controller) return 0;
    const auto& states = animator.controller->states;
    const auto first = std::ranges::find_if(states, [](const AnimatorState& state) { return bool(state.clip); });
    const AnimatorState* playing = animator.controller->Find(animator.StateName());
    const float speed = playing && playing->speed > 0 ? playing->speed : 1;
    return first == states.end() ? 0 : first->clip->Length() / speed;
}

Routine StageShow::PlayOne(Ref<Object> object) {
    if (!object) co_return;
    if (std::exchange(object->GetOrAdd<InGameAnimationControl>()->isPlayed, true)) {
        object->SetActive(false);
        co_return;
    }
    object->SetActive(true);
    if (auto animator = object->Get<Animator>()) {
        co_yield WaitSeconds(TimeOf(*animator));
        if (const auto* words = object ? object->Get<WordsToRead>() : nullptr) co_yield WaitSeconds(words->Pause());
    } else if (Ref<Dialog> talk = object->Get<Dialog>()) {
        talk->Load(script);
        co_yield Until{[&] { return !talk || !talk->object->IsActive(); }};
    } else if (Ref<YoutubeVideoPlayer> part = object->Get<YoutubeVideoPlayer>()) {
        part->Preload();
        co_yield Until{[&] { return !part || part->IsPreloaded(); }};
        if (part && !part->IsFailed()) {
            part->Play();
            co_yield WaitSeconds(float(part->GetLength()));
        }
    } else if (auto film = object->Get<VideoPlayer>()) {
        const Ref<VideoPlayer> player = film;
        // Shared, because the video may fail after a skip has ended this routine.
        const auto hasFailed = std::make_shared<bool>(false);
        player->onFailed.Add(player.Get(), [hasFailed] { *hasFailed = true; });
        player->Prepare();
        co_yield Until{[&] { return !player || player->IsReady() || *hasFailed; }};
        if (player && !*hasFailed) {
            player->Play();
            co_yield WaitSeconds(float(player->Length()) + afterFilm);
        }
    } else {
        LogError("Co animation null hoac khong hop le ({} has neither an animation, a talk nor a film to show)",
                 object->name);
    }
    if (object) object->SetActive(false);
}

void StageShow::Skip() {
    if (!isRunning) return;
    for (const auto& object : objects) {
        auto control = object ? object->GetOrAdd<InGameAnimationControl>() : nullptr;
        if (!control || control->isPlayed) continue;
        if (!control->canIgnore) break;
        control->isPlayed = true;
    }
    isSkipped = true;
    playing.Stop();
    playing = host->StartRoutine(PlayAll(0));
}

// Returns true for videos that are loaded elsewhere: that of the song itself, and those that the stage shows before or
// after the song.
static bool IsOfSong(const MapData& stage, const Object& film) {
    if (stage.videoPlayer && stage.videoPlayer->object == &film) return true;
    for (const auto& list : {stage.listStartAnimation, stage.listEndAnimation, stage.listLoseAnimation})
        if (std::ranges::find(list, Ref<Object>(&film)) != list.end()) return true;
    return false;
}

Routine PrepareFilms(Ref<MapData> stage) {
    if (stage->videoPlayer) stage->videoPlayer->Prepare(); // otherwise, opening it would delay the song's first frame
    const auto found = stage->object->GetAllBelow<YoutubeVideoPlayer>(true);
    const std::vector<Ref<YoutubeVideoPlayer>> films(found.begin(), found.end());
    for (const auto& film : films) {
        if (!film || film->isPlayed || IsOfSong(*stage, *film->object)) continue;
        const Vec3 scale = std::exchange(film->object->scale, Vec3()); // invisible while it loads
        film->object->SetActive(true);
        film->Preload();
        co_yield Until{[&] { return !film || film->IsPreloaded(); }};
        if (!film) continue;
        film->object->scale = scale;
        film->object->SetActive(film->isPlayed);
    }
}

REGISTER(InGameAnimationControl)

}
