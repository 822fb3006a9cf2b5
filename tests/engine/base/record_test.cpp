#include "engine/base/json.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

enum class Mood { Calm, Loud };
NAMED_VALUES(Mood, Calm, Loud)

struct Band {
    float from = 0, to = 1;
    std::string text = "x";
    std::vector<int> steps;
    Mood mood = Mood::Calm;
    Color color;
    Vec2 place;

    FIELDS(Band, NoBase, from, to, text, steps, mood, color, place)
};
REGISTER(Band)

struct Test : Asset {
    int target = 3;
    virtual bool Passes(int) = 0;
    FIELDS(Test, Asset, target)
};
REGISTER(Test)

struct Below : Test {
    bool Passes(int n) override { return n < target; }
    FIELDS(Below, Test)
};
REGISTER(Below)

struct All : Test {
    std::vector<std::shared_ptr<Test>> tests;
    bool Passes(int n) override {
        return std::ranges::all_of(tests, [&](const auto& t) { return t->Passes(n); });
    }
    FIELDS(All, Test, tests)
};
REGISTER(All)

class Singer : public Thing {
public:
    std::string heard;
    void Zoom(float f) { heard += "zoom " + std::to_string(int(f * 10)); }
    void Say(const std::string& text) { heard += text; }
    void Look(Ref<Singer> other) { heard += other ? "someone" : "no one"; }
    void Any(const Argument& argument) { heard += std::to_string(argument.index()); }
    virtual void Sing() { heard += "la"; }
    FIELDS(Singer, NoBase, heard)
    OPERATIONS(Zoom, Say, Look, Any, Sing)
};
REGISTER(Singer)

class Ghost : public Singer {
public:
    void Sing() override { heard += "hoo"; }
    FIELDS(Ghost, Singer)
};
REGISTER(Ghost)

TEST(Record, ReadsNamedFieldsAndKeepsTheOthers) {
    Band band;
    const auto faults = ReadJson(
        R"({"to": 2.5, "steps": [1, 2], "mood": "Loud", "color": "#ff000080", "place": [1, -2], "text": null,
            "other": 1})",
        band);
    EXPECT_TRUE(faults.empty());
    EXPECT_EQ(band.from, 0);
    EXPECT_EQ(band.to, 2.5f);
    EXPECT_EQ(band.text, "x");
    EXPECT_EQ(band.steps, (std::vector{1, 2}));
    EXPECT_EQ(band.mood, Mood::Loud);
    EXPECT_EQ(band.color, (Color{1, 0, 0, 128 / 255.0f}));
    EXPECT_EQ(band.place, (Vec2{1, -2}));
}

TEST(Record, WritesWhatItReads) {
    Band band, again;
    band.to = 0.1f;
    band.steps = {4};
    band.mood = Mood::Loud;
    const std::string text = WriteJson(band);
    EXPECT_NE(text.find(R"("to":0.1,)"), std::string::npos) << text;
    EXPECT_TRUE(ReadJson(text, again).empty());
    EXPECT_EQ(WriteJson(again), text);
}

TEST(Record, ReportsFaultsWithTheirPath) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"too": 2})", "/too: is no field of Band"},
        {R"({"steps": [1, "a"]})", "/steps/1: is no number"},
        {R"({"steps": [2147483648]})", "/steps/0: is too large"},
        {R"({"steps": [-1e12]})", "/steps/0: is too large"},
        {R"({"mood": "Sad"})", "/mood: is none of Calm Loud"},
        {R"({"color": "red"})", "/color: is no colour"},
        {R"([1])", "/: is no record"},
    };
    for (const auto& [text, fault] : cases) {
        Band band;
        EXPECT_EQ(ReadJson(text, TypeOf<Band>(), &band, {}, true), std::vector<std::string>{fault});
    }
    Band band;
    for (const char* text : {"{", R"({"to": 1e999})"}) EXPECT_EQ(ReadJson(text, band).size(), 1u) << text;
}

TEST(Record, AnAssetHasTheTypeThatTheFileNames) {
    All all;
    const auto faults = ReadJson(
        R"({"tests": [{"type": "Below", "target": 5}, {"type": "All", "tests": [{"type": "Below", "target": 4}]}]})",
        all);
    EXPECT_TRUE(faults.empty());
    EXPECT_TRUE(all.Passes(3));
    EXPECT_FALSE(all.Passes(4));
    EXPECT_EQ(ReadJson(R"({"tests": [{"type": "Band"}]})", all).size(),
              2u); // faults: one for the type, one for the missing asset
}

TEST(Record, OperationsAreCalledByNameWithConvertedArguments) {
    Ghost ghost;
    const std::tuple<const char*, Argument, const char*> cases[] = {
        {"Zoom", 2, "zoom 20"},
        {"Zoom", 0.5f, "zoom 5"},
        {"Say", std::string("hi"), "hi"},
        {"Look", Link(Ref<Singer>(&ghost)), "someone"},
        {"Look", {}, "no one"},
        {"Any", std::string("a"), "4"},
        {"Sing", {}, "hoo"},
    };
    for (const auto& [name, argument, heard] : cases) {
        ghost.heard.clear();
        TypeOf<Ghost>().FindOperation(name)->call(BeginOf(ghost), argument);
        EXPECT_EQ(ghost.heard, heard) << name;
    }
    EXPECT_EQ(TypeOf<Ghost>().FindOperation("Dance"), nullptr);
}

TEST(Ref, IsFalseOnceItsTargetIsDestroyed) {
    Ref<Singer> never, gone, same;
    {
        Singer singer;
        gone = same = &singer;
        gone->Sing();
    }
    Singer next; // may get the same address as the destroyed one
    EXPECT_FALSE(gone);
    EXPECT_TRUE(gone.IsSet());
    EXPECT_FALSE(never.IsSet());
    EXPECT_EQ(gone, same);
    EXPECT_NE(gone, Ref(&next));
    EXPECT_THROW(gone->Sing(), Missing);
}

}
}
