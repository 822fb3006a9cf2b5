#pragma once
#include "engine/base/asset.h"
#include "engine/base/clock.h"
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace turnsong {
using namespace engine;

// Reads a time as content files write it, "2026-12-31" or "2026-12-31T23:59:59". This is local time, or UTC if a "Z"
// follows. Returns local time, or nullopt if the text isn't a time.
std::optional<Date> ReadMoment(std::string text);

// Content that is available for a limited time: a wheel, a bonus, an event.
class TimedAsset : public Asset {
public:
    // See ReadMoment. The end is exclusive. An empty text means no limit.
    std::string startTime, endTime;

    // Returns false if a time can't be read, and logs that once.
    bool IsRunning() const;

    // Returns the assets that are available now, in the same order.
    template<class Ptr> static std::vector<Ptr> Running(const std::vector<Ptr>& all) {
        std::vector<Ptr> running;
        for (const auto& each : all)
            if (each && each->IsRunning()) running.push_back(each);
        return running;
    }

    FIELDS(TimedAsset, Asset, startTime, endTime)
};

}
