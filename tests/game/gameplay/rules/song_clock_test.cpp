#include "engine/base/random.h"
#include "game/gameplay/rules/song_clock.h"
#include <gtest/gtest.h>

namespace turnsong {

// Plays a minute of sound on a device that reports its position only every `step` seconds, with some frames that take
// longer. WorstError() returns the clock's largest distance from the sound, in seconds. The first second and the time
// until 100 ms after a stall don't count.
struct Playback {
    double step = 0.021, frame = 1 / 60.0;
    double stallAt = -1, stall = 0; // the sound stops at `stallAt` for `stall` seconds

    double WorstError() {
        engine::Random random(7);
        SongClock clock;
        double worst = 0, now = 0, last = 0;
        while (now < 60) {
            const double length = frame + (random.Unit() < 0.02f ? random.Range(0.005f, 0.03f) : 0);
            now += length;
            const double sound = now < stallAt ? now : std::max(stallAt, now - stall);
            clock.Follow(step > 0 ? std::floor(sound / step) * step : sound, length);
            EXPECT_GE(clock.time, last);
            last = clock.time;
            const bool isSettled = now > 1 && (now < stallAt || now > stallAt + stall + 0.1);
            if (isSettled) worst = std::max(worst, std::abs(clock.time - sound));
        }
        return worst;
    }
};

TEST(SongClock, StaysWithinAMillisecondOfTheSound) {
    for (double frame : {1 / 30.0, 1 / 60.0, 1 / 120.0, 1 / 144.0}) {
        EXPECT_LT(Playback{.frame = frame}.WorstError(), 0.001) << frame;
        EXPECT_LT((Playback{.step = 0, .frame = frame}.WorstError()), 0.001) << frame;
    }
}

TEST(SongClock, RecoversWithin100msWhenTheSoundStalls) {
    EXPECT_LT((Playback{.step = 0, .stallAt = 30, .stall = 0.03}.WorstError()), 0.001);
    EXPECT_LT((Playback{.stallAt = 30, .stall = 0.03}.WorstError()), 0.01);
}

TEST(SongClock, FollowsJumpsAtOnceAndStopsWithTheSound) {
    SongClock clock;
    clock.SetTo(10);
    clock.Follow(10.016, 0.016);
    clock.Follow(70, 0.016);
    EXPECT_DOUBLE_EQ(clock.time, 70);
    clock.Follow(20, 0.016);
    EXPECT_DOUBLE_EQ(clock.time, 20);
    for (int i = 0; i < 1000; ++i) clock.Follow(20, 0.016);
    EXPECT_NEAR(clock.time, 20, SongClock::leap + 0.02);
    const double stopped = clock.time;
    clock.Follow(20, 0.016);
    EXPECT_EQ(clock.time, stopped) << "the notes would tremble";
}

}
