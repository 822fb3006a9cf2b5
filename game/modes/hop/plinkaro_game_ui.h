#pragma once
#include "engine/ui/controls.h"
#include "game/core/judgements.h"

namespace turnsong {
using namespace engine;

class TextScoreBonusEffect;

// The display over the road: progress of the song, and collected stars.
class PlinkaroGameUI : public Component {
public:
    // set in the template; any may be null
    Ref<TextScoreBonusEffect> scoreBonusText;
    Ref<Label> scoreText;
    Ref<RectArea> progressStar;
    Ref<Object> star1, star2, star3;
    Ref<Object> loadingTextObj;
    float progressWidth = 1165; // width of the progress bar at the end of the song, in units

    void Show() { object->SetActive(true); }
    void Hide() { object->SetActive(false); }
    void ShowLoadingText();
    void HideLoadingText();
    void UpdateScoreUI(int score);
    void UpdateProgressStar(float share);
    void UpdateStarUI(int count); // with an animation for the newest one
    void PlayScoreBonusTextEffect(BonusState, const std::string& text);

private:
    FIELDS(PlinkaroGameUI, Component, scoreBonusText, scoreText, progressStar, star1, star2, star3, loadingTextObj,
           progressWidth)
    OPERATIONS(Show, Hide, ShowLoadingText, HideLoadingText, UpdateScoreUI, UpdateProgressStar, UpdateStarUI)
};

}
