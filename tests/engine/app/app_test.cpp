#include "engine/base/register.h"
#include "engine/scene/template.h"
#include "engine/store/files.h"
#include "engine/ui/controls.h"
#include "tests/support/stage.h"
#include <SDL.h>
#include <gtest/gtest.h>
#include <thread>

namespace engine {
namespace {

class Lamp : public Component {
public:
    std::shared_ptr<Sound> sound;
    Ref<Label> caption;
    bool isLit = false;

    void Toggle() {
        isLit = !isLit;
        object->GetOrAdd<SoundSource>()->PlayOneShot(sound);
        caption->text = isLit ? "It is <color=#ffd54a>light</color>" : "It is dark";
        FadeTo(*caption, isLit ? 1.0f : 0.5f, 0.5f);
        ScaleTo(*object, isLit ? Vec3(1.5f, 1.5f, 1) : Vec3(1, 1, 1), 0.5f).SetEase(Ease::OutBack);
    }

    FIELDS(Lamp, Component, sound, caption)
    OPERATIONS(Toggle)
};
REGISTER(Lamp)

Stage::Options WithTestContent() {
    Stage::Options options;
    options.content = {"tests/engine/app/content"};
    return options;
}

TEST(App, OpensASceneTakesATapAndSavesAScreenshot) {
    Stage stage("scenes/Room", WithTestContent());
    const Image32 before = stage.app.renderer.TakePicture(stage.game);
    stage.Tap("switch");
    stage.Run(1);
    EXPECT_TRUE(stage.Find<Lamp>()->isLit);
    EXPECT_FLOAT_EQ(stage.Find<Lamp>()->object->scale.x, 1.5f);
    EXPECT_TRUE(stage.Logged("scenes/Room/children/1/Lamp: there is no Sound sounds/click"));
    EXPECT_GT(stage.Find<Lamp>()->sound->Length(), 0) << "a missing sound is replaced with silence";
    const Image32 after = stage.app.renderer.TakePicture(stage.game);
    EXPECT_NE(before.pixels, after.pixels);
    const TemporaryFolder folder;
    stage.SavePicture(folder / "room.png");
    EXPECT_TRUE(std::filesystem::exists(folder / "room.png"));
}

TEST(App, ANewSceneFreesThePicturesOfTheLastOne) {
    Stage stage("scenes/Room", WithTestContent());
    const std::weak_ptr<Picture> lamp = stage.Find<Sprite>("lamp")->picture;
    const auto hall = std::make_shared<Template>();
    hall->object = std::make_unique<Object>("hall");
    stage.app.resources.Add("scenes/Hall", hall);
    stage.Load("scenes/Hall");
    stage.Run(0.1);
    EXPECT_TRUE(lamp.expired());
    stage.Load("scenes/Room");
    stage.Load("scenes/Hall");
    EXPECT_EQ(stage.app.scenes.ActiveName(), "Hall");
}

TEST(App, ThrowsWithoutADisplay) {
    ::unsetenv("SDL_VIDEODRIVER");
    ::setenv("DISPLAY", ":77", true);
    ::setenv("WAYLAND_DISPLAY", "nowhere", true);
    EXPECT_THROW(App({}), std::runtime_error);
}

TEST(App, NoFramesPassWhileTheWindowIsMinimised) {
    ::setenv("SDL_VIDEODRIVER", "dummy", true);
    ::setenv("SDL_AUDIODRIVER", "dummy", true);
    App app({});
    const auto tell = [](SDL_WindowEventID what) {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = what;
        SDL_PushEvent(&event);
    };
    std::string told;
    app.game.onPause.Add(ForEver(), [&] {
        told += "away at " + std::to_string(app.clock.frame);
        std::thread([&] {
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            tell(SDL_WINDOWEVENT_RESTORED);
        }).detach();
    });
    app.game.onResume.Add(ForEver(), [&] {
        told += ", back at " + std::to_string(app.clock.frame);
        app.Quit();
    });
    app.game.onEnd.Add(ForEver(), [&] {
        if (app.clock.frame == 2) tell(SDL_WINDOWEVENT_MINIMIZED);
    });
    app.Run();
    EXPECT_EQ(told, "away at 2, back at 2");
}

// A display can have a lower rate in other resolutions.
TEST(App, TheFrameRateIsThatOfTheDesktop) {
    ::setenv("SDL_VIDEODRIVER", "dummy", true);
    ::setenv("SDL_AUDIODRIVER", "dummy", true);
    App app({});
    const int usual = app.device.refreshRate;
    const SDL_DisplayMode slower{.w = 300, .h = 500, .refresh_rate = 24};
    SDL_SetWindowDisplayMode(app.renderer.Window(), &slower); // only used while a window fills the screen
    app.game.onEnd.Add(ForEver(), [&] { app.Quit(); });
    app.Run();
    EXPECT_EQ(app.device.refreshRate, usual);
}

TEST(App, AWindowOpensAsThePlayerLeftIt) {
    ::setenv("SDL_VIDEODRIVER", "dummy", true);
    ::setenv("SDL_AUDIODRIVER", "dummy", true);
    const TemporaryFolder data;
    const auto open = [&](int width, int height, bool isInWideSong) {
        App app({.isSizeKept = true, .data = data});
        const Vec2 size = ScreenSize();
        app.game.onEnd.Add(ForEver(), [&] {
            SDL_SetWindowSize(app.renderer.Window(), width, height);
            app.device.isLandscape = isInWideSong;
            app.renderer.FollowOrientation();
            app.Quit();
        });
        app.Run();
        return size;
    };
    const Vec2 first = open(300, 500, false);
    EXPECT_NEAR(first.x / first.y, 9 / 16.0, 0.01);
    EXPECT_EQ(open(350, 600, true), Vec2(300, 500));
    EXPECT_EQ(open(1, 1, false), Vec2(350, 600)) << "the size before the song turned the window";
    EXPECT_EQ(open(300, 500, false), first) << "a window of one pixel is of no use";
    open(9999, 9999, false);
    EXPECT_EQ(open(300, 500, false), Vec2(300, 500)) << "the size before the window filled the screen";
}

TEST(App, TheWindowTurnsForAWideSongAndBackUnlessTheDesktopRefuses) {
    ::setenv("SDL_VIDEODRIVER", "dummy", true);
    ::setenv("SDL_AUDIODRIVER", "dummy", true);
    App app({});
    SDL_Rect screen;
    SDL_GetDisplayBounds(0, &screen);
    const auto turned = [&](int width, int height, bool isInWideSong) {
        SDL_SetWindowSize(app.renderer.Window(), width, height);
        app.device.isLandscape = isInWideSong;
        for (int frame = 0; frame < 2; ++frame) app.renderer.FollowOrientation();
        SDL_GetWindowSize(app.renderer.Window(), &width, &height);
        return Vec2(float(width), float(height));
    };
    EXPECT_EQ(turned(350, 600, true), Vec2(600, 350));
    const Vec2 whole(float(screen.w), float(screen.h));
    EXPECT_EQ(turned(screen.w, screen.h, false), whole) << "a window that fills the screen stays as it is";
    EXPECT_EQ(turned(600, 350, false), Vec2(350, 600)) << "the desktop then restored the wide size of the song";
    EXPECT_EQ(turned(600, 350, false), Vec2(350, 600)) << "the desktop restored the wide size once more, later";
    EXPECT_EQ(turned(350, 600, true), Vec2(600, 350));
    EXPECT_EQ(turned(350, 600, true), Vec2(600, 350));
    EXPECT_EQ(turned(350, 600, true), Vec2(350, 600)) << "the desktop undid it twice, so the window stays upright";
    EXPECT_EQ(turned(300, 650, false), Vec2(300, 650)) << "the desktop tiled it beside other windows";
    EXPECT_EQ(turned(620, 360, false), Vec2(350, 600)) << "the desktop restored a wide size of the song later";
    EXPECT_EQ(turned(700, 400, false), Vec2(700, 400)) << "the player made the window wide";
}

TEST(App, AWindowAtTheEdgeOfTheScreenStaysOnItWhenItTurns) {
    ::setenv("SDL_VIDEODRIVER", "dummy", true);
    ::setenv("SDL_AUDIODRIVER", "dummy", true);
    App app({});
    SDL_Window* window = app.renderer.Window();
    SDL_Rect screen;
    SDL_GetDisplayUsableBounds(0, &screen);
    SDL_SetWindowSize(window, 350, 600);
    SDL_SetWindowPosition(window, screen.x + screen.w - 350, screen.y + 100);
    app.device.isLandscape = true;
    app.renderer.FollowOrientation();
    SDL_Point place;
    SDL_GetWindowPosition(window, &place.x, &place.y);
    EXPECT_EQ(place.x, screen.x + screen.w - 600);
    EXPECT_EQ(place.y, screen.y + 100);
}

TEST(App, RequestsContinueWhileTheWindowIsMinimised) {
    ::setenv("SDL_VIDEODRIVER", "dummy", true);
    ::setenv("SDL_AUDIODRIVER", "dummy", true);
    App app({});
    int told = 0;
    app.game.onEnd.Add(ForEver(), [&] {
        if (app.clock.frame != 2) return;
        SDL_Event away{.type = SDL_WINDOWEVENT};
        away.window.event = SDL_WINDOWEVENT_MINIMIZED;
        SDL_PushEvent(&away);
        app.http.Send({.address = "http://127.0.0.1:1/"}, {ForEver(), [&](const HttpAnswer&) {
                                                               ++told;
                                                               app.Quit();
                                                           }});
    });
    app.Run();
    EXPECT_EQ(told, 1);
    EXPECT_EQ(app.clock.frame, 2);
}

TEST(App, AMissingObjectThrowsAnErrorThatNamesTheExistingOnes) {
    Stage stage("scenes/Room", WithTestContent());
    try {
        stage.Find<Button>("swich");
        FAIL();
    } catch (const std::runtime_error& error) {
        EXPECT_NE(std::string(error.what()).find("switch"), std::string::npos);
    }
    EXPECT_THROW(stage.Load("scenes/Cellar"), std::runtime_error);
}

}
}
