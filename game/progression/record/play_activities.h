#pragma once
#include "game/progression/activity/game_activity.h"
#include "game/progression/record/match_recorder.h"

namespace turnsong {

// What filters see of a play that is over.
struct MatchRecordContext : IFilterContext {
    explicit MatchRecordContext(std::shared_ptr<const MatchRecorder> record) : Record(std::move(record)) {}

    std::shared_ptr<const MatchRecorder> Record;
};

// News of a play, with its record as it stands.
class PlayActivity : public GameActivity {
public:
    explicit PlayActivity(std::shared_ptr<const MatchRecorder> record) : Recorder(std::move(record)) {}

    const std::shared_ptr<const MatchRecorder> Recorder;

    std::unique_ptr<IFilterContext> Context() const override { return std::make_unique<MatchRecordContext>(Recorder); }
};

// A song was played to its end. It waits for somebody who wants it.
class FinishedGameActivity : public PlayActivity {
public:
    using PlayActivity::PlayActivity;
};

// A run was lost.
class LostGameActivity : public PlayActivity {
public:
    using PlayActivity::PlayActivity;
    bool DropIfUnhandled() const override { return true; }
};

// What is seen of a play that goes on. Filters of plays don't accept it.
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
