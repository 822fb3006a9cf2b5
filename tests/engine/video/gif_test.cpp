#include "engine/draw/drawable.h"
#include "engine/draw/texture.h"
#include "engine/store/files.h"
#include "engine/video/gif.h"
#include "tests/support/bare_game.h"
#include "tests/support/gif.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr bool RED = true, BLUE = false;

class GifFiles : public testing::Test {
protected:
    std::shared_ptr<const Gif> Read(const std::string& bytes) {
        Files(folder).Write("test.gif", bytes);
        return ReadGif(folder / "test.gif", bytesLeft);
    }
    std::atomic<std::int64_t> bytesLeft = 200;
    TemporaryFolder folder;
};

}

TEST_F(GifFiles, LoopAndShowEachFrameForItsOwnTime) {
    BareGame bare;
    const auto sprite = bare.game.root.AddNew("sprite")->Add<Sprite>();
    const auto player = sprite->object->Add<GifPlayer>();
    player->speed = 2;
    player->Play(Read(MakeGif(1, {RED, BLUE}))); // at this speed, red for 0.05 s and blue for 0.1 s
    std::string seen;
    for (int frame = 0; frame < 10; ++frame, bare.game.Frame(0.031))
        seen += sprite->picture->texture->Pixels().pixels[0] ? 'r' : 'b';
    EXPECT_EQ(seen, "rrbbbrrbbb");
}

TEST_F(GifFiles, ThatCannotBeUsedAreRefused) {
    const std::string fine = MakeGif(1, {RED, BLUE});
    const std::pair<std::string, const char*> cases[] = {
        {"", "it is no GIF"},
        {"<html>", "it is no GIF"},
        {fine.substr(0, 20), "there are no pictures in it"},
        {fine.substr(0, fine.size() - 1) + MakeGif(2, {RED}), "its pictures differ in size"},
        {MakeGif(8, {RED}), "there isn't enough memory left for its pictures"}, // 256 bytes, but 200 are left
        {MakeGif(5, {RED, BLUE, RED}), "there isn't enough memory left for its pictures"}};
    for (const auto& [bytes, why] : cases) {
        try {
            Read(bytes);
            ADD_FAILURE() << "not refused, though " << why;
        } catch (const std::runtime_error& error) {
            EXPECT_STREQ(error.what(), why);
        }
    }
}
