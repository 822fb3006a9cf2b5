#include "game/ui/widgets/text_animation.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/base/text.h"
#include "engine/motion/tween.h"

namespace turnsong {

constexpr float letterTime = 0.05f; // seconds for each letter, including the letters of tags

void TextAnimation::Play(const std::string& text) {
    object->SetActive(true);
    The<Tweens>().Kill(this);
    textUI->text = text;
    textUI->shownLetters = -1;
    if (!isPlayAnimation) return Finish();
    const int letters = textUI->Letters();
    Animate(this, letterTime * float(FromUtf8(text).size()), [this, letters](float share) {
        if (textUI) textUI->shownLetters = int(share * float(letters));
    }).OnDone(this, [this] { Finish(); });
}

void TextAnimation::Finish() {
    if (!autoHideWhenFinish) return;
    Delayed(this, float(timeDisplayBeforeHide), [this] { textUI->text.clear(); });
}

REGISTER(TextAnimation)

}
