#include "game/ui/widgets/number_running.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/base/text.h"
#include "game/core/text_utils.h"

namespace turnsong {

// Without a duration, or if both numbers are equal, it ends in the next frame.
void NumberRunning::startRun(double from, double to, float seconds, Callback<> done) {
    numFrom = from;
    numTo = to;
    onDone = std::move(done);
    isRunning = true;
    const double frames = seconds / std::max(The<Clock>().delta, 1e-6);
    step = frames > 0 ? std::trunc((to - from) / frames) : to - from;
    if (step == 0 && from != to) step = from < to ? 1 : -1;
}

void NumberRunning::Step() {
    if (!isRunning) return;
    isRunning = std::abs(numTo - numFrom) > std::abs(step);
    numFrom = isRunning ? numFrom + step : numTo;
    setText(prefix + (isDotFormat ? TextUtils::FormatThousands(numFrom) : ShowNumber(numFrom)) + suffix);
    if (!isRunning) Callback<>(std::exchange(onDone, nullptr))();
}

void NumberRunning::setText(const std::string& shown) {
    if (!text) text = object->Get<Label>();
    if (text) text->text = shown;
}

REGISTER(NumberRunning)

}
