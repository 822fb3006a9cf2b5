#include "game/gameplay/stage/stage_show.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"
#include "engine/video/video.h"

namespace turnsong {

constexpr float afterFilm = 1; // seconds that a film's last picture stays

void StageShow::Begin(Component& itsHost, Objects list, float delay, std::function<void()> then) {
    host = &itsHost;
    objects = std::move(list);
    for (const auto& object : objects)
        if (object) object->SetActive(false);
    onEnd = std::move(then);
    isRunning = true;
    playing = host->StartRoutine(PlayAll(delay));
}

Routine StageShow::PlayAll(float delay) {
    if (delay > 0) co_yield WaitSeconds(delay);
    for (std::size_t i = 0; i < objects.size(); ++i) co_yield PlayOne(objects[i]);
    isRunning = false;
    std::exchange(onEnd, nullptr)(); // which may begin another show
}

Routine StageShow::PlayOne(Ref<Object> object) {
    if (!object) co_return;
    if (std::exchange(object->GetOrAdd<InGameAnimationControl>()->isPlayed, true)) {
        object->SetActive(false);
        co_return;
    }
    object->SetActive(true);
    if (auto animator = object->Get<Animator>()) {
        const std::string state = animator->StateName();
        const AnimatorState* playing = animator->controller ? animator->controller->Find(state) : nullptr;
        co_yield WaitSeconds(animator->ClipLength(state) / (playing && playing->speed > 0 ? playing->speed : 1));
    } else if (auto film = object->Get<VideoPlayer>()) {
        const Ref<VideoPlayer> player = film;
        const auto hasFailed = std::make_shared<bool>(false); // which may turn out after a skip
        player->onFailed.Add(player.Get(), [hasFailed] { *hasFailed = true; });
        player->Prepare();
        co_yield Until{[&] { return !player || player->IsReady() || *hasFailed; }};
        if (player && !*hasFailed) {
            player->Play();
            co_yield WaitSeconds(float(player->Length()) + afterFilm);
        }
    } else {
        LogError("{} has neither an animation nor a film to show", object->name);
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
    playing.Stop();
    playing = host->StartRoutine(PlayAll(0));
}

REGISTER(InGameAnimationControl)

}
