#pragma once
#include "game/progression/activity/game_activity.h"
#include "game/progression/record/match_recorder.h"

namespace turnsong {

// The data of a finished play, for filters.
struct MatchRecordContext : IFilterContext {
    explicit MatchRecordContext(std::shared_ptr<const MatchRecorder> record) : Record(std::move(record)) {}

    std::shared_ptr<const MatchRecorder> Record;
};

// An activity about a play. `Recorder` is the play's own record, and keeps changing while the play goes on.
class PlayActivity : public GameActivity {
public:
    explicit PlayActivity(std::shared_ptr<const MatchRecorder> record) : Recorder(std::move(record)) {}

    const std::shared_ptr<const MatchRecorder> Recorder;

    std::unique_ptr<IFilterContext> Context() const override { return std::make_unique<MatchRecordContext>(Recorder); }
};

// A song was played to its end. The activity waits until there is a handler.
class FinishedGameActivity : public PlayActivity {
public:
    using PlayActivity::PlayActivity;
};

class LostGameActivity : public PlayActivity {
public:
    using PlayActivity::PlayActivity;
    bool DropIfUnhandled() const override { return true; }
};

// The data of a play that is still running, for filters. A PlayFilter doesn't accept it.
struct ChallengeLiveRecord : IFilterContext {
    explicit ChallengeLiveRecord(std::shared_ptr<const MatchRecorder> record) : Record(std::move(record)) {}

    std::shared_ptr<const MatchRecorder> Record;
};

// Something was hit or missed in a challenge.
class MatchProgressActivity : public PlayActivity {
public:
    using PlayActivity::PlayActivity;
    std::unique_ptr<IFilterContext> Context() const override { return std::make_unique<ChallengeLiveRecord>(Recorder); }
};

}
