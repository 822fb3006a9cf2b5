#pragma once
#include "engine/base/random.h"
#include "engine/base/service.h"
#include <algorithm>
#include <array>
#include <string>

namespace turnsong {
using namespace engine;

// A made-up percentage for waits of unknown length. It grows by random steps, and stays below 100 until the end.
class LoadingPercent {
public:
    void Begin() { percent = 0; }
    void End() { percent = 100; }
    void Step() {
        constexpr std::array steps{0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 2, 3, 4, 5};
        if (percent >= 99) return;
        const int step = steps[std::size_t(The<Random>().Range(0, int(steps.size())))];
        percent = std::min(percent + step, 99);
    }
    std::string Text() const { return std::to_string(percent) + "%"; }

private:
    int percent = 0;
};

}
