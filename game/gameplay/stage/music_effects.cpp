#include "game/gameplay/stage/music_effects.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/draw/drawable.h"
#include "engine/motion/tween.h"
#include "engine/scene/game.h"

namespace turnsong {

constexpr const char* echoName = "echo";
constexpr float barStep = 0.2f; // share of the way to its new height that a bar moves at each update

// ---- echoes

void EchoFX::Step() {
    spawnTimer += float(object->game->clock.delta);
    if (spawnTimer <= timeBtwSpawns) return;
    SpawnEcho();
    spawnTimer = 0;
}

void EchoFX::SpawnEcho() {
    Object* const echo = GetEchoObject();
    const Sprite* shown = echo ? subject->Get<Sprite>() : nullptr;
    if (!shown) return;
    echo->SetWorldPosition(subject->WorldPosition());
    echo->scale = subject->scale;
    Sprite& sprite = echo->Need<Sprite>();
    sprite.color = colorChange;
    sprite.picture = shown->picture;
    if (material) echo->GetOrAdd<Tint>()->material = material;
    if (scaleTarget != -1) ScaleTo(*echo, {scaleTarget, scaleTarget, scaleTarget}, timeExist);
    FadeTo(sprite, 0, timeExist).OnDone(this, [this, echo = Ref<Object>(echo)] {
        if (echo) echoPool.ReleaseAndSetActive(*echo, false);
    });
}

Object* EchoFX::GetEchoObject() {
    if (!subject) return nullptr;
    if (Object* free = echoPool.Get(true)) return free;
    Object* const echo = Instantiate(*subject, subject->parent);
    echo->name = echoName;
    if (auto* sprite = echo->Get<Sprite>()) --sprite->sortingOrder; // behind the subject
    echoPool.AddInUse(*echo);
    return echo;
}

void EchoFX::RemoveFrom(Object& copy) {
    for (EchoFX* trail : copy.GetAllBelow<EchoFX>(true)) {
        std::vector<Object*> echoes;
        if (trail->subject && trail->subject->parent)
            for (const auto& child : trail->subject->parent->children)
                if (child->name.starts_with(echoName)) echoes.push_back(child.get());
        for (Object* echo : echoes) echo->DestroyNow();
        trail->DestroyNow();
    }
}

// ---- bars

void SpectrumEffects::Start() {
    auto* analyser = object->game->Find<SoundAnalyser>();
    if (!analyser) return; // there is no music in a preview of the stage
    analyser->Listen(this, [](double) { LogInfo("Beat!!!"); }, [this](const auto& spectrum) { OnSpectrum(spectrum); });
}

void SpectrumEffects::OnSpectrum(std::span<const float> spectrum) {
    for (std::size_t i = 0; i < std::min(spectrum.size(), cubeList.size()); ++i) {
        if (!cubeList[i]) continue;
        Vec3& scale = cubeList[i]->scale;
        scale = {width, scale.y + (spectrum[i] * height - scale.y) * barStep, width};
    }
}

REGISTER(EchoFX)
REGISTER(SpectrumEffects)

}
