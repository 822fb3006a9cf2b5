#include "engine/ui/controls.h"
#include "game/gameplay/cues/text_game_controller.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

class Letters : public testing::Test {
protected:
    Letters() {
        Object& board = *stage.object->AddNew("letters");
        auto& authored = *board.Add<TextGameController>();
        Object& panel = *board.AddNew("panel");
        panel.SetActive(false);
        authored.timeCountDown = panel.AddNew("time")->Add<TimeCountDown>();
        authored.timeCountDown->updateInterval = 0.1f;
        for (int i = 0; i < 6; ++i) {
            Object& slot = *panel.AddNew("slot");
            slot.Add<RectArea>()->sizeDelta = {80, 80};
            slot.Add<Image>();
            slot.AddNew("cover");
            authored.missingTextList.push_back(slot.Add<ImageAnimate>());
            Object& letter = *panel.AddNew("letter");
            letter.Add<RectArea>()->anchoredPosition = {float(i) - 2.5f, 3};
            letter.Add<Collider>()->size = {0.9f, 0.9f};
            authored.textList.push_back(letter.Add<Label>());
            const auto onTap = letter.Add<OnTapSprite>();
            onTap->onTap.calls = {
                {.target = &authored, .operation = "OnTapSpriteDown", .argument = Link{letter.thingId}}};
        }
        for (const char* name : {"art/A", "art/C", "art/E", "art/F", "art/F2", "art/H", "art/O", "art/1QUESTION"}) {
            authored.missingAlphaBet.push_back(std::make_shared<Picture>());
            authored.missingAlphaBet.back()->name = name;
        }
        authored.dataConfig = {{.time = 5, .percent = 1, .listText = {"CO FFEE"}}};
        run.RunTo(1);
        game = TextGameController::ins;
        game->onTrueText.Add(game.Get(), [this] { told += "true "; });
        game->onWrongText.Add(game.Get(), [this] { told += "wrong "; });
        game->onCompleteText.Add(game.Get(), [this] { told += "complete "; });
        game->onOutOfTime.Add(game.Get(), [this] { told += "late "; });
        game->onClose.Add(game.Get(), [this] { told += "close "; });
    }
    bool IsShown() const { return game->object->children[0]->IsActive(); }
    void Tap(char letter) { // the first such letter on the screen
        for (const auto& label : game->textList) {
            if (!label->object->IsActive() || label->text != std::string(1, letter)) continue;
            run.app.input.Press(1, run.game->mainCamera->ToScreen(label->object->WorldPosition()));
            run.Frames(2);
            run.app.input.Release(1);
            return run.Frames(2);
        }
        ADD_FAILURE() << "there is no " << letter;
    }

    SongRun run{{.notes = {{29, 0}}}};
    MapData& stage = *run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>();
    Ref<TextGameController> game;
    std::string told;
};

}

TEST_F(Letters, AreTappedInOrderAndEitherOfTwoEqualOnesWillDo) {
    game->Play(6);
    run.Frames(1);
    EXPECT_EQ(game->currentText, "COFFEE");
    EXPECT_EQ(game->timeLimit, 5);
    for (const char letter : std::string("COFFE")) Tap(letter);
    EXPECT_EQ(told, "true true true true true ");
    EXPECT_FALSE(game->missingTextList[4]->object->children[0]->IsActive());
    EXPECT_TRUE(game->missingTextList[5]->object->children[0]->IsActive()) << "the second E is still covered";
    told.clear();
    Tap('E');
    EXPECT_EQ(told, "true close complete ");
    EXPECT_FALSE(IsShown());
    run.Frames(60 * 7);
    EXPECT_EQ(told, "true close complete ") << "the countdown has ended with the word";
}

TEST_F(Letters, HaveTheirPicturesInTheFirstWordToo) {
    for (const auto& slot : game->missingTextList) slot->autoPlay = false;
    game->Play(6);
    run.Frames(2);
    const auto& picture = game->missingTextList[0]->object->Get<Image>()->picture;
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->name, "art/C");
}

TEST_F(Letters, DisappearAfterAWrongTap) {
    game->Play(6);
    run.Frames(1);
    Tap('C');
    Tap('E');
    EXPECT_EQ(told, "true wrong close ");
    EXPECT_FALSE(IsShown());
}

TEST_F(Letters, WaitWhileTheSongIsPausedAndDisappearWhenItIsLost) {
    game->Play(6);
    run.Frames(120);
    run.game->PauseGame();
    run.Frames(600);
    EXPECT_EQ(told, "");
    run.game->ResumeGame();
    for (int i = 0; i < 600 && !run.game->isPlaying(); ++i) run.Frames(1);
    run.Frames(60 * 2);
    EXPECT_EQ(told, "");
    EXPECT_TRUE(IsShown());
    run.Frames(80);
    EXPECT_EQ(told, "late close ");

    told.clear();
    game->Play(6);
    run.game->PreGameOver();
    run.Frames(2);
    EXPECT_EQ(told, "close ");
    EXPECT_FALSE(IsShown());
}

TEST_F(Letters, ShowOnlyWordsThatHavePicturesAndRoom) {
    game->Play(4); // no list has words for so few seconds, so the default word comes
    EXPECT_EQ(game->currentText, "HAHA");
    EXPECT_EQ(game->timeLimit, 12);
    EXPECT_FALSE(game->missingTextList[4]->object->IsActive());

    game->missingAlphaBet[6]->name = "art/É"; // instead of O
    game->dataConfig[0].listText = {"F?A CHÉFFE"};
    game->Play(6);
    EXPECT_EQ(game->currentText, "F?ACHÉ");
    EXPECT_EQ(game->missingTextList[0]->spriteList.size(), 2u);
    EXPECT_EQ(game->missingTextList[1]->spriteList[0]->name, "art/1QUESTION");

    game->dataConfig[0].listText = {"fEE"};
    game->Play(6);
    EXPECT_FALSE(IsShown());
    EXPECT_TRUE(The<Log>().Has("there is no picture of the letter f in fEE"));
}

}
