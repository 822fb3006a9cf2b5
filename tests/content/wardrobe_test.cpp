// The wardrobe's page, as a player uses it.
#include "engine/ui/controls.h"
#include "game/catalogue/level_controller.h"
#include "game/core/objects/scene_object_extensions.h"
#include "game/core/player_data_store.h"
#include "game/cosmetics/screens/item_preview.h"
#include "game/cosmetics/wardrobe.h"
#include "game/start/start.h"
#include "game/ui/widgets/toast_manager.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

struct Page : Stage {
    Page() {
        StartGame(app);
        PlayerDataStore::IsLoginBonusPopupShown = true;
        Load("scenes/ModeSelect5");
        Run(0.5);
        Touch("wardrobe");
    }
    void Touch(std::string_view part) {
        Tap(part);
        Run(0.2);
    }
    bool IsOwned(const char* prefix, const char* id) { return PlayerDataStore::IsResourceUnlocked(prefix, id); }
    bool IsShown(const std::string& id) {
        const Object& view = *Find<ItemPreview>()->object;
        return SceneObjectExtensions::FindDescendantByName(view, id) != nullptr;
    }
};

TEST(Wardrobe, TheFourthSingerCosts180CoinsAndNotOneLess) {
    Page page;
    PlayerDataStore::SetCoins(179);
    page.Touch("tumble");
    page.Touch("buy");
    EXPECT_TRUE(page.Has<Toast>());
    EXPECT_EQ(PlayerDataStore::GetCoins(), 179);
    EXPECT_FALSE(page.IsOwned("", "tumble"));
    EXPECT_EQ(Wardrobe::IdInUse(""), "default-bf");

    PlayerDataStore::SetCoins(180);
    auto* buy = page.Find<Button>("buy");
    buy->Click();
    buy->Click();
    page.Run(0.2);
    EXPECT_EQ(PlayerDataStore::GetCoins(), 0);
    EXPECT_EQ(Wardrobe::IdInUse(""), "tumble");
    EXPECT_TRUE(page.Has<RectArea>("tumble/worn"));
}

TEST(Wardrobe, AnAdvertOpensWhatItWasStartedFor) {
    Page page;
    page.app.ads.kinds = {AdKind::Rewarded};
    page.Touch("clove");
    page.Touch("advert");
    page.Find<Button>("Note")->Click();
    page.app.ads.Tell(AdEvent::Earned);
    page.app.ads.Tell(AdEvent::Closed);
    page.Run(1);
    EXPECT_EQ(Wardrobe::IdInUse(""), "clove");
    EXPECT_EQ(Wardrobe::IdInUse("NOTE-"), "default-note");
    EXPECT_FALSE(page.IsOwned("NOTE-", "clove"));
}

TEST(Wardrobe, ColoursALaneOfANoteSkin) {
    Page page;
    page.Touch("Note");
    page.Touch("reef");
    page.Touch("lane 2");
    page.Find<Slider>("red")->Set(0.5f);
    EXPECT_EQ(PlayerDataStore::GetNoteColor("reef_2"), (Color{0.5f, 1, 1}));
    page.Touch("lane 1");
    EXPECT_EQ(page.Find<Slider>("red")->value, 1);
    EXPECT_EQ(PlayerDataStore::GetNoteColor("reef_1"), Color());
    EXPECT_EQ(PlayerDataStore::GetNoteColor("reef_2").r, 0.5f);
    page.Touch("default-note");
    EXPECT_FALSE(page.Has<Slider>("red")) << "the usual notes keep their colours";
}

TEST(Wardrobe, ShowsAtOnceWhatIsTouchedAndAgainWhenItsTabIsReopened) {
    Page page;
    page.Touch("HealthBar");
    page.Tap("rope");
    EXPECT_TRUE(page.RunUntil([&] { return page.IsShown("rope"); }, 0.1));
    page.Touch("ComboText");
    EXPECT_FALSE(page.IsShown("rope"));
    page.Touch("HealthBar");
    EXPECT_TRUE(page.IsShown("rope"));
    page.Touch("back");
    EXPECT_FALSE(page.Has<RectArea>("sheet"));
    TheLevel().screenName = "TouchEffect";
    page.Touch("wardrobe");
    EXPECT_TRUE(page.IsShown("default-touch-effect"));
}

}
