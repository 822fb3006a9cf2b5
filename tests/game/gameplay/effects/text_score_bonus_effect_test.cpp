#include "game/core/game_config.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/effects/text_score_bonus_effect.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>

namespace turnsong {

class JudgementText : public testing::Test {
protected:
    JudgementText() {
        for (char digit = '0'; digit <= '9'; ++digit) digits.push_back(std::make_shared<Picture>());
    }
    Sprite* AddSprite(Object* parent, const char* name) { return parent->AddNew(name)->Add<Sprite>(); }

    TextScoreBonusEffect& Make(int places, bool hasContainer = true) {
        Object* text = stage.game.root.AddNew("text");
        text->SetActive(false);
        auto& effect = *text->Add<TextScoreBonusEffect>();
        Object* all = text->AddNew("all");
        if (hasContainer) effect.container = all;
        effect.ratingContainer = all->AddNew("words");
        effect.comboContainer = all->AddNew("digits");
        effect.gTextPerfect = AddSprite(effect.ratingContainer.Get(), "perfect");
        effect.gTextGood = AddSprite(effect.ratingContainer.Get(), "good");
        effect.gTextCool = AddSprite(effect.ratingContainer.Get(), "cool");
        effect.gTextBad = AddSprite(effect.ratingContainer.Get(), "bad");
        for (int i = 0; i < places; ++i) {
            Sprite* place = AddSprite(effect.comboContainer.Get(), "digit");
            if (i < 3) effect.numSprites.push_back(place);
        }
        effect.numSpritesSource = digits;
        effect.mainText = all->AddNew("offset")->Add<Label>();
        text->SetActive(true);
        return effect;
    }
    std::string Digits(const TextScoreBonusEffect& effect) const {
        std::string shown;
        for (const auto& place : effect.numSprites) {
            const auto digit = std::ranges::find(digits, place->picture);
            if (place->object->IsActiveInTree()) shown += char('0' + (digit - digits.begin()));
        }
        return shown;
    }

    Stage stage;
    std::vector<std::shared_ptr<Picture>> digits;
};

TEST_F(JudgementText, ShowsTheComboWithAtLeastThreeDigits) {
    const struct {
        int places;
        const char* combo;
        const char* shown;
    } cases[] = {{3, "7", "007"}, {3, "42", "042"}, {3, "100", "100"},   {3, "1234", "123"},  {3, "0", ""},
                 {3, "", ""},     {4, "5", "005"},  {4, "1234", "1234"}, {4, "12345", "1234"}};
    for (const auto& [places, combo, shown] : cases) {
        TextScoreBonusEffect& effect = Make(places);
        effect.PlayEffectByState(BonusState::GOOD, combo, "", 121);
        EXPECT_EQ(Digits(effect), shown) << combo << " on " << places;
        EXPECT_TRUE(effect.gTextGood->object->IsActive() && !effect.gTextPerfect->object->IsActive());
    }
}

TEST_F(JudgementText, RisesFadesAndGoesBackToItsPool) {
    TextScoreBonusEffect& effect = Make(3);
    GameObjectPool pool;
    pool.AddInUse(*effect.object);
    effect.pool = &pool;
    effect.PlayEffectByState(BonusState::PERFECT, "12", "-3.5ms", 121);
    stage.Run(0.5);
    EXPECT_NEAR(effect.gTextPerfect->object->position.y, 0.3f, 0.02f);
    EXPECT_EQ(pool.CountFree(), 0u);
    stage.Run(0.3);
    EXPECT_LT(effect.gTextPerfect->color.a, 0.5f);
    stage.Run(0.3);
    EXPECT_EQ(pool.CountFree(), 1u);
    EXPECT_FALSE(effect.container->IsActive());

    effect.PlayEffectByState(BonusState::PERFECT, "13", "", 122);
    EXPECT_FLOAT_EQ(effect.gTextPerfect->color.a, 1);
    EXPECT_FLOAT_EQ(effect.gTextPerfect->object->position.y, 0) << "the next use starts from the original position";
}

TEST_F(JudgementText, HidesThePreviousOneInTheSamePlace) {
    TextScoreBonusEffect &first = Make(3), &second = Make(3), &ofAnother = Make(3);
    ofAnother.object->position.y = 4; // as for the other player of a duel
    first.PlayEffectByState(BonusState::PERFECT, "1", "", 121);
    ofAnother.PlayEffectByState(BonusState::GOOD, "1", "", 122);
    second.PlayEffectByState(BonusState::BAD, "2", "", 123);
    EXPECT_FALSE(first.container->IsActive());
    EXPECT_TRUE(second.container->IsActive());
    EXPECT_TRUE(ofAnother.container->IsActive());
}

TEST_F(JudgementText, FollowsTheDisplaySettings) {
    TextScoreBonusEffect& effect = Make(3);
    SettingController::IsShowRating.Set(false);
    effect.PlayEffectByState(BonusState::PERFECT, "5", "", 121);
    EXPECT_FALSE(effect.ratingContainer->IsActive());
    EXPECT_TRUE(effect.comboContainer->IsActive());
    SettingController::IsShowHUD.Set(false);
    effect.PlayEffectByState(BonusState::PERFECT, "6", "", 122);
    EXPECT_FALSE(effect.comboContainer->IsActive() || effect.mainText->object->IsActive());
}

TEST_F(JudgementText, CanBeAPlainText) {
    TextScoreBonusEffect& effect = Make(3, false);
    effect.colorEffectCool = {0, 1, 0, 1};
    effect.PlayEffectByState(BonusState::COOL, "12", "3ms", 121);
    EXPECT_EQ(effect.mainText->text, "x12");
    EXPECT_EQ(effect.mainText->color, effect.colorEffectCool);
    stage.Run(0.15);
    EXPECT_FLOAT_EQ(effect.mainText->object->scale.x, 1);
    stage.Run(0.9);
    EXPECT_LT(effect.mainText->color.a, 0.01f);
}

}
