#include "engine/base/background.h"
#include "engine/base/log.h"
#include "engine/device/device.h"
#include "engine/draw/texture.h"
#include "engine/scene/template.h"
#include "engine/store/files.h"
#include "engine/store/resources.h"
#include "pixels.h"
#include <fstream>

using namespace engine;

namespace {

constexpr const char* HALVES = R"(<?xml version="1.0"?>
<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 30 60">
    <rect width="30" height="30" fill="#ff0000"/><rect y="30" width="30" height="30" fill="#0000ff"/></svg>)";

// Keeps all three worker threads busy, so that none of them can render a picture.
class BusyWorkers {
public:
    BusyWorkers() {
        std::atomic<int> busy = 0;
        const std::shared_future<void> hasEnded = end.get_future().share();
        for (int i = 0; i < 3; ++i) RunInBackground([hasEnded, &busy] { ++busy, hasEnded.wait(); });
        while (busy < 3) std::this_thread::yield();
    }
    ~BusyWorkers() { end.set_value(); }

private:
    std::promise<void> end;
};

class PictureFiles : public Pixels {
protected:
    TemporaryFolder folder;
    Resources resources{{folder}};
};

}

TEST_F(PictureFiles, PicturesOfAnyFormatAreFoundByPathWithoutExtension) {
    std::ofstream(folder / "halves.svg") << HALVES;
    std::ofstream(folder / "broken.png") << "no picture";
    std::ofstream(folder / "cut.svg") << R"(<svg width="10" height="10")";
    std::ofstream(folder / "huge.svg") << R"(<svg width="1e9" height="10"/>)";
    WritePng({2, 1, {255, 0, 0, 255, 0, 0, 255, 128}}, folder / "dots.png");
    EXPECT_EQ(resources.Find<Picture>("halves")->size, (Vec2{30, 60}));
    EXPECT_EQ(resources.Find<Picture>("dots")->size, (Vec2{2, 1}));
    EXPECT_EQ(DecodeImage(ReadFile(folder / "dots.png")).pixels,
              (std::vector<std::uint8_t>{255, 0, 0, 255, 0, 0, 255, 128}));
    for (const char* unusable : {"broken", "cut", "huge", "absent"})
        EXPECT_FALSE(resources.Find<Picture>(unusable)) << unusable;
}

TEST(DecodeImage, RefusesImagesThatClaimToBeHuge) {
    const auto decode = [](std::initializer_list<int> bytes) {
        std::string file(bytes.begin(), bytes.end());
        file.resize(64);
        std::string fault;
        try {
            DecodeImage(file);
        } catch (const std::runtime_error& error) {
            fault = error.what();
        }
        return fault;
    };
    const char* tooLarge = "its width and height can't be used";
    EXPECT_EQ(decode({0x89, 'P', 'N', 'G', 13, 10, 26, 10, 0, 0, 0, 13, 'I', 'H', 'D', 'R', 0, 1, 0, 0, 0, 0, 0, 1}),
              tooLarge);
    EXPECT_EQ(decode({0xFF, 0xD8, 0xFF, 0xE0, 0, 4, 1, 1, 0xFF, 0xC0, 0, 17, 8, 0, 9, 0xFF, 0xFF, 3}), tooLarge);
    EXPECT_EQ(decode({0xFF, 0xD8, 0xFF, 0xE0}), "is no picture");
    EXPECT_EQ(decode({'B', 'M', 1, 2}), "is neither PNG nor JPEG");
}

TEST_F(PictureFiles, AMissingPictureIsLoggedAndReplacedWithAPlaceholder) {
    Log log;
    Provide<Log> providedLog(log);
    Provide<Resources> providedResources(resources);
    const auto lamp = ReadObject(R"({"name": "lamp", "Sprite": {"picture": "art/lamp"}})", "templates/lamp");
    EXPECT_EQ(lamp->Get<Sprite>()->picture, MissingPicture());
    EXPECT_TRUE(log.Has("templates/lamp/Sprite: there is no Picture art/lamp"));
}

TEST_F(PictureFiles, AnOpaquePictureHidesTheBackgroundUnlessItIsFaded) {
    AddSprite(game.root, {1, 1, 1, 1}, 2);
    auto* sprite = game.root.AddNew("sprite")->Add<Sprite>();
    sprite->picture = MakePictureFromSvg(HALVES);
    sprite->size = {0.5f, 1};
    EXPECT_EQ(Seen({0, 0.25f, 0}), (Color{1, 0, 0, 1}));
    sprite->color.a = 0.5f;
    EXPECT_NEAR(Seen({0, 0.25f, 0}).g, 0.5f, 0.02f);
    sprite->color.a = 1;
    EXPECT_EQ(Seen({0, 0.25f, 0}), (Color{1, 0, 0, 1}));
}

TEST_F(PictureFiles, AnSvgIsRenderedAtItsSizeOnTheScreen) {
    auto* sprite = game.root.AddNew("sprite")->Add<Sprite>();
    sprite->picture = MakePictureFromSvg(HALVES);
    sprite->size = {1, 1};
    EXPECT_EQ(Seen({0, 0.01f}), RED); // blurred if it were rendered at its own size of 30 x 60 pixels
    EXPECT_EQ(Seen({0, -0.02f}), BLUE);
}

// Pictures must stay visible when the camera zooms in, for example while a song loads.
TEST_F(PictureFiles, ASmallerSizeStandsInUntilTheLargerOneIsRendered) {
    auto* sprite = game.root.AddNew("sprite")->Add<Sprite>();
    sprite->picture =
        MakePictureFromSvg(R"(<svg width="600" height="600"><rect width="600" height="600" fill="#f00"/></svg>)");
    sprite->size = {0.5f, 0.5f};
    EXPECT_EQ(Seen({}), RED);

    renderer.patience = 0;
    const BusyWorkers now;
    sprite->size = {2, 2};
    std::vector<PictureSize> pictures{{sprite->picture, 200 / 600.0f}};
    for (int frame = 0; frame < 5; ++frame) {
        EXPECT_FALSE(renderer.Prepare(pictures));
        EXPECT_EQ(Seen({}), RED) << frame;
    }
}

// The screen gets another size when a phone is unfolded or a window is resized. Turning it to landscape or back also
// changes the scale of all pictures.
TEST_F(PictureFiles, TheOldSizeStandsInAfterTheScreenWasResized) {
    Device device;
    Provide<Device> providedDevice(device);
    renderer.Resize(600, 1000);
    auto* sprite = game.root.AddNew("sprite")->Add<Sprite>();
    sprite->picture = MakePictureFromSvg(HALVES);
    sprite->size = {0.5f, 0.5f};
    EXPECT_EQ(Seen({0, 0.1f}), RED);
    const std::size_t held = Texture::bytesInUse;

    renderer.patience = 0;
    for (const bool isLandscape : {true, false}) {
        device.isLandscape = isLandscape;
        {
            const BusyWorkers now;
            EXPECT_EQ(Seen({0, 0.1f}), RED);
        }
        while (!renderer.IsComplete()) renderer.Draw(game);
    }
    EXPECT_EQ(Texture::bytesInUse, held) << "the old size is freed when the new one is ready";
}

TEST_F(PictureFiles, ALargePictureHasNoGapsWhenRotated) {
    renderer.Resize(1000, 1000);
    auto* sprite = game.root.AddNew("sprite")->Add<Sprite>();
    sprite->picture = Plain(3000, 3000, RED);
    sprite->size = {2, 2};
    for (const float degrees : {0.0f, 30.0f, 45.0f, 90.0f}) {
        sprite->object->rotation.z = degrees;
        for (const float x : {-0.4f, 0.1f, 0.4f})
            for (const float y : {-0.4f, 0.1f, 0.4f}) EXPECT_EQ(Seen({x, y}), RED) << degrees << ": " << x << ", " << y;
    }
}

// Without a window, Renderer::Resize replaces the backend. Pictures can even outlive a renderer.
TEST_F(PictureFiles, PicturesOutliveTheBackendAndTheRenderer) {
    AddSprite(game.root, RED);
    EXPECT_EQ(Seen({}), RED);
    renderer.Resize(60, 100);
    EXPECT_EQ(Seen({}), RED);
    EXPECT_EQ(renderer.Width(), 60);
    const auto picture = Plain(4, 4);
    {
        Renderer other({.width = 10, .height = 10, .hasWindow = false});
        auto* sprite = game.root.AddNew("sprite")->Add<Sprite>();
        sprite->picture = picture;
        other.Draw(game);
        sprite->object->DestroyNow();
    }
}
