#include "game/ui/widgets/game_counter.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include <algorithm>

namespace turnsong {

REGISTER(GameCounterEvent)
REGISTER(GameCounter)

void GameCounter::Start() {
    if (progressBar) progressBar->fillAmount = 0;
}

void GameCounter::SetCount(float value) {
    currentCount = value;
    if (counterText)
        counterText->text = prefixCounterText + ShowNumber(currentCount + offsetCountDisplay) + afterFixCounterText;
    if (!progressBar) return;
    if (minCount < maxCount)
        progressBar->fillAmount = std::clamp((currentCount - minCount) / (maxCount - minCount), 0.0f, 1.0f);
    else progressBar->object->SetActive(false);
}

void GameCounter::Count(float delta) {
    SetCount(currentCount + delta);
    const float count = currentCount;
    for (const GameCounterEvent& event : listEvents) {
        if (count < event.countMin || count > event.countMax) continue;
        if (event.trigger) event.trigger->Trigger();
        return;
    }
}

}
