#include "game/gameplay/effects/touch_effect.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/service.h"

namespace turnsong {

static void Fire(const TouchEffect::Triggers& triggers, int index) {
    if (std::size_t(index) < triggers.size() && triggers[std::size_t(index)]) triggers[std::size_t(index)]->Trigger();
}

static void FireForLane(const TouchEffect::Triggers& triggers, int lane) {
    Fire(triggers, lane % 4 + (triggers.size() == 8 ? 4 * The<Random>().Range(0, 2) : 0));
}

void TouchEffect::Play(int lane) {
    if (particle) {
        SetColorId(lane % 4);
        for (Particles* part : particle->object->GetAllBelow<Particles>()) {
            if (part != particle.Get() && !part->playsAtOnce) continue; // waits for a trigger
            part->Clear();
            part->Play();
        }
    }
    FireForLane(listTrigger, lane);
}

void TouchEffect::PlayLongStart(int lane) { FireForLane(listTriggerLongStart, lane); }
void TouchEffect::PlayLongEnd(int lane) { FireForLane(listTriggerLongEnd, lane); }
void TouchEffect::Stop(int index) { Fire(listTriggerStop, index); }

void TouchEffect::SetEffectDirection(bool isFlipped) {
    if (particle) particle->object->scale = {1, isFlipped ? -1.0f : 1.0f, 1};
}

void TouchEffect::SetColorId(int lane) {
    if (particle && std::size_t(lane) < colorLane.size()) particle->color = colorLane[std::size_t(lane)];
}

REGISTER(TouchEffect)

}
