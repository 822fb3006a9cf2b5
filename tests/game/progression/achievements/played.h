#pragma once
#include "engine/base/json.h"
#include "game/progression/achievements/achievement_collection.h"
#include "game/progression/record/play_activities.h"
#include "tests/game/catalogue/session_test.h"

namespace turnsong {

// Checks achievements without playing: Play() makes the record of a play. The catalogue has three weeks with two songs
// each: a1, a2, b1 ...
class PlayedTest : public SessionTest {
protected:
    PlayedTest() { AddThreeWeeks(); }

    std::shared_ptr<MatchRecorder> Play(const std::string& song, GameMode mode = GameMode::FreePlay, int misses = 0) {
        const SongPtr played = TheLevel().GetSong(song);
        auto record = std::make_shared<MatchRecorder>(song, played->week, played->weekId, DifficultMode::normal);
        record->SetGameMode(mode);
        record->missCount = misses;
        record->isClearWeek = ModeOf(mode).isStory && song.ends_with('2');
        return record;
    }

    // Reads an asset from JSON, as in the content's files.
    template<class T> static std::shared_ptr<T> Read(const std::string& json) {
        auto asset = std::make_shared<T>();
        EXPECT_EQ(ReadJson(json, *asset), std::vector<std::string>());
        asset->name = "test";
        return asset;
    }
    static FilterPtr ReadFilter(const std::string& json) {
        const auto achievement = Read<GeneralAchievement>("{\"filters\": [" + json + "]}");
        achievement->filters.at(0)->SetAchievementId("test");
        return achievement->filters[0];
    }
    static bool Passes(const FilterPtr& filter, std::shared_ptr<MatchRecorder> record) {
        return filter->Check(MatchRecordContext(std::move(record)));
    }
    static std::string Ids(const Achievements& achievements) {
        std::string ids;
        for (const auto& each : achievements) ids += (ids.empty() ? "" : " ") + each->id;
        return ids;
    }
};

}
