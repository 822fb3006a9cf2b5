#pragma once
#include "engine/base/log.h"
#include "engine/device/analytics.h"
#include "engine/device/device.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/session.h"
#include <gtest/gtest.h>

namespace turnsong {

// A test with a player who has never played. It is 10:30:59 UTC on 25 December 2026, and the player's time zone is
// seven hours ahead. Provides only the services that stored data needs.
class NewPlayer : public testing::Test, public Session {
protected:
    NewPlayer();
    ~NewPlayer() override;

    std::string EventId() const override { return eventId; }
    std::vector<SongEntry> SongEntries() const override { return songs; }

    void PassHours(double hours) { clock.Advance(hours * 3600); }

    std::string eventId;
    std::vector<SongEntry> songs{{"a", "w1"}, {"b", "w1"}, {"c", "w2"}};

    Clock clock;
    Log log;
    Settings settings;
    Device device;
    Analytics analytics;
    TemporaryFolder folder;
    Files files{folder};

private:
    Provide<Clock> providedClock{clock};
    Provide<Log> providedLog{log};
    Provide<Settings> providedSettings{settings};
    Provide<Device> providedDevice{device};
    Provide<Analytics> providedAnalytics{analytics};
    Provide<Files> providedFiles{files};
    Provide<Session> providedSession{*this};
};

}
