#include "game/core/player_storage.h"
#include "game/core/resource_families.h"
#include "game/progression/record/data_transaction.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/widgets/logic_trigger.h"
#include "tests/game/gameplay/stage/song_with_singers.h"
#include <gmock/gmock.h>

namespace turnsong {

using testing::ElementsAre;
using testing::IsEmpty;

static std::vector<std::string> Names(const MapData::Characters& singers) {
    std::vector<std::string> names;
    for (const auto& singer : singers) names.push_back(singer->object->name);
    return names;
}

TEST(MapData, ItsOwnGameOverIsDrawnOverTheNotes) {
    SongWithSingers run({.notes = {}});
    run.map->animCustomGameOver = run.map->object->AddNew("over")->AddNew("clock")->Add<Animator>();
    run.Frames(3);
    const MapData& map = *run.game->mapData;
    EXPECT_NE(map.object->layer, run.game->object->layer);
    EXPECT_EQ(map.animCustomGameOver->object->layer, run.game->object->layer);
}

// ---- who sings

TEST(MapData, ATagChoosesAmongTheSingersOfASide) {
    SongWithSingers run({.notes = {}});
    for (const char* name : {"first", "second", "away"}) run.map->myPlayers.push_back(run.AddSinger(name, SINGER));
    run.map->myPlayers[0]->tag = "storm";
    run.map->myPlayers[1]->tags = {"rain", "storm"};
    run.map->myPlayers[2]->tag = "fog";
    run.map->myPlayers[2]->object->SetActive(false);
    run.Frames(3);
    const MapData& map = *run.game->mapData;
    EXPECT_THAT(Names(map.GetMyPlayer("storm")), ElementsAre("first", "second"));
    EXPECT_THAT(Names(map.GetMyPlayer("rain")), ElementsAre("second"));
    for (const char* tag : {"", "fog", "Storm"}) EXPECT_THAT(Names(map.GetMyPlayer(tag)), ElementsAre("me")) << tag;
    EXPECT_THAT(Names(map.GetOpPlayer("storm")), ElementsAre("them"));
    EXPECT_THAT(map.GetGirlFriendPlayer("storm"), IsEmpty());
}

TEST(MapData, TheCompanionSingsItsSections) {
    SongWithSingers run({.notes = {}});
    run.map->girlFriendPlayer = run.AddSinger("friend", SINGER);
    run.Frames(3);
    MapData& map = *run.game->mapData;
    const BoxBaseData note{.gfSection = true};
    EXPECT_THAT(Names(map.GetPlayers(note, true)), ElementsAre("them"))
        << "unless the stage switches the companion's sections on";
    map.isUseGfSection = true;
    EXPECT_THAT(Names(map.GetPlayers(note, true)), ElementsAre("friend"));
    EXPECT_EQ(map.CurrentOpPlayer(), map.opPlayer.Get());
    map.girlFriendPlayer->object->DestroyNow();
    EXPECT_THAT(Names(map.GetPlayers(note, false)), ElementsAre("me"));
}

TEST(MapData, TheCompanionIsHiddenIfTheSameCharacterIsTheOpponent) {
    for (const bool isSame : {false, true}) {
        SongWithSingers run({.notes = {}});
        run.map->girlFriendPlayer = run.AddSinger("friend", SINGER);
        run.map->girlFriendPlayer->posesFolder = "snail";
        run.map->opPlayer->posesFolder = isSame ? "snail" : "walrus";
        run.Frames(3);
        EXPECT_NE(run.Singer("friend").object->IsActive(), isSame);
        MapData& map = *run.game->mapData;
        map.isUseGfSection = true;
        EXPECT_THAT(Names(map.GetPlayers({.gfSection = true}, true)), ElementsAre(isSame ? "them" : "friend"));
    }
}

TEST(MapData, TheOpponentCanAlsoBeTheCompanion) {
    for (const bool isOnOtherStage : {false, true}) {
        SongWithSingers run({.notes = {}});
        run.map->opPlayer->posesFolder = "snail";
        run.map->girlFriendPlayer = run.map->opPlayer;
        MapData& other = run.AddSong("s2", {});
        Object* singer = other.object->Add(ReadObject(SINGER, "walrus"));
        other.opPlayer = singer->Get<Character>();
        if (isOnOtherStage) PlayerStorage::InUse.Set(ItemKind::STAGE, "s2");
        run.Frames(3);
        const MapData& stage = *run.game->mapData;
        EXPECT_EQ(run.game->isUseCustomMap, isOnOtherStage);
        EXPECT_EQ(stage.opPlayer->posesFolder, "snail") << isOnOtherStage;
        EXPECT_TRUE(stage.opPlayer->object->IsActive()) << isOnOtherStage;
    }
}

TEST(MapData, ItsMainSingersAreShownEvenIfTheyAreInactiveInTheTemplate) {
    SongWithSingers run({.notes = {}});
    run.map->girlFriendPlayer = run.AddSinger("friend", SINGER);
    for (const auto& singer : {run.map->myPlayer, run.map->opPlayer, run.map->girlFriendPlayer})
        singer->object->SetActive(false);
    run.Frames(3);
    for (const char* name : {"me", "them", "friend"}) EXPECT_TRUE(run.Singer(name).object->IsActive()) << name;
}

TEST(MapData, AStageNeedsNoSingers) {
    for (const bool isSwapped : {false, true}) {
        SongRun run({.notes = {{1, 0}, {1, 1, 1}, {2, 2, 0, false}, {3, 3}}, .seconds = 6});
        run.level->isSwapCharacter = isSwapped;
        run.level->isBotPlay = true;
        run.RunTo(5.8);
        run.Frames(20);
        EXPECT_EQ(run.game->gameState, GameState::PRE_GAME_OVER);
    }
}

TEST(MapData, ItsVideoRunsWithTheMusic) {
    SongWithSingers run({.notes = {{20, 0}}});
    run.map->videoPlayer = run.map->object->AddNew("screen")->Add<VideoPlayer>();
    run.map->videoPlayer->playsAtOnce = true;
    const auto looksForFile = [&] {
        return std::ranges::count_if(run.app.log.lines,
                                     [](const Log::Line& line) { return line.text.find("film") != std::string::npos; });
    };
    run.Frames(60);
    EXPECT_TRUE(run.game->isPlaying());
    EXPECT_EQ(looksForFile(), 1) << "the video is only prepared";
    run.RunTo(0.1);
    EXPECT_EQ(looksForFile(), 2);

    const VideoPlayer& film = *run.game->mapData->videoPlayer;
    run.game->PauseTutorial();
    run.game->ResumeTutorial();
    EXPECT_TRUE(film.IsPlaying());
    run.game->EndSong();
    EXPECT_FALSE(film.IsPlaying());
}

// Adds an animation of five seconds, which a stage can show before or after the song.
static Object* AddScene(const SongWithSingers& run) {
    GameConfig::IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 1;
    auto clip = std::make_shared<AnimationClip>();
    clip->length = 5;
    const auto scene = run.map->object->AddNew("scene")->Add<Animator>();
    scene->controller = std::make_shared<AnimationController>();
    scene->controller->states = {{.name = "play", .clip = clip}};
    return scene->object;
}

TEST(MapData, CanOpenWithMusicOfItsOwn) {
    SongWithSingers run({.notes = {{1, 0}}});
    run.map->listStartAnimation = {AddScene(run)};
    run.map->backgroundMusicStart = run.map->musicInst;
    run.Frames(200);
    EXPECT_TRUE(AudioManager2::Instance().IsPlayingBGM());
    run.Frames(200);
    EXPECT_FALSE(AudioManager2::Instance().IsPlayingBGM());
    EXPECT_TRUE(run.game->isPlaying());
}

TEST(MapData, ItsAnimationAfterALossIsCentred) {
    SongWithSingers run({.notes = {{20, 0}}});
    for (const auto& singer : {run.map->myPlayer, run.map->opPlayer}) singer->object->position.x = 3;
    run.map->listLoseAnimation = {AddScene(run)};
    run.RunTo(3);
    EXPECT_LT(run.game->background->position.x, -1);
    run.game->healthBar->Decrease(999);
    run.Frames(60);
    EXPECT_TRUE(run.game->mapData->object->Child("scene")->IsActive());
    EXPECT_NEAR(run.game->background->position.x, 0, 0.01f);
}

// ---- other singers

TEST(MapData, ThePlayerCanTakeTheOpponentsPart) {
    SongWithSingers run({.notes = {{2, 0}, {4, 0, 0, false}}});
    run.level->isSwapCharacter = true;
    run.level->isBotPlay = true;
    run.RunTo(2.4);
    EXPECT_EQ(run.game->mapData->CurrentOpPlayer()->object->name, "me");
    EXPECT_EQ(run.State("me"), "Sing3") << "drawn for the other side, so it is mirrored";
    run.RunTo(4.4);
    EXPECT_EQ(run.State("them"), "Sing0");

    Character& third = *run.game->mapData->object->Add(ReadObject(SINGER, "third"))->Get<Character>();
    run.game->mapData->ChangeOpPlayerInMap(third.object);
    EXPECT_EQ(run.game->mapData->myPlayer, &third) << "the place on the stage counts, not the part";
    EXPECT_EQ(run.game->mapData->CurrentMyPlayer(), &third);
    run.game->mapData->ChangeOpPlayerInMap(run.game->mapData->object);
    EXPECT_EQ(run.game->mapData->myPlayer, &third);
    EXPECT_TRUE(run.app.log.Has("Doi nhan vat khong thanh cong"));
    run.RunTo(5.8);
    EXPECT_EQ(third.animator->StateName(), "idle");
    EXPECT_LT(third.animator->StateTime(), 1) << "the new singer dances to the beat, too";
}

TEST(MapData, ASingerWhoWasAlwaysHiddenCanTakeAPlace) {
    SongWithSingers run({.notes = {{2, 0, 0, false}}});
    run.AddSinger("third", SINGER)->object->SetActive(false);
    run.RunTo(1);
    run.game->mapData->ChangeOpPlayerInMap(run.Singer("third").object);
    run.RunTo(2.2); // without a crash when it sings
    EXPECT_EQ(run.game->mapData->CurrentOpPlayer(), &run.Singer("third"));
}

TEST(MapData, TheResultShowsWhoHasSungTheOpponentsPart) {
    for (const bool isSwapped : {false, true}) {
        SongWithSingers run({.notes = {{2, 0}}});
        const auto face = run.map->opPlayer->icon = std::make_shared<Picture>();
        run.level->isSwapCharacter = isSwapped;
        run.RunTo(1);
        run.game->WriteMatchResult(GameResultType::WIN);
        EXPECT_EQ(DataTransaction::Instance().singer, isSwapped ? face : nullptr);
    }
}

// A singer from outside the stage: twice as large, drawn for the other side, with a hat, and with its feet elsewhere.
static Character& AddGuest(Object& to) {
    Object& guest = *to.Add(ReadObject(SINGER, "guest"));
    guest.SetActive(false);
    Character& character = *guest.Get<Character>();
    character.characterSelectionScale = 2;
    character.isBoyfriendTemplate = true;
    character.footTranform->position = {0.5f, -1};
    guest.AddNew("hat")->Add<Sprite>()->sortingOrder = 3;
    return character;
}

TEST(MapData, AGuestTakesThePlaceOfASinger) {
    SongWithSingers run({.notes = {}});
    Character& original = *run.map->myPlayer;
    original.object->position = {1, 2};
    original.object->scale = {0.5f, 0.5f, 1};
    run.map->myPlayers = {&original};
    auto* greeting = run.map->object->AddNew("greeting")->Add<LogicTrigger>();
    greeting->OnTrigger.calls = {{&original, "PlayAnimationByName", "wave"}};
    run.Frames(3);
    MapData& map = *run.game->mapData;
    const Vec3 foot = map.myPlayer->GetFootPosition();
    Character &guest = AddGuest(*run.game->object), &another = AddGuest(*run.game->object);
    map.ReplaceSinger(CharacterType::Boyfriend, guest);
    map.ReplaceSinger(CharacterType::Girlfriend, another);

    EXPECT_EQ(map.myPlayer, &guest);
    EXPECT_EQ(guest.object->name, "me");
    EXPECT_EQ(guest.object->scale, Vec3(-1, 1, 1)) << "twice as large, and mirrored";
    EXPECT_NEAR((guest.GetFootPosition() - foot).Length(), 0, 1e-5f);
    EXPECT_EQ(guest.GetSortingOrder(), 20);
    EXPECT_THAT(Names(map.myPlayers), ElementsAre("me"));
    EXPECT_FALSE(map.girlFriendPlayer) << "the stage has no place for a companion";
    EXPECT_TRUE(another.IsGone());
    run.Frames(3);
    guest.Sing(0);
    run.Frames(1);
    EXPECT_EQ(run.State("me"), "Sing0") << "drawn for this side";
    map.object->Child("greeting")->Get<LogicTrigger>()->Trigger();
    EXPECT_EQ(run.State("me"), "wave") << "the stage's calls to the former singer reach the guest";
}

// ---- rules by difficulty

TEST(MapData, HellIsHardEvenIfTheStageHasNoRulesForIt) {
    struct Case {
        DifficultMode difficulty;
        std::vector<MapConfig> stage;
        MapConfig expected;
    };
    const MapConfig none, some{.enemyDamage = 0}, hell{2, 5, 3};
    for (const auto& [difficulty, stage, expected] :
         std::initializer_list<Case>{{DifficultMode::easy, {}, none},
                                     {DifficultMode::hell, {}, hell},
                                     {DifficultMode::hell, {some, some, none}, hell},
                                     {DifficultMode::hell, {some}, some},
                                     {DifficultMode::hard, {none, some}, some},
                                     {DifficultMode::easy, {none, some}, none}}) {
        SongWithSingers run({.notes = {}, .difficulty = difficulty});
        run.map->mapDataConfigV2.difficultyConfigs = stage;
        run.map->enemyDamage = 7;
        run.Frames(10);
        const MapConfig config = run.game->mapData->mapDataConfigV2.GetCurrentConfig();
        EXPECT_EQ(config.enemyDamage, expected.enemyDamage);
        EXPECT_EQ(config.minHPRemainWhenEnemyDamage, expected.minHPRemainWhenEnemyDamage);
        EXPECT_EQ(config.minSpeed, expected.minSpeed);
        EXPECT_EQ(run.game->mapData->enemyDamage, expected.enemyDamage == -1 ? 7 : expected.enemyDamage);
        EXPECT_EQ(run.game->mapData->minHPRemainWhenEnemyDamage, std::max(expected.minHPRemainWhenEnemyDamage, 0));
    }
}

}
