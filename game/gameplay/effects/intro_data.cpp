#include "game/gameplay/effects/intro_data.h"
#include "engine/base/register.h"
#include "engine/draw/drawable.h"
#include "engine/motion/tween.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

constexpr float previewStep = 0.5f; // seconds

Routine IntroData::Begin(float stepTime) { return StartRoutine(Steps(stepTime, true)); }

void IntroData::Preview() { StartRoutine(Steps(previewStep, false)); }

Routine IntroData::Steps(float stepTime, bool isLastFading) {
    const struct {
        Ref<Object> picture;
        std::shared_ptr<Sound> sound;
    } steps[] = {{nullptr, intro3Clip}, {readySprite, intro2Clip}, {setSprite, intro1Clip}, {goSprite, introGoClip}};
    for (const auto& [picture, sound] : steps) {
        Show(picture);
        AudioManager2::Instance().PlaySFX(sound);
        for (Drawable* drawn : picture ? picture->GetAllBelow<Drawable>() : std::vector<Drawable*>()) {
            The<Tweens>().Kill(drawn);
            drawn->color.a = 1;
            if (isLastFading || picture != goSprite) FadeTo(*drawn, 0, stepTime).SetEase(fade);
        }
        co_yield WaitSeconds(stepTime);
    }
    if (isLastFading) object->SetActive(false);
}

void IntroData::Show(const Ref<Object>& shown) {
    for (const auto& picture : {readySprite, setSprite, goSprite})
        if (picture) picture->SetActive(picture == shown);
}

REGISTER(IntroData)

}
