#include "engine/base/random.h"
#include "engine/sound/output_clock.h"
#include <cmath>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// Speakers that fetch a block when the last one is used up, a little later than they should.
class Speakers {
public:
    Speakers(OutputClock& clock, double block, int burst) : clock(clock), block(block), burst(burst) {}

    double Truth(double now) const { return now - stalled; } // seconds of sound that were heard by then
    void Stall(double seconds) { stalled += seconds; }       // nothing is heard for that long

    void PlayUntil(double now) {
        for (double due; (due = fetched + stalled) <= now;) {
            const double late = random.Range(0.0f, 0.0008f);
            for (int i = 0; i < burst; ++i, fetched += block) clock.Ask(due + late, fetched, fetched + block);
        }
    }

private:
    OutputClock& clock;
    double block, stalled = 0, fetched = 0;
    int burst;
    Random random;
};

}

TEST(OutputClock, StaysWithinAMillisecondAndRecoversFromHitches) {
    const struct {
        double frame, block;
        int burst;
    } cases[] = {
        {1 / 60.0, 0.021, 1},
        {1 / 120.0, 0.021, 1},
        {1 / 60.0, 512 / 48000.0, 1},
        {1 / 60.0, 512 / 48000.0, 2},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << 1 / c.frame << " Hz, blocks of " << c.block * c.burst);
        OutputClock clock;
        Speakers speakers(clock, c.block, c.burst);
        Random random(7);
        double now = 0, told = 0, calmSince = 0;
        for (int frame = 0; now < 60; ++frame) {
            double length = c.frame * random.Range(0.97f, 1.03f);
            if (frame % 50 == 30) length += random.Range(0.005f, 0.03f); // the game hangs, the sound continues
            if (frame % 50 == 49) {
                speakers.Stall(random.Range(0.005f, 0.03f)); // the sound hangs, the game continues
                calmSince = now + 0.1;
            }
            now += length;
            speakers.PlayUntil(now);
            const double next = clock.At(now);
            ASSERT_GE(next, told) << "runs back at " << now;
            if (now > calmSince && now > 0.2) {
                ASSERT_NEAR(next, speakers.Truth(now), 0.001) << "at " << now;
                ASSERT_NEAR(next - told, length, 0.001) << "jumps at " << now;
            }
            told = next;
        }
    }
}

TEST(OutputClock, CountsHowOftenTheSoundHasStopped) {
    OutputClock clock;
    Speakers speakers(clock, 512 / 48000.0, 1);
    for (int stops = 0; stops < 3; ++stops) {
        speakers.PlayUntil(stops * 10 + 9);
        EXPECT_EQ(clock.Underruns(), stops);
        speakers.Stall(0.02);
    }
    clock.ChangeOutput();
    speakers.Stall(1);
    speakers.PlayUntil(40);
    EXPECT_EQ(clock.Underruns(), 0) << "a change of the output is no stop";
    OutputClock calm;
    for (int i = 0; i < 10'000; ++i) calm.Ask(i * 0.01 + (i % 7 == 0 ? 0.008 : 0), i * 0.01, (i + 1) * 0.01);
    EXPECT_EQ(calm.Underruns(), 0) << "late requests are no stops";
}
