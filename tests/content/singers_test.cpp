#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/catalogue/song_data.h"
#include "game/cosmetics/character_resource.h"
#include "game/gameplay/stage/character.h"
#include "game/screens/wardrobe/collection_tools.h"
#include "game/sound/sound_manager.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

static void CheckPoses(Stage& stage, Character& singer) {
    SCOPED_TRACE(PathOf(*singer.object));
    const Animator& animator = *singer.animator;
    const auto sprites = singer.object->GetAllBelow<Sprite>(true);
    ASSERT_EQ(sprites.size(), 1);
    EXPECT_EQ(sprites[0]->object->parent, singer.object);
    EXPECT_TRUE(singer.footTranform && singer.icon && singer.iconDie);
    stage.Run(1);
    const auto resting = sprites[0]->picture;

    for (int lane = 0; lane < 4; ++lane) {
        SCOPED_TRACE(lane);
        for (const auto pose : {&Character::Sing, &Character::MissNote, &Character::SingLongStart}) {
            (singer.*pose)(lane);
            stage.Run(0.1);
            EXPECT_TRUE(sprites[0]->picture != resting) << "no picture for " << animator.StateName();
            if (pose == &Character::SingLongStart) {
                stage.Run(3);
                EXPECT_NE(animator.StateName(), "idle") << "the pose should last while the note is held";
                singer.SingLongEnd(lane);
            }
            stage.Run(1);
            EXPECT_EQ(animator.StateName(), "idle") << "the singer should dance again";
        }
    }
}

TEST(Singers, OfEverySongHaveAllPosesAndReturnToTheirDance) {
    Stage stage;
    const auto songs = stage.app.resources.Find<SongData>("SongData");
    ASSERT_TRUE(songs);
    int count = 0;
    for (const auto& song : songs->listSong) {
        const auto original = stage.app.resources.Find<Template>("maps/" + song->id);
        if (!original) continue;
        Object* map = Instantiate(*original->object, &stage.game.root);
        for (Character* singer : map->GetAllBelow<Character>(true)) {
            // Some singers are inactive until the middle of the song.
            for (Object* one = singer->object; one != map; one = one->parent) one->SetActive(true);
            CheckPoses(stage, *singer);
            ++count;
        }
        map->DestroyNow();
    }
    EXPECT_GE(count, 2);
    for (const Log::Line& line : stage.app.log.lines) EXPECT_NE(line.level, Log::Error) << line.text;
}

TEST(Singers, PendleKeepsTheTimeExceptOnHerDayOff) {
    Stage stage;
    const auto dance = [&](const char* who) {
        const auto original = stage.app.resources.Find<Template>(who);
        Character& singer = *Instantiate(*original->object, &stage.game.root)->Get<Character>();
        std::string states;
        for (int beat = 0; beat < 3; ++beat) {
            singer.Tick(120);
            stage.Run(0.5);
            states += singer.animator->StateName() + " ";
        }
        return states;
    };
    EXPECT_EQ(dance("characters/pendle"), "danceRight-tick danceLeft-tick danceRight-tick ");
    EXPECT_EQ(dance("characters/pendle-off"), "idle idle idle ");
}

// Checks only singers made of drawn poses. Skeletons and GIFs are animated in other ways.
TEST(Singers, OfTheWardrobeHaveAllPosesToo) {
    Stage stage;
    for (const std::string place : {"boyfriends", "girlfriends", "opponents"}) {
        const auto singers = stage.app.resources.Find<CharacterResourceCollection>("characters/collections/" + place);
        ASSERT_TRUE(singers) << place;
        int count = 0;
        for (const ResourcePtr& one : singers->collection) {
            SCOPED_TRACE(one->id);
            EXPECT_TRUE(one->iconSprite && !one->title.empty() && !one->description.empty());
            const auto original = stage.app.resources.Find<Template>(one->prefabFolder + "/" + one->id);
            if (!original) continue;
            Object* object = Instantiate(*original->object, &stage.game.root);
            Character* singer = object->Get<Character>();
            if (singer && !singer->posesFolder.empty()) {
                CheckPoses(stage, *singer);
                ++count;
            }
            object->DestroyNow();
        }
        EXPECT_GE(count, 2) << place;
    }
    for (const Log::Line& line : stage.app.log.lines) EXPECT_NE(line.level, Log::Error) << line.text;
}

TEST(Singers, TheTestSceneHasABeatThatCanBeMuted) {
    Stage stage;
    stage.Load("scenes/TestCharacter");
    const SoundSource& source = SoundManager::Instance().object->Need<SoundSource>();
    int ticks = 0;
    bool wasHeard = false;
    for (int i = 0; i < 180; ++i) {
        stage.Frame();
        ticks += !std::exchange(wasHeard, source.IsPlaying()) && wasHeard;
    }
    EXPECT_EQ(ticks, 5) << "in three seconds, at a hundred a minute";
    stage.Tap("ticks heard");
    EXPECT_EQ(stage.app.settings.GetInt("Sound", 1), 0);
    EXPECT_FALSE(stage.Has<Image>("ticks heard/heard"));
}

TEST(Singers, TheTestSceneLogsMissingPictures) {
    Stage stage;
    Object& singer = *stage.game.root.AddNew("wick");
    singer.Add<Character>()->posesFolder = "art/ui";
    singer.AddNew("test")->Add<CharacterDataUnitTest>();
    stage.Frame();
    EXPECT_TRUE(stage.app.log.Has("wick :: there is no picture art/ui/left1"));
}

}
