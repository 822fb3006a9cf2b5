#include "game/ui/widgets/time_count_down.h"
#include "engine/base/register.h"
#include "game/core/time_utils.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

void TimeCountDown::Start() {
    if (!text) text = object->Get<Label>();
    if (!prefixTxt.empty()) translatedPrefix = Translate(prefixTxt);
    if (!endTxt.empty()) translatedEnd = Translate(endTxt);
    if (isRunning) RefreshText(); // StartRun was called earlier, and has shown the time without these texts
    else if (time > 0) StartRun(int(time), onFinish, onTick);
}

void TimeCountDown::StartRun(int seconds, Callback<bool> finish, Callback<int> tick) {
    time = float(seconds);
    lastUpdateTime = The<Clock>().Real();
    isRunning = updateTextFlag = true;
    RefreshText();
    onFinish = std::move(finish);
    onTick = std::move(tick);
    lastWholeSecond = seconds;
}

void TimeCountDown::Stop() { isRunning = false; }

void TimeCountDown::setText(const std::string& shown) {
    if (text) text->text = shown;
}

void TimeCountDown::Step() {
    if (isRunning && time < 0) {
        isRunning = false;
        const Callback<bool> finish = onFinish; // a copy, because the call may start another countdown
        finish(true);
    }
    const double now = The<Clock>().Real();
    if (!isRunning || now < lastUpdateTime + updateInterval) return;
    time -= float(now - lastUpdateTime);
    lastUpdateTime = now;
    if (WholeSecond() < lastWholeSecond) {
        lastWholeSecond = WholeSecond();
        onTick(lastWholeSecond);
    }
    RefreshText();
}

void TimeCountDown::RefreshText() {
    if (!updateTextFlag) return;
    const std::string shown = isTimeFormat ? TimeUtils::FormatDuration(WholeSecond()) : std::to_string(WholeSecond());
    setText(translatedPrefix + shown + translatedEnd);
}

REGISTER(TimeCountDown)

}
