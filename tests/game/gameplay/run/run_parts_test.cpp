#include "game/gameplay/run/music_time_bar.h"
#include "game/gameplay/run/on_tap_sprite.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(HealthBar, ShowsItsShareAndTheFacesOfBothSingers) {
    SongRun run({.notes = {{20, 0}}});
    MapData& stage = *run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>();
    stage.myPlayer = stage.object->AddNew("Mo")->Add<Character>();
    for (auto* face : {&stage.myPlayer->icon, &stage.myPlayer->iconDie, &stage.myPlayer->iconFull})
        *face = std::make_shared<Picture>();
    HealthBar& bar = *run.game->healthBar;
    bar.fillImage = bar.object->AddNew("fill")->Add<Image>();
    bar.myIcon = bar.object->AddNew("face")->Add<Image>();
    run.RunTo(1);
    EXPECT_FLOAT_EQ(bar.fillImage->fillAmount, 0.5f);
    EXPECT_EQ(bar.myIcon->picture, stage.myPlayer->icon);
    bar.Increase(30);
    run.RunTo(2);
    EXPECT_FLOAT_EQ(bar.fillImage->fillAmount, 0);
    EXPECT_EQ(bar.myIcon->picture, stage.myPlayer->iconFull);
    bar.SetPlayerHealth(3);
    EXPECT_EQ(bar.myIcon->picture, stage.myPlayer->iconDie);
}

TEST(HealthBar, AFaceCanBeAnimated) {
    SongRun run({.notes = {{20, 0}}});
    MapData& stage = *run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>();
    stage.myPlayer = stage.object->AddNew("Mo")->Add<Character>();
    Pictures smiles, tears;
    for (Pictures* pictures : {&smiles, &tears}) *pictures = {std::make_shared<Picture>(), std::make_shared<Picture>()};
    stage.myPlayer->iconAnimated = smiles;
    stage.myPlayer->iconDieAnimated = tears;
    HealthBar& bar = *run.game->healthBar;
    bar.myIcon = bar.object->AddNew("face")->Add<Image>();
    bar.myIcon->object->Add<ImageAnimate>()->timeChange = 0.25f;
    stage.opPlayer = stage.myPlayer;
    bar.opIconAnimate = bar.object->AddNew("lantern")->Add<ImageAnimate>();
    run.RunTo(1);
    EXPECT_EQ(bar.opIconAnimate->spriteList, smiles) << "an animation apart from the face";
    int changes = 0;
    for (int i = 0; i < 60; ++i) {
        const auto before = bar.myIcon->picture;
        bar.SetPlayerHealth(15 + float(i % 2)); // like hits, which must not interrupt the animation
        run.Frames(1);
        changes += bar.myIcon->picture != before;
        EXPECT_TRUE(std::ranges::find(smiles, bar.myIcon->picture) != smiles.end());
    }
    EXPECT_GE(changes, 3);
    bar.SetPlayerHealth(3);
    EXPECT_EQ(bar.myIcon->picture, tears[0]);
}

TEST(HealthBar, OnlyALossEndsTheRun) {
    SongRun run({.notes = {{20, 0}}});
    run.RunTo(1);
    HealthBar& bar = *run.game->healthBar;
    bar.SetPlayerHealth(0);
    bar.ChangeHealthIncreaseRatio(0);
    bar.Increase(1);
    EXPECT_TRUE(run.game->isPlaying()) << "a hit that heals nothing";
    bar.Decrease(1);
    EXPECT_EQ(run.game->gameState, GameState::GAME_OVER);
}

TEST(MusicTimeBar, ShowsTheTimeThatIsLeft) {
    SongRun run({.notes = {{20, 0}}, .seconds = 65});
    auto* bar = run.app.game.root.AddNew("time")->Add<MusicTimeBar>();
    bar->sliderTime = bar->object->AddNew("slider")->Add<Slider>();
    bar->txtTimeLeft = bar->object->AddNew("text")->Add<Label>();
    run.RunTo(13);
    EXPECT_NEAR(bar->sliderTime->value, 0.2f, 0.001f);
    EXPECT_EQ(bar->txtTimeLeft->text, "52");
}

TEST(OnTapSprite, TakesTheTouchFromTheNotesBelow) {
    SongRun run({.notes = {{2, 0}}});
    Object* button = run.app.game.root.AddNew("button");
    button->position = {-2.37f, -2};
    button->Add<Collider>()->size = {1, 1};
    auto* sprite = button->Add<OnTapSprite>();
    int taps = 0, releases = 0;
    sprite->onTap.Add(ForEver(), [&] { ++taps; });
    sprite->onTapUp.Add(ForEver(), [&] { ++releases; });
    run.RunTo(2.225);
    run.Press(0);
    run.Frames(2);
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(releases, 0);
    run.Release(0);
    run.Frames(1);
    EXPECT_EQ(releases, 1);
    EXPECT_EQ(run.game->perfectCount, 0);
}

TEST(OnTapSprite, TakesTheTouchOnAStageThatIsZoomedOut) {
    SongRun run({.notes = {{2, 0}}});
    auto* stageCamera = run.app.game.root.AddNew("stage camera")->Add<Camera>();
    stageCamera->order = -1;
    stageCamera->size = 2 * run.game->mainCamera->size;
    stageCamera->layers = {"Map"};
    Object* button = run.app.game.root.AddNew("button");
    button->layer = LayerNamed("Map");
    button->position = stageCamera->ToWorld(run.PlaceOf(0));
    button->Add<Collider>()->size = {1, 1};
    int taps = 0;
    button->Add<OnTapSprite>()->onTap.Add(ForEver(), [&] { ++taps; });
    run.RunTo(2.225);
    run.Press(0);
    run.Frames(2);
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(run.game->perfectCount, 0);
}

TEST(OnTapSprite, IsHeldByOneFingerUntilItLeaves) {
    SongRun run({.notes = {{20, 0}}});
    Object* button = run.app.game.root.AddNew("button");
    button->position = {-2.37f, -2};
    button->Add<Collider>();
    auto* sprite = button->Add<OnTapSprite>();
    std::string heard;
    sprite->onTap.Add(ForEver(), [&] { heard += "down "; });
    sprite->onTapUp.Add(ForEver(), [&] { heard += "up "; });
    const auto hear = [&] {
        run.Frames(1);
        return std::exchange(heard, "");
    };
    run.Frames(5);
    run.Press(0);
    EXPECT_EQ(hear(), "down ");
    run.app.input.Press(7, run.PlaceOf(0));
    EXPECT_EQ(hear(), "");
    run.app.input.Release(7);
    EXPECT_EQ(hear(), "");
    run.app.input.Move(0, run.PlaceOf(2));
    EXPECT_EQ(hear(), "up ") << "the finger slid off";
    run.app.input.Move(0, run.PlaceOf(0));
    EXPECT_EQ(hear(), "");
    run.Release(0);
    hear();

    run.Press(0);
    EXPECT_EQ(hear(), "down ");
    button->SetActive(false); // the finger lifts while the button is hidden
    run.Release(0);
    hear();
    button->SetActive(true);
    run.Press(0);
    EXPECT_EQ(hear(), "down ");
}

}
