#include "engine/video/video.h"
#include "game/gameplay/stage/character_gif.h"
#include "tests/game/gameplay/stage/song_with_singers.h"
#include "tests/support/gif.h"

namespace turnsong {

namespace {

constexpr const char* GIF_SINGER =
    R"({"CharacterGif": {"footTranform": "foot"}, "children": [{"name": "sprite", "Sprite": {}}, {"name": "foot"}]})";

// A song at 120 beats a minute, in which the singer "me" is made of GIFs.
class GifSinger : public testing::Test {
protected:
    GifSinger() { run.RunTo(1); }

    CharacterGif& Load(std::initializer_list<const char*> poses, std::shared_ptr<Picture> icons = nullptr) {
        const auto data = std::make_shared<CharacterGifData>();
        for (const char* pose : poses) {
            if (!files.Has(pose)) files.Write(pose, MakeGif(2, {true, false}));
            GifAnimation& animation = data->animations.emplace_back();
            animation.name = pose;
            animation.file = std::make_shared<FilmFile>();
            animation.file->name = pose;
            animation.file->file = std::make_shared<const std::filesystem::path>(*files.Find(pose));
        }
        data->health_icon = icons;
        auto& singer = static_cast<CharacterGif&>(run.Singer("me"));
        singer.SetCharacterData(data);
        singer.RefreshGif();
        run.Frames(30);
        return singer;
    }

    TemporaryFolder folder;
    Files files{folder};
    SongWithSingers run{{.notes = {}}, GIF_SINGER};
};

}

TEST_F(GifSinger, ShowsANoteForAMomentWhateverTheBeatDoes) {
    CharacterGif& me = Load({"Idle", "Sing1", "SingLongStart2"});
    EXPECT_EQ(me.curAnim, "Idle");
    const double begin = run.Time();
    me.MissNote(1); // there is no pose for a miss
    EXPECT_EQ(me.curAnim, "Sing1");
    while (me.curAnim == "Sing1") run.Frames(1, 0.001);
    EXPECT_EQ(me.curAnim, "Idle");
    EXPECT_NEAR(run.Time() - begin, 0.165, 0.01);

    me.SingLongStart(1);
    EXPECT_EQ(me.curAnim, "SingLongStart1") << "a held note looks like a short one";
    run.Frames(60);
    EXPECT_EQ(me.curAnim, "SingLongStart1");
    me.SingLongEnd(1);
    EXPECT_EQ(me.curAnim, "Idle");

    me.PlayAnimationByName("Sing1"); // for example as a greeting before the song, when there are no beats
    EXPECT_EQ(me.curAnim, "Sing1");
    run.Frames(120);
    EXPECT_EQ(me.curAnim, "Idle");
}

TEST_F(GifSinger, HasAsManyIconsAsItsSheet) {
    for (const auto& [width, full, usual, losing] : {std::tuple(450, 0, 150, 300), {300, 0, 0, 150}, {299, 0, 0, -1}}) {
        CharacterGif& me =
            Load({"Idle"}, MakePicture({width, 150, std::vector<std::uint8_t>(std::size_t(width) * 600)}));
        const auto left = [&](const auto& icon) {
            return icon ? int(std::lround(icon->part.min.x * float(width))) : -1;
        };
        EXPECT_EQ(std::tuple(left(me.iconFull), left(me.icon), left(me.iconDie)), std::tuple(full, usual, losing))
            << width;
        me.iconDie = nullptr;
    }
}

TEST_F(GifSinger, IsNotUsedWhenOneOfItsFilesIsDamaged) {
    files.Write("Sing0", "<html>");
    CharacterGif& me = Load({"Idle", "Sing0"});
    EXPECT_FALSE(me.IsLoaded());
    EXPECT_EQ(me.GetFault(), "Sing0 can't be used: it is no GIF");
    EXPECT_TRUE(run.app.log.Has("Sing0 can't be used"));
}

TEST_F(GifSinger, IsHiddenWhileItsPosesAreMissing) {
    const Sprite& sprite = Load({"Idle"}).object->NeedBelow<Sprite>();
    EXPECT_TRUE(sprite.isVisible);
    files.Write("Sing0", "<html>");
    Load({"Idle", "Sing0"});
    EXPECT_FALSE(sprite.isVisible) << "otherwise the earlier singer goes on dancing";
    Load({"Idle"});
    EXPECT_TRUE(sprite.isVisible);
}

}
