#include "engine/base/log.h"
#include "game/debug/debug_music_timebar.h"
#include "game/gameplay/run/game_controller.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

class Music : public MusicController {
public:
    double time = 0;
    void SetTimePlayMusic(double seconds) override { time = seconds; }
    double GetCurrentTimePlay() const override { return time; }
    void DebugSeekNoteToTime(float) override {}
};

}

TEST(DebugMusicTimebar, SeeksToWhereTheHandleIsReleased) {
    Log log;
    Clock clock;
    Game game(clock);
    Provide<Log> providedLog(log);
    Provide<Game> providedGame(game);
    Input input;
    Provide<Input> providedInput(input);
    Music music;
    music.currentSong = std::make_unique<Song>();
    GameController run;
    run.musicController = &music;
    GameController::THIS = &run;

    Object& object = *game.root.AddNew("bar");
    Slider& slider = *object.Add<Slider>();
    DebugMusicTimebar& bar = *object.Add<DebugMusicTimebar>();
    bar.sliderTime = &slider;
    bar.txtTime = object.AddNew("time")->Add<Label>();
    bar.txtTimeLeft = object.AddNew("left")->Add<Label>();
    game.Frame(0.1);
    const auto release = [&] {
        input.touches = {{.phase = TouchPhase::Ended}};
        input.touches[0].taker.thingId = slider.thingId;
        game.Frame(0.1);
    };

    struct Case {
        float start, end, handle;
        const char *time, *left;
        double sentTo;
    };
    for (const Case& c : {Case{0, 120, 0.5f, "60", "01:00", 60}, Case{0, 120, 0.3333f, "39.9", "01:21", 39.996},
                          Case{10, 70, 0.5f, "30", "30", 40}, Case{0, 120, 1, "120", "00", 120}}) {
        music.currentSong->startTime = c.start;
        music.currentSong->endTime = c.end;
        slider.Set(0);
        slider.Set(c.handle);
        EXPECT_EQ(bar.txtTime->text, c.time);
        EXPECT_EQ(bar.txtTimeLeft->text, c.left);
        release();
        EXPECT_NEAR(music.time, c.sentTo, 0.001);
    }
    music.time = 7;
    release();
    EXPECT_EQ(music.time, 7) << "the handle wasn't moved";

    GameController::THIS = nullptr;
    slider.Set(0.1f);
    release();
    EXPECT_TRUE(log.Has("sliderTime value changed from 1 to 0.1"));
}

}
