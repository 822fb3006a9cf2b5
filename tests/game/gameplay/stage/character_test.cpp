#include "engine/store/files.h"
#include "game/core/debug_log.h"
#include "tests/game/gameplay/stage/song_with_singers.h"
#include <gmock/gmock.h>

namespace turnsong {

using testing::ElementsAre;

// Runs the song until a time, and returns each animation that the singer starts, with its time.
static std::vector<std::string> Moves(SongWithSingers& run, const char* singer, double until) {
    std::vector<std::string> moves;
    const Animator& animator = *run.Singer(singer).animator;
    while (run.Time() < until) {
        const float before = animator.StateTime();
        const std::string state = animator.StateName();
        run.Frames(1);
        const bool isNew = animator.StateName() != state || animator.StateTime() < before;
        if (isNew) moves.push_back(Format("{} {:0.0}", animator.StateName(), run.Time()));
    }
    return moves;
}

TEST(Character, DancesOnEverySecondBeat) {
    SongWithSingers run({.notes = {}});
    run.RunTo(1.5);
    EXPECT_THAT(Moves(run, "me", 5), ElementsAre("idle 1.7", "idle 2.7", "idle 3.7", "idle 4.7"));
    EXPECT_NEAR(run.Singer("me").animator->GetFloat("IdleSpeed"), 1 / 0.5 / 1.85, 0.001)
        << "the movement ends before the next one";
    auto clip = std::make_shared<AnimationClip>();
    clip->length = 2;
    run.Singer("them").idleClip = clip;
    run.Singer("them").Idle(60);
    EXPECT_NEAR(run.Singer("them").animator->GetFloat("IdleSpeed"), 2 / 1.85, 0.001);
}

TEST(Character, ADancerStepsToEachSideInTurnEvenAfterSinging) {
    const char* const singlePose = R"({"pictures": [{"frames": [{}]}]})";
    for (const char* step : {R"({"length": 0.4})", singlePose}) {
        const std::string singer = R"({"Character": {}, "Animator": {"controller": {
            "states": [{"name": "idle"}, {"name": "wave", "clip": STEP},
                       {"name": "danceLeft", "clip": STEP}, {"name": "danceRight", "clip": STEP},
                       {"name": "Sing0", "clip": {"length": 0.6}, "transitions": [{"to": "idle", "exitTime": 1}]}],
            "fromAny": [{"trigger": "danceLeft", "to": "danceLeft"}, {"trigger": "danceRight", "to": "danceRight"},
                        {"trigger": "Sing0", "to": "Sing0"}]}}})";
        SongWithSingers run({.notes = {{3, 0}}}, Replace(singer, "STEP", step).c_str());
        run.level->isBotPlay = true;
        run.RunTo(2);
        EXPECT_THAT(Moves(run, "me", 5), ElementsAre("danceRight 2.2", "danceLeft 2.7", "Sing0 3.2", "idle 3.8",
                                                     "danceRight 4.2", "danceLeft 4.7"))
            << step;
        run.Singer("me").PlayAnimationByName("wave");
        run.Singer("me").Idle(120);
        run.Frames(1);
        EXPECT_EQ(run.State("me"), "wave") << "a beat at the same time doesn't replace a special animation";
    }
}

TEST(Character, ADancerThatCanIdleStepsUntilItSings) {
    SongWithSingers run({.notes = {{3, 0}}},
                        R"({"Character": {"curAnim": "idle_stop"}, "Animator": {"controller": {
        "states": [{"name": "idle"}, {"name": "rest", "clip": {"length": 0.4}, "transitions": [{"to": "idle", "exitTime": 1}]},
                   {"name": "danceLeft", "clip": {"length": 0.4}}, {"name": "danceRight", "clip": {"length": 0.4}},
                   {"name": "Sing0", "clip": {"length": 0.6}, "transitions": [{"to": "idle", "exitTime": 1}]}],
        "fromAny": [{"trigger": "danceLeft", "to": "danceLeft"}, {"trigger": "danceRight", "to": "danceRight"},
                    {"trigger": "Sing0", "to": "Sing0"}, {"trigger": "Idle", "to": "rest"}]}}})");
    run.level->isBotPlay = true;
    run.RunTo(2);
    EXPECT_THAT(Moves(run, "me", 4.4),
                ElementsAre("danceRight 2.2", "danceLeft 2.7", "Sing0 3.2", "idle 3.8", "rest 4.2"));
}

TEST(Character, SingsToTheEndWhateverTheBeat) {
    SongWithSingers run({.notes = {{2, 0}, {4, 3, 0, false}}});
    run.level->isBotPlay = true;
    run.RunTo(2);
    EXPECT_THAT(Moves(run, "me", 4), ElementsAre("Sing0 2.2", "idle 3.0", "idle 3.7"));
    EXPECT_THAT(Moves(run, "them", 5.5), ElementsAre("Sing3 4.2", "idle 5.0"));
}

TEST(Character, AHeldNoteRestartsItsAnimationUntilItIsReleased) {
    SongWithSingers run({.notes = {{2, 0, 0.5}}});
    run.level->isBotPlay = true;
    run.RunTo(2);
    const auto held = testing::StartsWith("SingLongStart0"); // restarts every 0.165 s
    EXPECT_THAT(Moves(run, "me", 3), ElementsAre("SingLongStart0 2.2", held, held, held, "idle 2.7"));
}

TEST(Character, AMissShowsUntilTheNextDance) {
    SongWithSingers run({.notes = {{1.6f, 2}}});
    run.RunTo(1.8);
    const Sprite& body = *run.Singer("me").object->GetBelow<Sprite>();
    run.Singer("me").SetAlpha(0.5f);
    run.Singer("me").color->a = 0.5f;
    while (run.State("me") != "MissNote2") run.Frames(1);
    EXPECT_EQ(body.color, (Color{85 / 255.0f, 40 / 255.0f, 193 / 255.0f, 0.5f}));
    run.RunTo(run.Time() + 0.35);
    EXPECT_EQ(run.State("me"), "idle");
    EXPECT_NE(body.color.r, 1);
    run.RunTo(2.8);
    EXPECT_EQ(body.color, (Color{1, 1, 1, 0.5f}));
}

TEST(Character, TakesThePoseOfTheDirection) {
    SongWithSingers run({.notes = {}});
    run.RunTo(1.8); // just after a beat, so that no dance step interferes
    Character& singer = run.Singer("me");
    struct Case {
        CharacterType side;
        void (Character::*what)(int);
        int direction;
        const char* state;
    };
    constexpr auto drawnForIt = CharacterType::Opponent, mirrored = CharacterType::Boyfriend;
    for (const auto& [side, what, direction, state] :
         std::initializer_list<Case>{{drawnForIt, &Character::Sing, 0, "Sing0"},
                                     {drawnForIt, &Character::Sing, 3, "Sing3"},
                                     {drawnForIt, &Character::Sing, 7, "Sing3"},
                                     {drawnForIt, &Character::Sing, 1, "idle"},
                                     {drawnForIt, &Character::MissNote, 2, "MissNote2"},
                                     {drawnForIt, &Character::MissNote, 6, "idle"},
                                     {mirrored, &Character::Sing, 0, "Sing3"},
                                     {mirrored, &Character::Sing, 4, "Sing3"},
                                     {mirrored, &Character::SingLongStart, 3, "SingLongStart0"},
                                     {mirrored, &Character::MissNote, 2, "MissNote2"}}) {
        singer.animator->Play("idle");
        singer.SetSwapDirection(side);
        (singer.*what)(direction);
        run.Frames(1);
        EXPECT_EQ(run.State("me"), state) << int(side) << " " << direction;
    }
}

TEST(Character, CanShipInAnArchiveWithItsPoses) {
    const TemporaryFolder content;
    WritePng({2, 1, std::vector<std::uint8_t>(8, 255)}, content / "idle.png");
    Files(content).Write("singer.json", R"({"Character": {"posesFolder": "poses/singer"}, "Sprite": {}})");
    const Archive::Entry entries[] = {{"chars/singer.json", content / "singer.json"},
                                      {"poses/singer/idle.png", content / "idle.png"}};
    Archive::Write(content / "singers.zip", entries);
    const SongRun run({.notes = {}, .content = {content}});
    Routine load = PackedFileBundleSource::FromAssetPath("singers.zip", "singer")->Load(&TypeOf<Template>());
    ASSERT_TRUE(load.Step() && load.As<AssetLoadResult>());
    EXPECT_EQ(load.As<AssetLoadResult>()->As<Character>()->poses.size(), 1u);
}

TEST(Character, ASpecialAnimationIsNotInterrupted) {
    SongWithSingers run({.notes = {}});
    run.RunTo(2);
    Character& singer = run.Singer("me");
    singer.Sing(0); // replaced within the same frame
    singer.PlayAnimationByName("wave");
    DebugLog::isOn = true;
    singer.PlayAnimationByName("nothing that it knows");
    DebugLog::isOn = false;
    EXPECT_TRUE(run.app.log.Has("/me has no animation nothing that it knows"));
    run.Frames(1);
    for (int i = 0; i < 30; ++i) {
        singer.Sing(0);
        run.Frames(1);
        ASSERT_EQ(run.State("me"), "wave");
    }
    run.Frames(6);
    singer.Sing(0);
    run.Frames(1);
    EXPECT_EQ(run.State("me"), "Sing0");

    singer.PlayAnimationByName("wave");
    singer.object->SetActive(false);
    singer.object->SetActive(true);
    singer.Sing(0);
    run.Frames(1);
    EXPECT_EQ(run.State("me"), "Sing0") << "hiding the singer ends the animation";

    singer.SingLongStart(0);
    singer.object->SetActive(false);
    singer.object->SetActive(true);
    run.Frames(20);
    EXPECT_EQ(run.State("me"), "idle") << "and releases a held note";
}

TEST(Character, AGhostSingsTheSecondOfTwoSimultaneousNotes) {
    SongWithSingers run({.notes = {{2, 0, 1}, {2, 3}, {6, 3}, {6, 0, 1}}});
    run.level->isBotPlay = true;
    run.RunTo(2.4);
    EXPECT_EQ(run.State("me"), "SingLongStart0");
    EXPECT_EQ(run.State("me_Sub"), "Sing3");
    const Character& singer = run.Singer("me");
    const Character& ghost = run.Singer("me_Sub");
    EXPECT_EQ(ghost.GetAlpha(), 1);
    EXPECT_LT(ghost.GetSortingOrder(), singer.GetSortingOrder());
    EXPECT_EQ(ghost.GetFootPosition(), singer.GetFootPosition());

    run.RunTo(3.2);
    EXPECT_EQ(ghost.GetAlpha(), 0);
    singer.object->position.x = 1;
    run.RunTo(6.4);
    EXPECT_EQ(ghost.GetAlpha(), 1) << "the same ghost again";
    EXPECT_EQ(ghost.object->position.x, 1);
}

TEST(Character, ChartsHaveManyNamesForThePlacesOfSingers) {
    const std::pair<const char*, CharacterType> cases[] = {
        {" GF ", CharacterType::Girlfriend}, {"girlfriend", CharacterType::Girlfriend},
        {"Dad", CharacterType::Opponent},    {"opponent", CharacterType::Opponent},
        {"2", CharacterType::Girlfriend},    {"anybody", CharacterType::Boyfriend}};
    for (const auto& [text, type] : cases) EXPECT_EQ(Character::GetCharacterType(text), type) << text;
}

}
