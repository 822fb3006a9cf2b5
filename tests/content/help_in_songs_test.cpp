// Help in a real song: stars that the player catches or buys, and skills.
#include "engine/draw/camera.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/player_storage.h"
#include "game/core/resource_families.h"
#include "game/cosmetics/skill_container_controller.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/gameplay/run/game_controller.h"
#include "game/modes/powerups/lucky_stars.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class HelpInSongs : public testing::Test {
protected:
    HelpInSongs() { StartGame(stage.app); }
    ~HelpInSongs() override {
        GameController::notDie = false;
        BoostState::ClearActiveBoosts();
    }

    void Sing(GameMode mode = GameMode::StoryMode) {
        OpenSong(stage.app, "slowboat", DifficultMode::normal, mode);
        stage.RunUntil([] { return GameController::THIS && GameController::THIS->clock.time > 3; }, 60);
        GameController::notDie = true;
    }
    // The area that an object of the scene covers on the screen, in pixels.
    Box SeenBox(const Object& object) {
        const Camera& camera = *GameController::THIS->mainCamera;
        std::optional<Box> box;
        for (const Drawable* part : object.GetAllBelow<Drawable>()) {
            const Box world = part->WorldBounds();
            const Box here{camera.ToScreen(world.min), camera.ToScreen(world.max)};
            box = box ? box->Around(here) : here;
        }
        return box.value();
    }
    void SavePicture(const char* name) {
        if (const char* folder = std::getenv("SCREENS")) stage.SavePicture(std::string(folder) + "/" + name + ".png");
    }

    Stage stage;
};

TEST_F(HelpInSongs, AStarThatWasPaidForWaitsBesideTheHealthBar) {
    BoostState::isLuckyStarActive = BoostState::isHealthBoostActive = true;
    Sing();
    EXPECT_TRUE(stage.Has<Image>("boosts/twice the breath"));
    auto* star = stage.Find<LuckyStarBoostItem>();
    EXPECT_TRUE(star->IsStarted());
    EXPECT_FALSE(BoostState::isLuckyStarActive);
    stage.Run(1);
    SavePicture("boost star waits");
    const Box box = SeenBox(*star->object);
    EXPECT_LE(box.max.x, 540);

    stage.Press({box.Center().x / 540, box.Center().y / 960});
    stage.Run(0.1);
    stage.Release();
    EXPECT_TRUE(star->IsActivating());
    EXPECT_EQ(LuckyItemManager::ins->GetScoreBoost(), 1.5f);
    stage.Run(1);
    SavePicture("boost star works");

    const int before = stage.app.device.vibrations;
    stage.Press({box.Center().x / 540, box.Center().y / 960});
    stage.Run(0.1);
    EXPECT_EQ(stage.app.device.vibrations, before) << "it is no longer a button";
}

TEST_F(HelpInSongs, AWaitingStarIsNotCaughtByTouchesOfTheLanes) {
    BoostState::isLuckyStarActive = true;
    Sing(GameMode::FreePlayNoteUp); // the health bar is next to the line there
    const auto* star = stage.Find<LuckyStarBoostItem>();
    for (const float x : {0.125f, 0.375f, 0.625f, 0.875f}) stage.Tap({x, 0.15f});
    EXPECT_TRUE(star->IsStarted());
    stage.Tap(GameController::THIS->mainCamera->ToScreen(star->object->WorldPosition()) / ScreenSize());
    EXPECT_TRUE(star->IsActivating());
}

TEST_F(HelpInSongs, AWaitingStarStaysBesideTheHealthBarInAResizedWindow) {
    BoostState::isLuckyStarActive = true;
    Sing();
    const auto* star = stage.Find<LuckyStarBoostItem>();
    stage.app.renderer.Resize(1280, 720);
    stage.Tap("hud/info"); // a tap updates the layout of the HUD, as drawing does
    stage.Run(0.1);
    const GameController& run = *GameController::THIS;
    const Vec2 place = run.mainCamera->ToScreen(star->object->WorldPosition());
    EXPECT_NEAR(place.y, SeenBox(*run.healthBar->object).Center().y, 20);
}

TEST_F(HelpInSongs, OnlyTheStarThatWaitsAsksForATap) {
    BoostState::isLuckyStarActive = true;
    Sing();
    const auto* waiting = stage.Find<LuckyStarBoostItem>();
    EXPECT_TRUE(waiting->hint->IsActive());
    LuckyItemManager::ins->GenerateLuckyItem(LuckyItemType::LuckyStar);
    stage.Find<LuckyStarItem>()->OnActivate();
    stage.Run(1);
    SavePicture("one star waits, one works");
    EXPECT_FALSE(waiting->hint->IsActive()) << "its words would cover the other star";
    stage.Run(10);
    EXPECT_TRUE(waiting->hint->IsActive());
}

TEST_F(HelpInSongs, AFallingStarIsCaughtAtTheLine) {
    Sing();
    stage.Find<LuckyItemController>("stars")->itemInfo.numberItemMax = -1;
    auto* stars = stage.Find<LuckyStarItemController>();
    stars->probability_hp1 = stars->probability_hp2 = stars->probability_hp3 = 100;
    LuckyItemManager::ins->GenerateLuckyItem(LuckyItemType::LuckyStar);
    auto* star = stage.Find<LuckyStarItem>();
    stage.Run(1.2);
    SavePicture("star falls");

    GameController& run = *GameController::THIS;
    const float height = star->object->WorldPosition().y;
    run.gameState = GameState::GAME_OVER; // the star stops with the song
    stage.Run(1);
    EXPECT_EQ(star->object->WorldPosition().y, height);
    run.gameState = GameState::PLAYING;

    const float line = run.lines[0].height;
    ASSERT_TRUE(stage.RunUntil([&] { return star->object->WorldPosition().y < line + 0.3f; }, 10));
    const Vec2 place = run.mainCamera->ToScreen({star->object->WorldPosition().x, line});
    stage.Press({place.x / 540, place.y / 960});
    stage.Run(0.1);
    stage.Release();
    EXPECT_TRUE(star->IsActivating());
    EXPECT_TRUE(LuckyItemManager::ins->IsNotLoseHpWhenMissNote()); // as the shield on the star promises
    stage.Run(1);
    SavePicture("star works");
    EXPECT_LE(SeenBox(*star->object).max.x, 540);
    EXPECT_FALSE(star->hint->IsActive());
}

TEST_F(HelpInSongs, AFallingStarHopsToOtherLanesExceptInLandscapeModes) {
    Sing();
    LuckyItemManager::ins->GenerateLuckyItem(LuckyItemType::LuckyStar);
    auto* star = stage.Find<LuckyStarItem>();
    star->numBpmChangeLane = 1;
    const float lane = star->object->WorldPosition().x;
    for (const auto mode : {GameMode::FreePlayLandscape, GameMode::FreePlay}) {
        star->gameMode = mode;
        star->Tick(0);
        stage.Run(0.05);
        EXPECT_EQ(star->object->WorldPosition().x != lane, mode == GameMode::FreePlay);
    }
}

TEST_F(HelpInSongs, ASkillGivesHealthBack) {
    Sing();
    HealthBar& health = *GameController::THIS->healthBar;
    health.SetPlayerHealth(5);
    stage.Find<SkillItemController>()->OnClick();
    EXPECT_EQ(health.currentHealth, 14); // 5, plus 33% of 30 rounded down
}

TEST_F(HelpInSongs, IsShownOnlyInListsOfModesThatHaveIt) {
    BoostState::isGhostTapActive = true;
    for (const auto& [list, works] : {std::pair("scenes/LevelSelect2", true), {"scenes/LevelSelectPlinkaro", false}}) {
        stage.Load(list);
        stage.Run(0.5);
        EXPECT_EQ(stage.Has<Button>("next song/chosen"), works) << list;
    }
}

TEST_F(HelpInSongs, IsNamedInTheNewLanguageAtOnce) {
    PlayerStorage::InUse.Set(ItemKind::STAGE, "quarter");
    stage.Load("scenes/LevelSelect2");
    stage.Run(0.5);
    Language::SetCurrent(0);
    stage.Run(0.1);
    EXPECT_EQ(stage.Find<Label>("of one/name")->text, "Bühne: Quarter to Never");
}

TEST_F(HelpInSongs, IsNotShownIfTheChosenItemNoLongerExists) {
    for (const char* kind : {ItemKind::STAGE, ItemKind::MUSIC, ItemKind::OPPONENT}) {
        PlayerStorage::InUse.Set(kind, "gone");
        stage.Load("scenes/LevelSelect2");
        stage.Run(0.5);
        EXPECT_FALSE(stage.Has<Button>("next song/chosen")) << kind;
        PlayerStorage::InUse.Delete(kind);
    }
}

TEST_F(HelpInSongs, IsShownInTheSongListUntilASongHasUsedIt) {
    const auto shown = [&] {
        stage.Load("scenes/LevelSelect2");
        stage.Run(0.5);
        if (!stage.Has<Button>("next song/chosen")) return std::string("nothing");
        const Object& sign = *stage.Find<Button>("next song/chosen")->object;
        const auto count = sign.Child("things")->GetAllBelow<Image>().size();
        return sign.Child("of one")->IsActive() ? stage.Find<Label>("of one/name")->text : std::to_string(count);
    };
    EXPECT_EQ(shown(), "nothing");
    PlayerStorage::InUse.Set(ItemKind::STAGE, "quarter");
    EXPECT_EQ(shown(), "Stage: Quarter to Never");
    BoostState::isHealthBoostActive = true;
    EXPECT_EQ(shown(), "2");
    Sing();
    ASSERT_TRUE(stage.RunUntil([] { return GameController::THIS->missCount > 0; }))
        << "nobody plays, so the first note is missed";
    GameController::THIS->EndSong();
    ASSERT_TRUE(stage.RunUntil([&] { return stage.app.scenes.ActiveName() == "GameResult"; }));
    EXPECT_EQ(shown(), "nothing");
}

}
