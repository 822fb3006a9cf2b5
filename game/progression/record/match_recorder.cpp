#include "game/progression/record/match_recorder.h"
#include "engine/base/text.h"

namespace turnsong {

std::string MatchRecorder::ToString() const {
    return Format("accuracy: {0}, miss {1}, rating {2}, date {3}, difficulty {4}, week {5}, game mode {6}, "
                  "clear week {7}, "
                  "song id {8}, pressed lane {9}, try week {10}",
                  accuracy, missCount, rating, StoreDate(date), NameOf(difficulty), week, NameOf(GetGameMode()),
                  isClearWeek, songId, CountPressedLanes(), isTryWeek);
}

}
