#pragma once
#include "game/progression/activity/game_activity.h"
#include "game/progression/record/match_recorder.h"

namespace turnsong {

// What filters see of a play that is over.
struct MatchRecordContext : IFilterContext {
    explicit MatchRecordContext(std::shared_ptr<const MatchRecorder> record) : Record(std::move(record)) {}

    std::shared_ptr<const MatchRecorder> Record;
};

// News of a song that was played to its end. It waits for somebody who wants it.
class FinishedGameActivity : public GameActivity {
public:
    explicit FinishedGameActivity(std::shared_ptr<const MatchRecorder> record) : Recorder(std::move(record)) {}

    const std::shared_ptr<const MatchRecorder> Recorder;

    std::unique_ptr<IFilterContext> Context() const override { return std::make_unique<MatchRecordContext>(Recorder); }
};

// News of a lost run.
class LostGameActivity : public GameActivity {
public:
    explicit LostGameActivity(std::shared_ptr<const MatchRecorder> record) : Recorder(std::move(record)) {}

    const std::shared_ptr<const MatchRecorder> Recorder;

    std::unique_ptr<IFilterContext> Context() const override { return std::make_unique<MatchRecordContext>(Recorder); }
    bool DropIfUnhandled() const override { return true; }
};

}
