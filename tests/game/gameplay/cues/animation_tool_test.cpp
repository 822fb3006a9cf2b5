#include "engine/base/json.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/cues/animation_tool.h"
#include "game/gameplay/effects/text_score_bonus_effect.h"
#include "game/gameplay/run/health_displays.h"
#include "game/progression/activity/game_activity_center.h"
#include "tests/game/gameplay/stage/song_with_singers.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

class Actions : public testing::Test {
protected:
    Actions() {
        Object& stage = *run.map->object;
        stage.Add<AnimationTool>();
        stage.AddNew("spot")->position = {1, 2};
        stage.Child("spot")->scale = {1, 3, 0.5f};
        run.map->minHPRemainWhenEnemyDamage = 12;
        run.map->noteMappingData = std::make_shared<NoteMappingData>();
    }
    void Begin() {
        run.RunTo(1);
        run.game->healthBar->SetPlayerHealth(20);
    }
    // Runs an operation with a JSON argument, as a stage's file has it: Do("AddGameScore", "1.5")
    void Do(const char* action, const std::string& argument = "null") {
        Call call;
        const std::string json = Format(R"({{"operation":"{}","argument":{}}})", action, argument);
        for (const std::string& fault : ReadJson(json, call)) ADD_FAILURE() << fault;
        call.target = run.game->mapData->object->Get<AnimationTool>();
        call.Run();
    }
    float Health() const { return run.game->healthBar->currentHealth; }

    SongWithSingers run{{.notes = {{10, 0}, {20, 1}}}};
};

}

TEST_F(Actions, ChangeTheScore) {
    Begin();
    const std::tuple<int, const char*, int> cases[] = {{1001, "1.5", 1501}, {1001, "0.5", 500},
                                                       {30, "-50", -20},    {7, "2", 9},
                                                       {7, "2.0", 14},      {7, "1e30", 1'000'000'000}};
    for (const auto& [before, argument, after] : cases) {
        run.game->score = before;
        Do("AddGameScore", argument);
        EXPECT_EQ(run.game->score, after) << argument;
    }
}

TEST_F(Actions, ChangeTheHealthEvenIfTheSidesAreSwapped) {
    Begin();
    run.game->tuning.bfDamageReceivedRatio = 1.5f;
    struct Case {
        const char* action;
        const char* argument;
        float before, after, afterSwapped;
    };
    const Case cases[] = {
        {"ChangeBfHealth", "-10", 20, 5, 30},           {"ChangeBfHealth", "10", 20, 30, 5},
        {"ChangeBfHealth", "-12", 20, 2, 30},           {"ChangeBfHealthHasMinHp", "-10", 20, 12, 30},
        {"ChangeBfHealthPercent", "-0.25", 20, 15, 25}, {"ChangeBfHealthPercentHasMinHp", "-0.75", 20, 12, 30},
        {"ChangeMainPlayerHealth", "-3", 20, 16, 16},   {"ChangeMainPlayerHealth", "-3.0", 20, 15.5f, 15.5f},
        {"ChangeMainPlayerHealth", "3", 20, 23, 23},    {"ChangeMainPlayerHealthPercent", "1.25", 20, 25, 25},
        {"SetPlayerHealth", "100", 20, 30, 30},
    };
    for (const bool isSwapped : {false, true})
        for (const Case& one : cases) {
            run.level->isSwapCharacter = isSwapped;
            run.game->gameState = GameState::PLAYING;
            run.game->healthBar->currentHealth = one.before;
            Do(one.action, one.argument);
            EXPECT_FLOAT_EQ(Health(), isSwapped ? one.afterSwapped : one.after)
                << one.action << one.argument << isSwapped;
        }

    run.level->gameMode = GameMode::Food; // a mode in which stages can't change the health
    ASSERT_TRUE(run.level->IsIgnoreHealthChangeFromTool());
    run.game->healthBar->currentHealth = 20;
    for (const char* action : {"ChangeBfHealth", "ChangeBfHealthPercentHasMinHp", "ChangeMainPlayerHealth"})
        Do(action, "-1");
    EXPECT_EQ(Health(), 20);
    Do("SetPlayerHealth", "7");
    EXPECT_EQ(Health(), 7);
}

TEST_F(Actions, ChangeAndResetTheHealthRules) {
    Begin();
    GameController& game = *run.game;
    const struct {
        const char* name; // the operations are "Change" and "Reset", followed by this name
        std::function<float()> value;
        bool isReset = true;
    } rules[] = {
        {"HPReduceWhenMissNote", [&] { return game.tuning.damageReceivedWhenMissNote; }},
        {"HPReduceWhenPressWrongNote", [&] { return game.tuning.damageReceivedWhenPressWrongNote; }},
        {"HpBonusByLongNoteRatio", [&] { return game.hpBonusByLongNoteRatio; }},
        {"HealthIncreaseRatio", [&] { return game.healthBar->healthIncreaseRatio; }},
        {"EnemyDamage", [&] { return game.mapData->enemyDamage; }, false},
        {"MinHPRemainWhenEnemyDamage", [&] { return float(game.mapData->minHPRemainWhenEnemyDamage); }, false},
    };
    for (const auto& [name, value, isReset] : rules) {
        const float before = value();
        Do((std::string("Change") + name).c_str(), "17");
        EXPECT_EQ(value(), 17) << name;
        if (!isReset) continue;
        Do((std::string("Reset") + name).c_str());
        EXPECT_EQ(value(), before) << name;
    }
    Do("SetPlayerMaxHealth", "90");
    Do("SetPlayerHealth", "80");
    EXPECT_EQ(Health(), 80);
}

TEST_F(Actions, ReplaceTheOpponentsAnimationsOrSinger) {
    Begin();
    auto moves = std::make_shared<AnimationController>();
    moves->states = {{.name = "sulks"}};
    run.game->mapData->object->Get<AnimationTool>()->ChangeOpponentPlayer(moves);
    run.Frames(2);
    EXPECT_EQ(run.State("them"), "sulks");
    EXPECT_NE(run.State("me"), "sulks");
    Do("ChangeOpPlayerInMap", R"("me")");
    EXPECT_EQ(run.game->mapData->opPlayer->object->name, "me");
}

TEST_F(Actions, FocusTheCameraOnASingerOrAnObject) {
    Begin();
    Do("FocusCharacter", "2");
    EXPECT_EQ(run.game->focusedCharacter, run.game->mapData->opPlayer);
    Do("FocusCharacter", "1");
    EXPECT_EQ(run.game->focusedCharacter, run.game->mapData->myPlayer);
    run.game->mapData->SwapCharacter();
    Do("FocusCharacter", "2");
    EXPECT_EQ(run.game->focusedCharacter, run.game->mapData->myPlayer)
        << "the singer in this place, whichever part they sing";

    // The camera takes its position and size from an object.
    AnimationTool& tool = *run.game->mapData->object->Get<AnimationTool>();
    run.game->mapData->object->Child("spot")->rotation.z = 350;
    tool.SetMainCamZoom46(Link{run.game->mapData->object->Child("spot")->thingId});
    run.Frames(40);
    EXPECT_EQ(run.game->mainCamera->size, 3);
    EXPECT_EQ(run.game->mainCamera->object->position.y, 2);
    EXPECT_FLOAT_EQ(run.game->mainCamera->object->rotation.z, -10) << "it turns the shortest way";
    Do("SetMainCamZoom46", R"("5:0.1")");
    run.Frames(10);
    EXPECT_EQ(run.game->mainCamera->size, 5);
}

TEST_F(Actions, LogArgumentsThatTheyCannotRead) {
    Begin();
    const float speed = run.game->GetStartSpeed();
    std::vector<std::string> lines;
    The<Log>().onLine = [&](const Log::Line& line) { lines.push_back(line.text); };
    for (const char* text : {R"("")", R"("2")", R"("2:fast")", R"("x:1")"}) Do("ChangeScrollSpeed", text);
    Do("SetCameraZoom", R"("1.5:0.5:2")");
    Do("RandomPosition", R"("0,0,0")");
    Do("RandomPosition", R"("0,0:1,1")");
    Do("ChangeMyPlayerInMap", R"("nobody")");
    Do("PlaySound", R"("Audio/star")");
    ASSERT_EQ(lines.size(), 9u);
    EXPECT_NE(lines[8].find("stage(Clone): PlaySound needs a sound"), std::string::npos) << lines[8];
    EXPECT_NE(lines[2].find("stage(Clone): ChangeScrollSpeed can't read \"2:fast\""), std::string::npos) << lines[2];
    run.Frames(5);
    EXPECT_EQ(run.game->GetStartSpeed(), speed);

    Do("ChangeScrollSpeed", R"(" 2 : 0 ")");
    Do("RandomPosition", R"("0,3,0:10,3,0")");
    const Vec3 place = run.game->mapData->object->WorldPosition();
    EXPECT_TRUE(place.x >= 0 && place.x <= 10 && place.y == 3) << place.x;
    EXPECT_EQ(lines.size(), 9u);
}

TEST_F(Actions, IgnoreAJudgementTextWithoutItsComponent) {
    Begin();
    const auto own = run.game->mapData->textScoreBonusEffect;
    const auto boat = std::make_shared<Template>();
    boat->object = std::make_unique<Object>();
    run.game->mapData->object->Get<AnimationTool>()->ChangeTextScoreBonusEffect_48(boat);
    EXPECT_EQ(run.game->mapData->textScoreBonusEffect, own);
}

TEST_F(Actions, ReplaceTheJudgementTextsThatThePlayerHasChosen) {
    Begin();
    const auto textOf = [](const char* id) {
        const auto text = std::make_shared<Template>();
        text->object = std::make_unique<Object>();
        text->object->Add<TextScoreBonusEffect>()->id = id;
        return text;
    };
    run.game->outfit.comboText = textOf("worn");
    run.game->mapData->object->Get<AnimationTool>()->ChangeTextScoreBonusEffect_48(textOf("of the stage"));
    run.RunTo(10.225);
    run.Press(0);
    run.Frames(2);
    const auto shown = run.game->object->GetAllBelow<TextScoreBonusEffect>();
    ASSERT_FALSE(shown.empty());
    EXPECT_EQ(shown.back()->id, "of the stage");
}

TEST_F(Actions, RewriteNotesThatAreStillToCome) {
    Begin();
    const auto owner = [&](int i) {
        return run.game->musicController->levelData->boxes[std::size_t(i)]->mustHitSection;
    };
    ASSERT_TRUE(owner(0));
    const char* rules = R"({"NoteMappingData": {"list": [{"id": 0, "mappingId": -2, "mappingNoteType": 1}]}})";
    run.game->isUseCustomMap = true;
    Do("MappingNote", rules);
    EXPECT_TRUE(owner(0)) << "the rules of a stage aren't meant for the notes of another song";
    run.game->isUseCustomMap = false;
    Do("MappingNote", rules);
    Do("MappingNote", rules);
    EXPECT_FALSE(owner(0));
    EXPECT_TRUE(owner(1));
    EXPECT_EQ(run.game->mapData->noteMappingData->listRuntime.size(), 1u) << "the same rule replaces itself";
}

TEST_F(Actions, WorkWithoutARun) {
    AnimationTool& tool = *run.app.game.root.AddNew("alone")->Add<AnimationTool>();
    GameController::THIS = nullptr;
    const Type& type = AnimationTool::ItsType();
    for (const Operation& operation : type.operations) {
        if (operation.name == "SetEnabled") continue;
        for (const Argument& argument : {Argument(), Argument(2), Argument(0.5f), Argument(std::string("1:1"))})
            EXPECT_NO_THROW(operation.call(BeginOf(tool), argument)) << operation.name;
    }
    tool.UnlockWeekStoryMode("week3");
    EXPECT_EQ(The<Settings>().GetInt("WeekUnlock-week3-StoryMode", 0), 1);
}

}
