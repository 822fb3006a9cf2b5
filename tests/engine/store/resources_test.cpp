#include "engine/base/log.h"
#include "engine/store/files.h"
#include "engine/store/read_ahead.h"
#include "engine/store/resources.h"
#include "engine/store/text_asset.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

class Prize : public Asset {
public:
    int count = 0;

    FIELDS(Prize, Asset, count)
};
class Jewel : public Prize {
public:
    std::shared_ptr<Prize> setting;

    FIELDS(Jewel, Prize, setting)
};
REGISTER(Prize)
REGISTER(Jewel)

class ShippedFiles : public testing::Test {
protected:
    TemporaryFolder folder;
    Files first{folder / "first"}, second{folder / "second"};
    Resources resources{{first.Folder(), second.Folder()}};
    Log log;
    Provide<Log> providedLog{log};
    Provide<Resources> provided{resources};
};

}

TEST_F(ShippedFiles, FindReturnsTheSameAssetForItsTypeAndItsBaseClass) {
    first.Write("ring.json", R"({"type": "Jewel", "count": 2, "setting": "gold"})");
    first.Write("gold.json", R"({"type": "Prize", "count": 1})");
    const auto prize = resources.Find<Prize>("ring");
    ASSERT_TRUE(prize);
    EXPECT_EQ(prize->count, 2);
    EXPECT_EQ(resources.Find<Jewel>("ring"), prize);
    EXPECT_EQ(resources.Find<Jewel>("ring")->setting, resources.Find<Prize>("gold"));
    EXPECT_FALSE(resources.Find<Jewel>("gold"));
    EXPECT_TRUE(log.Has("gold.json: its type isn't a Jewel"));
    EXPECT_EQ(resources.Find<Prize>("gold")->count, 1) << "the failed request hasn't changed it";

    resources.Add("made", std::make_shared<Jewel>());
    EXPECT_TRUE(resources.Find<Prize>("made"));
}

TEST_F(ShippedFiles, NameNestedAssetsByTheirPath) {
    first.Write("crown.json", R"({"type": "Jewel", "setting": {"count": 1}})");
    EXPECT_EQ(resources.Find<Jewel>("crown")->setting->name, "crown/setting") << "for the log";
}

TEST_F(ShippedFiles, ComeFromTheFirstFolderThatHasThem) {
    first.Write("texts/a.txt", "first");
    second.Write("texts/a.txt", "second");
    second.Write("texts/b.txt", "second");
    EXPECT_EQ(resources.Find<TextAsset>("texts/a")->text, "first");
    EXPECT_EQ(resources.Find<TextAsset>("texts/b")->text, "second");
    EXPECT_EQ(resources.List("texts"), (std::vector<std::string>{"texts/a", "texts/b"}));
    EXPECT_FALSE(resources.Find<TextAsset>("../first/texts/a"));
}

TEST_F(ShippedFiles, ThatAreBrokenAreReportedOnce) {
    first.Write("broken.json", R"({"count": )");
    for (int i = 0; i < 2; ++i) EXPECT_FALSE(resources.Find<Prize>("broken"));
    EXPECT_EQ(log.lines.size(), 1u);
    EXPECT_TRUE(log.Has("broken.json"));
}

TEST_F(ShippedFiles, ReadAheadListsATemplateAfterTheTemplatesThatItUses) {
    first.Write("street.json",
                R"({"children": [{"template": "house"}, {"name": "sign", "template": "lamp"}, {"template": "gone"}]})");
    first.Write("house.json", R"({"children": [{"name": "street", "template": "lamp"}]})");
    first.Write("lamp.json", R"({"name": "house"})");
    const ReadAhead street("street");
    ASSERT_TRUE(street.IsDone());
    EXPECT_EQ(street.Templates(), (std::vector<std::string>{"lamp", "house", "street"}));
}

TEST_F(ShippedFiles, ThatWereReadAheadAreNotReadAgain) {
    first.Write("ring.json", R"({"type": "Jewel", "count": 1, "setting": "boxes/gold"})");
    second.Write("boxes/gold.json", R"({"type": "Prize", "count": 1})");
    first.Write("broken.json", R"({"setting": "boxes/gold", )");
    first.Write("other.json", R"({"type": "Jewel", "count": 1})");
    const auto change = [&] { // from now on, the files contain a count of 2 instead of 1
        for (const char* name : {"ring.json", "other.json"}) first.Write(name, R"({"type": "Jewel", "count": 2})");
        second.Write("boxes/gold.json", R"({"type": "Prize", "count": 2})");
    };
    {
        const ReadAhead ring("ring"), broken("broken"), other("other");
        ASSERT_TRUE(ring.IsDone() && broken.IsDone() && other.IsDone());
        change();
        const auto jewel = resources.Find<Jewel>("ring");
        EXPECT_EQ(jewel->count, 1);
        EXPECT_EQ(jewel->setting->count, 1);
        EXPECT_FALSE(resources.Find<Jewel>("broken"));
        EXPECT_TRUE(log.Has("broken.json"));
    }
    EXPECT_EQ(resources.Find<Jewel>("other")->count, 2) << "read anew, without the ReadAhead";
}
