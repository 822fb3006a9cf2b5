#include "engine/draw/drawable.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/player_storage.h"
#include "game/core/resource_families.h"
#include "game/core/storage_registry.h"
#include "game/cosmetics/wardrobe.h"
#include "tests/support/stage.h"
#include "workshop/serve/web/web_server.h"
#include <gtest/gtest.h>

namespace turnsong {

class WardrobeTest : public testing::Test {
protected:
    WardrobeTest() {
        GameConfig::Reset();
        Hang("healthbars/HealthBarResourceCollection", {"default-health-bar", "Rope", "gone"});
        const auto rope = std::make_shared<Template>();
        rope->object = ReadObject(R"({"name": "rope"})", "rope");
        stage.app.resources.Add("healthbars/prefabs/Rope", rope);
    }
    void Hang(const std::string& path, std::vector<std::string> ids) {
        const auto rail = std::make_shared<CharacterResourceCollection>();
        for (const std::string& id : ids) {
            rail->collection.push_back(std::make_shared<CharacterResource>());
            rail->collection.back()->id = id;
            rail->collection.back()->prefabFolder = "healthbars/prefabs";
        }
        stage.app.resources.Add(path, rail);
    }
    // Returns the item that a song would load; "" for the default one.
    std::string Worn(const std::string& kind = "healthbar-") {
        const Routine load = stage.game.StartRoutine(Wardrobe::Instance().LoadInUse(kind, &Wardrobe::Instance()));
        stage.RunUntil([&] { return !load.IsRunning(); });
        const auto* thing = load.As<AssetLoadResult>();
        return thing ? std::dynamic_pointer_cast<Template>(thing->LoadedObject)->object->name : "";
    }
    Stage stage;
};

TEST_F(WardrobeTest, LoadsTheItemInUse) {
    EXPECT_EQ(Worn(), "");
    PlayerStorage::InUse.Set("healthbar-", "rope"); // in lower case, as an older version of the game stored it
    EXPECT_EQ(Worn(), "rope");
    PlayerStorage::InUse.Set("healthbar-", "gone"); // its file is missing
    EXPECT_EQ(Worn(), "");
    PlayerStorage::InUse.Set("healthbar-", "unheard-of");
    EXPECT_EQ(Worn(), "");
    EXPECT_TRUE(stage.Logged("healthbar-unheard-of"));
}

TEST_F(WardrobeTest, RenewsADownloadedNoteSkinForTheNextSong) {
    WebServer server;
    const TemporaryFolder folder;
    const auto publish = [&](const std::string& name) {
        Files(folder).Write("skin", R"({"name": ")" + name + R"("})");
        const Archive::Entry entries[] = {{"notes/coral.json", folder / "skin"}};
        Archive::Write(folder / "archive", entries);
        server.Serve("/coral", {.body = ReadFile(folder / "archive")});
    };
    Hang("notes/ListNoteResourceCollection", {"default-note", "coral"});
    const std::string url = server.Address("/coral");
    Wardrobe::Instance().Find("NOTE-", "coral")->cloudAssetUrl = url;
    PlayerStorage::InUse.Set("NOTE-", "coral");
    publish("old");
    EXPECT_EQ(Worn("NOTE-"), "old");
    publish("new");
    EXPECT_EQ(Worn("NOTE-"), "old");
    const auto hours = std::chrono::hours(GameConfig::NUM_HOUR_EXPIRE_SONGDATA + 1);
    StorageRegistry::Instance().GetCachedAssetStorage().SetCacheTime(stage.clock.UtcNow() - hours, url);
    EXPECT_EQ(Worn("NOTE-"), "old");
    stage.RunUntil([&] { return server.Requests().size() == 2; });
    stage.Run(0.5);
    EXPECT_EQ(Worn("NOTE-"), "new");
}

TEST_F(WardrobeTest, FindsSeveralCollectionsInOneDownload) {
    const TemporaryFolder folder;
    Files(folder).Write("bars", R"({"collection": [{"type": "CharacterResource", "id": "new bar"}]})");
    Files(folder).Write("words", R"({"collection": [{"type": "CharacterResource", "id": "new words"}]})");
    const Archive::Entry entries[] = {{"HealthBarResourceCollection.json", folder / "bars"},
                                      {"ComboTextResourceCollection.json", folder / "words"}};
    Archive::Write(folder / "archive", entries);
    WebServer server;
    server.Serve("/all", {.body = ReadFile(folder / "archive")});
    GameConfig::HEALTHBAR_CLOUD_URL = GameConfig::COMBO_TEXT_EFFECT_CLOUD_URL = server.Address("/all");
    EXPECT_FALSE(Wardrobe::Instance().Find("healthbar-", "new bar"));
    EXPECT_FALSE(Wardrobe::Instance().Find("combotext-", "new words"));
    const Routine download = stage.game.StartRoutine(Wardrobe::Instance().DownloadCollections());
    ASSERT_TRUE(stage.RunUntil([&] { return !download.IsRunning(); }));
    EXPECT_TRUE(Wardrobe::Instance().Find("healthbar-", "new bar"));
    EXPECT_TRUE(Wardrobe::Instance().Find("combotext-", "new words"));
}

TEST_F(WardrobeTest, ListsItemsThatCanStillBeUnlocked) {
    PlayerDataStore::SetResourceUnlocked("healthbar-", "Rope", 1);
    const auto locked = Wardrobe::Instance().GetUnlockableCharacters("healthbar-");
    ASSERT_EQ(locked.size(), 1);
    EXPECT_EQ(locked[0]->id, "gone");
    EXPECT_EQ(ResourceIds("healthbar-"), (std::vector<std::string>{"default-health-bar", "Rope", "gone"}));
}

TEST_F(WardrobeTest, ShowsThePictureOfAnItemsTemplateIfItHasNoIcon) {
    const auto own = std::make_shared<Picture>(), drawn = std::make_shared<Picture>();
    CharacterResource item;
    EXPECT_EQ(item.Icon(), nullptr);
    item.iconRenderer = std::make_shared<Template>();
    item.iconRenderer->object = ReadObject(R"({"Sprite": {}})", "item");
    item.iconRenderer->object->Need<Sprite>().picture = drawn;
    EXPECT_EQ(item.Icon(), drawn);
    item.iconSprite = own;
    EXPECT_EQ(item.Icon(), own);
}

TEST_F(WardrobeTest, MultipliesCoinsOnlyWhileSkillsAreOn) {
    CharacterResource singer;
    for (const int times : {3, 2}) {
        const auto ear = std::make_shared<IncreaseCoinSkill>();
        ear->xTimes = times;
        singer.skills.push_back(ear);
    }
    GameConfig::ENABLE_CHARACTER_SKILL = 0;
    EXPECT_EQ(singer.CoinMultiplier(), 1);
    GameConfig::ENABLE_CHARACTER_SKILL = 1;
    EXPECT_EQ(singer.CoinMultiplier(), 3);
}

TEST_F(WardrobeTest, IgnoresAMissingSkill) {
    CharacterResource singer;
    singer.skills = {nullptr, std::make_shared<IncreaseCoinSkill>()};
    GameConfig::ENABLE_CHARACTER_SKILL = 1;
    EXPECT_EQ(singer.UsableSkills().size(), 1);
}

}
