#include "game/catalogue/bpm_info.h"
#include "engine/base/register.h"
#include "engine/base/text.h"

namespace turnsong {

std::string BPMInfo::ToString() const {
    return engine::Format("BPMInfo: startTime = {}, endTime = {}, fromBpm = {}, toBpm = {}, curStepAtStartTime = {}, "
                          "curBeatAtStartTime = {}, curStepAtEndTime = {}, curBeatAtEndTime = {}",
                          startTime, endTime, fromBpm, toBpm, curStepAtStartTime, curBeatAtStartTime, curStepAtEndTime,
                          curBeatAtEndTime);
}

REGISTER(BPMInfo)

}
