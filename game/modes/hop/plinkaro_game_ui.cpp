#include "game/modes/hop/plinkaro_game_ui.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/motion/tween.h"
#include "game/core/objects/parts.h"
#include "game/gameplay/effects/text_score_bonus_effect.h"

namespace turnsong {

constexpr float popScale = 3, popTime = 0.15f;
constexpr int textOrder = 25;

void PlinkaroGameUI::ShowLoadingText() { Switch(loadingTextObj, true); }
void PlinkaroGameUI::HideLoadingText() { Switch(loadingTextObj, false); }

void PlinkaroGameUI::UpdateScoreUI(int score) {
    if (scoreText) scoreText->text = std::to_string(score);
}

void PlinkaroGameUI::UpdateProgressStar(float share) {
    if (progressStar) progressStar->sizeDelta.x = progressWidth * share;
}

void PlinkaroGameUI::UpdateStarUI(int count) {
    const Ref<Object> stars[] = {star1, star2, star3};
    for (int i = 0; i < 3; ++i) Switch(stars[i], count > i);
    if (count < 1 || count > 3 || !stars[count - 1]) return;
    Object& newest = *stars[count - 1];
    The<Tweens>().Kill(&newest);
    newest.scale = {};
    Sequence().Append(ScaleTo(newest, {popScale, popScale, popScale}, popTime)).Append(ScaleTo(newest, {1, 1, 1}, popTime));
}

void PlinkaroGameUI::PlayScoreBonusTextEffect(BonusState state, const std::string& text) {
    if (scoreBonusText) scoreBonusText->PlayEffectByState(state, text, "", textOrder);
}

REGISTER(PlinkaroGameUI)

}
