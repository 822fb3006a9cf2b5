#pragma once
#include "engine/base/asset.h"
#include "engine/base/clock.h"
#include <memory>
#include <string>
#include <vector>

namespace turnsong {
using namespace engine;

// Content that counts for a limited time: a wheel, a bonus, an event.
class TimedAsset : public Asset {
public:
    // "2026-12-31", "2026-12-31T23:59:59" in the player's own time, or with a "Z" in that of Greenwich. The end is no
    // longer part of it; an empty text is no limit.
    std::string startTime, endTime;

    // One whose times can't be read never runs, and the log says so once.
    bool IsRunning() const;

    // Those that run now, in their order.
    template<class T> static std::vector<std::shared_ptr<T>> Running(const std::vector<std::shared_ptr<T>>& all) {
        std::vector<std::shared_ptr<T>> running;
        for (const auto& each : all)
            if (each && each->IsRunning()) running.push_back(each);
        return running;
    }

    FIELDS(TimedAsset, Asset, startTime, endTime)
};

}
