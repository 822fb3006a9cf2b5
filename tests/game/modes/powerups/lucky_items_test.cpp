#include "game/core/game_config.h"
#include "game/modes/powerups/lucky_item.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

// Lucky items that stand still where a test puts them.
class LuckyItemTest : public testing::Test {
protected:
    LuckyItemTest() {
        GameConfig::Reset();
        itemTemplate->object = std::make_unique<Object>("item");
        itemTemplate->object->Add<LuckyItem>();
        manager = stage.game.root.AddNew("items")->Add<LuckyItems>();
    }
    LuckyItemController* AddKind(LuckyItemInfo info) {
        info.itemTemplate = itemTemplate;
        auto* kind = manager->object->AddNew("kind")->Add<LuckyItemController>();
        kind->itemInfo = info;
        manager->luckyItemsController.push_back(kind);
        return kind;
    }
    static LuckyItem& PutItem(LuckyItemController* kind, float height) {
        kind->GenerateItem();
        LuckyItem& item = *kind->AllLuckyItems().back();
        item.object->SetWorldPosition({0, height, 0});
        return item;
    }

    Stage stage;
    std::shared_ptr<Template> itemTemplate = std::make_shared<Template>();
    LuckyItems* manager = nullptr;
};

TEST_F(LuckyItemTest, AddUpWhileTheyWork) {
    auto* half = AddKind({.timeActivating = 5, .scoreBoostRate = 0.5f});
    auto* quarter = AddKind({.timeActivating = 10, .scoreBoostRate = 0.25f, .isNotLoseHPWhenMissNote = true});
    PutItem(half, 0).OnActivate();
    PutItem(quarter, 0).OnActivate();
    EXPECT_EQ(int(3 * manager->GetScoreBoost()), 5);
    EXPECT_TRUE(manager->IsNotLoseHpWhenMissNote());
    EXPECT_FALSE(manager->IsNotLoseHpWhenTouchWrong());

    stage.clock.scale = 0; // a pause, which doesn't stop the effects
    stage.Run(6);
    EXPECT_EQ(manager->GetScoreBoost(), 1.25f);
    stage.Run(5);
    EXPECT_EQ(manager->GetScoreBoost(), 1);
    EXPECT_FALSE(half->AllLuckyItems()[0]->object->IsActive());
}

TEST_F(LuckyItemTest, AreCaughtOneByOneFromTheLowest) {
    auto* kind = AddKind({});
    LuckyItem& high = PutItem(kind, 1);
    LuckyItem& low = PutItem(kind, -1);
    LuckyItem& twin = PutItem(kind, -1);
    EXPECT_FALSE(manager->HandleTouch({2.1f, 0}, false));
    for (LuckyItem* item : {&low, &twin, &high}) {
        EXPECT_FALSE(item->IsActivating());
        EXPECT_TRUE(manager->HandleTouch({2, 0}, false));
        EXPECT_TRUE(item->IsActivating());
    }
    EXPECT_FALSE(manager->HandleTouch({0, 0}, false));
}

TEST_F(LuckyItemTest, KeepToTheirLimit) {
    auto* kind = AddKind({.numberItemMax = 2, .timeActivating = 1});
    for (int i = 0; i < 3; ++i) {
        manager->GenerateLuckyItem(LuckyItemType::LuckyStar);
        if (!kind->AllLuckyItems().empty()) kind->AllLuckyItems()[0]->OnActivate();
        stage.Run(2); // the effect of the first item ends, so it can be reused
    }
    EXPECT_EQ(kind->AllLuckyItems().size(), 1);
    EXPECT_FALSE(kind->AllLuckyItems()[0]->object->IsActive());

    auto* never = AddKind({.type = LuckyItemType::LuckyStarItemBoost, .probabilityActive = 0});
    manager->GenerateLuckyItem(LuckyItemType::LuckyStarItemBoost);
    EXPECT_TRUE(never->AllLuckyItems().empty());
}

}
