#include "game/gameplay/stage/character_skeleton.h"
#include "tests/game/gameplay/stage/song_with_singers.h"
#include <gmock/gmock.h>

namespace turnsong {

// A singer with a single bone, which it lifts to sing.
constexpr const char* IN_PARTS = R"({
    "CharacterSkeleton": {"footTranform": "foot"},
    "Animator": {"controller": {
        "states": [
            {"name": "idle", "clip": {"length": 1, "events": [{"operation": "SettleInPose", "argument": "down"}]},
             "transitions": [{"to": "idle", "trigger": "Idle"}]},
            {"name": "Sing0", "clip": {"length": 0.5, "events": [{"operation": "ShowPose", "argument": "up"}]},
             "transitions": [{"to": "idle", "exitTime": 1}]},
            {"name": "Sing1", "clip": {"length": 0.5}, "transitions": [{"to": "idle", "exitTime": 1}]},
            {"name": "Sing3", "clip": {"length": 0.5}, "transitions": [{"to": "idle", "exitTime": 1}]},
            {"name": "SingLongStart0", "clip": {"length": 0.5}, "transitions": [{"to": "idle", "trigger": "SingLongEnd0"}]},
            {"name": "MissNote1", "clip": {"length": 0.5}, "transitions": [{"to": "idle", "exitTime": 1}]}],
        "fromAny": [{"trigger": "Sing0", "to": "Sing0"}, {"trigger": "Sing1", "to": "Sing1"}, {"trigger": "Sing3", "to": "Sing3"},
                    {"trigger": "SingLongStart0", "to": "SingLongStart0"}, {"trigger": "MissNote1", "to": "MissNote1"}]}},
    "children": [
        {"name": "sprite", "Skeleton": {"sortingOrder": 20, "figure": {"size": [200, 200], "bones": [{}], "poses": [
            {"name": "down", "changes": [{}], "looks": [0]}, {"name": "up", "changes": [{"move": [0, -50]}], "looks": [0]}]}}},
        {"name": "foot", "position": [0, -0.5]}
    ]
})";

TEST(CharacterSkeleton, TakesTheNearestPoseThatItHas) {
    SongWithSingers run({.notes = {}}, IN_PARTS);
    run.RunTo(1.8);
    Character& singer = run.Singer("me");
    const auto answer = [&](auto what, int direction) {
        singer.animator->Play("idle");
        (singer.*what)(direction);
        run.Frames(1);
        return run.State("me");
    };
    EXPECT_EQ(answer(&Character::Sing, 5), "Sing1");
    EXPECT_TRUE(run.app.log.Has("Call Sing :: 5") && run.app.log.Has("Call Sing :: 1"));
    EXPECT_EQ(answer(&Character::SingLongStart, 4), "SingLongStart0");
    EXPECT_EQ(answer(&Character::MissNote, 1), "MissNote1");
    EXPECT_EQ(singer.object->GetBelow<Skeleton>()->color, singer.colorChangeWhenMiss);
    EXPECT_EQ(answer(&Character::MissNote, 5), "idle");
    singer.SetSwapDirection(CharacterType::Boyfriend);
    EXPECT_EQ(answer(&Character::Sing, 0), "Sing3");
    EXPECT_EQ(singer.object->GetBelow<Skeleton>()->color, Color());
}

TEST(CharacterSkeleton, HoldsANoteInOneMovementWhateverTheBeat) {
    SongWithSingers run({.notes = {{2, 0, 2}}}, IN_PARTS);
    run.level->isBotPlay = true;
    run.RunTo(2.3);
    ASSERT_EQ(run.State("me"), "SingLongStart0");
    const float begun = run.Singer("me").animator->StateTime();
    run.RunTo(3.9);
    EXPECT_EQ(run.State("me"), "SingLongStart0");
    EXPECT_NEAR(run.Singer("me").animator->StateTime() - begun, 1.6 / 0.5, 0.1);
    run.RunTo(4.4);
    EXPECT_EQ(run.State("me"), "idle");
}

TEST(CharacterSkeleton, ItsGhostIsFaintAndMovesLikeIt) {
    SongWithSingers run({.notes = {{2, 3, 1}, {2, 0}}}, IN_PARTS);
    auto faint = std::make_shared<VeskColor>();
    faint->a = 0.4f;
    run.app.resources.Add("maps/ColorSubCharacter", faint);
    run.level->isBotPlay = true;
    run.RunTo(2.4);
    ASSERT_EQ(run.State("me_Sub"), "Sing0");
    const Character& ghost = run.Singer("me_Sub");
    EXPECT_FLOAT_EQ(ghost.object->GetBelow<Skeleton>()->color.a, 0.4f);
    EXPECT_EQ(run.Singer("me").GetAlpha(), 1);
    EXPECT_EQ(ghost.GetSortingOrder(), 19);
    run.RunTo(3.2);
    EXPECT_EQ(ghost.GetAlpha(), 0);
}

}
