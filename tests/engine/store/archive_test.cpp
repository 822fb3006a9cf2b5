#include "engine/base/log.h"
#include "engine/base/service.h"
#include "engine/store/archive.h"
#include "engine/store/text_asset.h"
#include <fstream>
#include <gtest/gtest.h>
#include <thread>

using namespace engine;

namespace {

class Pocket : public Asset {
public:
    std::shared_ptr<TextAsset> first, second;

    FIELDS(Pocket, Asset, first, second)
};
REGISTER(Pocket)

class PackedAssets : public testing::Test {
protected:
    // Packs items, given by name and text, and keeps their order. Returns the path of the archive.
    std::filesystem::path Pack(std::vector<std::pair<std::string, std::string>> items) {
        std::vector<Archive::Entry> entries;
        for (const auto& [name, text] : items) {
            const std::string aside = "items/" + std::to_string(entries.size());
            written.Write(aside, text);
            entries.push_back({name, written.Folder() / aside});
        }
        Archive::Write(folder / "packed", entries);
        return folder / "packed";
    }
    static std::shared_ptr<Archive> Load(const std::filesystem::path& file) {
        ArchiveLoading loading(file);
        while (!loading.IsDone()) std::this_thread::yield();
        return loading.Open();
    }

    TemporaryFolder folder;
    Files written{folder};
    Files game{folder / "game"};
    Resources resources{{game.Folder()}};
    Log log;
    Provide<Log> providedLog{log};
    Provide<Resources> provided{resources};
};

}

TEST_F(PackedAssets, KeepTheirOrderAndReferToEachOtherFirst) {
    game.Write("own.txt", "the game's");
    game.Write("shared.txt", "the game's");
    const auto file = Pack({{"z/pocket.json", R"({"type": "Pocket", "first": "own", "second": "shared", "new": 1})"},
                            {"own.txt", "packed"},
                            {"a.txt", ""}});
    for (const auto& archive : {Archive::Open(file), Load(file)}) {
        ASSERT_TRUE(archive);
        EXPECT_EQ(archive->Names(), (std::vector<std::string>{"z/pocket.json", "own.txt", "a.txt"}));
        const auto pocket = archive->Find<Pocket>("z/pocket");
        ASSERT_TRUE(pocket);
        EXPECT_EQ(pocket->first->text, "packed");
        EXPECT_EQ(pocket->second, resources.Find<TextAsset>("shared"));
        EXPECT_EQ(resources.Find<TextAsset>("own")->text, "the game's");
        EXPECT_FALSE(archive->Find<TextAsset>("shared")) << "the archive itself doesn't have it";

        const Ref<Archive> seen = archive.get();
        archive->Close();
        EXPECT_FALSE(seen);
        EXPECT_FALSE(archive->Find<Pocket>("z/pocket"));
        EXPECT_EQ(pocket->first->text, "packed") << "assets in use outlive the archive";
    }
    EXPECT_TRUE(log.lines.empty()) << log.lines.back().text << " (later versions may have more fields)";
}

TEST_F(PackedAssets, AreReportedIfDamagedOrOfAnotherFormat) {
    const std::string whole = ReadFile(Pack({{"a.txt", std::string(5000, 'a')}, {"b.txt", "b"}}));
    const auto open = [&](const std::string& bytes) {
        written.Write("tried", bytes);
        log.lines.clear();
        const auto opened = Archive::Open(folder / "tried");
        EXPECT_EQ(opened == nullptr, log.Has("is no archive"));
        EXPECT_EQ(opened == nullptr, Load(folder / "tried") == nullptr);
        return opened;
    };
    EXPECT_FALSE(open(""));
    EXPECT_FALSE(open("<html>not found</html>"));
    EXPECT_FALSE(open(whole.substr(0, whole.size() / 2)));
    EXPECT_FALSE(Archive::Open(folder / "gone"));

    std::string flipped = whole;
    flipped[40] = char(flipped[40] ^ 0x55); // within the first item
    const auto damaged = open(flipped);
    ASSERT_TRUE(damaged);
    EXPECT_FALSE(damaged->Find<TextAsset>("a"));
    EXPECT_TRUE(log.Has("a.txt: "));
    EXPECT_EQ(damaged->Find<TextAsset>("b")->text, "b");
}
