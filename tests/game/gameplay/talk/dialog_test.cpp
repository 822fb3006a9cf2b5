#include "engine/app/app.h"
#include "engine/draw/picture.h"
#include "engine/scene/event_list.h"
#include "engine/store/files.h"
#include "engine/store/resources.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/objects/image_animate.h"
#include "game/gameplay/talk/dialog.h"
#include "game/gameplay/talk/reading_time.h"
#include <gtest/gtest.h>

namespace turnsong {

class DialogTest : public testing::Test {
protected:
    DialogTest() {
        box = app.game.root.AddNew("talk");
        dialog = box->Add<Dialog>();
        dialog->dialogText = box->AddNew("words")->Add<Label>();
        dialog->opPlayer = box->AddNew("them");
        dialog->myPlayer = box->AddNew("me");
    }
    void Say(const std::string& text) {
        auto script = std::make_shared<TextAsset>();
        script->text = text;
        dialog->dialogTextAsset = script;
        dialog->onEnd = {ForEver(), [this] { ++ends; }};
        dialog->Load("");
    }
    void Run(double seconds) {
        for (int i = 0; i < std::lround(seconds * 100); ++i) app.Frame(0.01);
    }
    const Label& Words() const { return *dialog->dialogText; }

    App app{{.hasWindow = false, .sound = {.isSilent = true}}};
    Object* box;
    Ref<Dialog> dialog;
    int ends = 0;
};

TEST_F(DialogTest, TypesALineAndContinuesWithATouch) {
    Say(":bf:Hi:there\n\n:op:Yo\n");
    EXPECT_EQ(Words().text, "Hi:there");
    EXPECT_TRUE(dialog->myPlayer->IsActive());
    Run(0.2);
    EXPECT_NEAR(Words().shownLetters, 4, 1);
    Run(0.22);
    EXPECT_EQ(Words().shownLetters, -1) << "all letters are shown";
    dialog->OnSkip();
    EXPECT_EQ(Words().text, "Yo");
    EXPECT_FALSE(dialog->myPlayer->IsActive());
    dialog->OnSkip();
    EXPECT_FALSE(box->IsActive());
    EXPECT_EQ(ends, 1);
}

TEST_F(DialogTest, ATouchCompletesALineThatIsStillWritten) {
    Say(":op:A long sentence\n:op:Yo");
    Run(0.1);
    dialog->OnSkip();
    EXPECT_EQ(Words().text, "A long sentence");
    EXPECT_EQ(Words().shownLetters, -1);
    app.clock.scale = 0;
    dialog->OnSkip();
    EXPECT_EQ(Words().text, "A long sentence") << "the game is paused";
}

TEST_F(DialogTest, SaysAllLinesOfAJsonScriptEvenIfItsBoxChoosesOneAtRandom) {
    dialog->isRandomText = true;
    Say(R"({"dialogue": [{"text": "One"}, {"text": "Two"}]})");
    EXPECT_EQ(Words().text, "One");
    EXPECT_FALSE(app.log.Has("portrait")) << "without a speaker, the opponent's side speaks";
    Run(1);
    dialog->OnSkip();
    EXPECT_EQ(Words().text, "Two");
}

TEST_F(DialogTest, UsesTheSongsTextInThePlayersLanguage) {
    const TemporaryFolder folder;
    Files(folder).Write("song.txt", ":op:Hi");
    Files(folder).Write("song-de.txt", ":op:Moin");
    Resources songs({folder});
    const Provide<Resources> provided(songs);
    GameConfig::SETTING_LANGUAGE_ENABLE = 1;
    for (const auto& [language, words] : {std::pair(0, "Moin"), std::pair(Language::ENGLISH, "Hi")}) {
        Language::SetCurrent(language);
        auto& talk = *app.game.root.AddNew("box")->Add<Dialog>();
        talk.dialogText = talk.object->AddNew("words")->Add<Label>();
        talk.dialogTextAsset = std::make_shared<TextAsset>(); // the default, for songs without a text of their own
        talk.Load("song");
        EXPECT_EQ(talk.dialogText->text, words);
    }
    GameConfig::Reset();
}

TEST_F(DialogTest, EventsOfASceneCanOpenIt) {
    box->SetActive(false);
    dialog->dialogTextAsset = std::make_shared<TextAsset>();
    dialog->dialogTextAsset->text = ":op:Yo";
    Call{.target = dialog, .operation = "Load"}.Run();
    EXPECT_TRUE(box->IsActive());
    EXPECT_EQ(Words().text, "Yo");
}

// The cases say for how many seconds a complete line stays until the next one comes by itself.
TEST_F(DialogTest, LeavesTimeToRead) {
    const struct {
        const char* line;
        double atLeast, atMost;
    } cases[] = {
        {"Yo", 1, 1.1},
        {"The bell below the sea knew the answer.", 1.5, 2},
        {"海の底の鐘が答えを知ってた。さあ、もぐろう！", 2.5, 3.5},
    };
    dialog->autoRun = true;
    std::string script;
    for (const auto& each : cases) script += std::string(":op:") + each.line + "\n";
    Say(script + ":op:End");
    for (const auto& [line, atLeast, atMost] : cases) {
        Run(letterTime * double(FromUtf8(line).size()) + atLeast);
        EXPECT_EQ(Words().text, line);
        for (double waited = atLeast; waited < atMost && Words().text == line; waited += 0.01) Run(0.01);
        EXPECT_NE(Words().text, line);
    }
}

TEST_F(DialogTest, ShowsAHintIfThePlayerDoesNotContinue) {
    dialog->touchToGoOn = box->AddNew("go on");
    dialog->touchToGoOn->SetActive(false);
    Say(":op:Yo\n:op:So");
    Run(2);
    EXPECT_FALSE(dialog->touchToGoOn->IsActive());
    Run(5);
    EXPECT_TRUE(dialog->touchToGoOn->IsActive());
    dialog->OnSkip();
    EXPECT_FALSE(dialog->touchToGoOn->IsActive());
}

TEST_F(DialogTest, EndsOnceHoweverItEnds) {
    Say(" \n:\n");
    EXPECT_EQ(ends, 1) << "there is nothing to say";
    EXPECT_FALSE(box->IsActive());
    dialog->dialogTextAsset = nullptr;
    dialog->onEnd = {ForEver(), [this] { ++ends; }};
    dialog->Load("maps/nowhere");
    EXPECT_EQ(ends, 2);
    EXPECT_TRUE(app.log.Has("Error load text assets maps/nowhere"));
    Say(":op:One\n:op:Two");
    box->SetActive(false);
    box->DestroyNow();
    EXPECT_EQ(ends, 3) << "closed from outside";
}

TEST_F(DialogTest, EndsAtOnceIfItHasNoLabel) {
    dialog->dialogText = nullptr; // as if its template had misspelled the label's name
    Say(":op:Hi");
    EXPECT_EQ(ends, 1) << "a song waits until it ends";
}

TEST_F(DialogTest, TurnsItsBoxToTheSpeaker) {
    auto controller = std::make_shared<AnimationController>();
    controller->states = {{.name = "rests"}, {.name = "beside"}, {.name = "middle"}};
    controller->fromAny = {{.to = "beside", .trigger = "-open"}, {.to = "middle", .trigger = "center--open"}};
    dialog->animBoxState = box->AddNew("bubble")->Add<Animator>();
    dialog->animBoxState->SetController(controller);
    dialog->opPlayer->position.x = -3;
    dialog->myPlayer->position.x = 1.5f;
    Say(":op:Yo\n:bf:Hi\n");
    Run(0.2);
    EXPECT_EQ(dialog->animBoxState->StateName(), "beside");
    EXPECT_EQ(dialog->animBoxState->object->scale.x, -1);
    dialog->OnSkip();
    Run(0.02);
    EXPECT_EQ(dialog->animBoxState->StateName(), "middle");
    EXPECT_EQ(dialog->animBoxState->object->scale.x, -1) << "a speaker in the middle doesn't turn it";
}

TEST_F(DialogTest, ShowsTheFaceForTheExpression) {
    const auto usual = std::make_shared<Picture>(), sad = std::make_shared<Picture>();
    const Image& face = *dialog->opPlayer->Add<Image>();
    auto* speaking = dialog->opPlayer->Add<ImageAnimate>();
    speaking->autoPlay = false;
    speaking->spriteList = {usual};
    speaking->dataList = {{"sad", {sad}}};
    Say(":op:sad:Oh\n:op:glad:Ah");
    Run(0.5);
    EXPECT_EQ(face.picture, sad);
    dialog->OnSkip();
    Run(0.5);
    EXPECT_EQ(face.picture, usual) << "there is no picture for this expression";
}

TEST_F(DialogTest, LogsNamesInTheScriptThatItDoesNotKnow) {
    Say(R"({"dialogue": [{"portrait": "bff", "expression": "saad", "sound": "bel", "txt": "Hi"}]})");
    for (const char* fault : {"portrait: there is no \"bff\"", "expression: there is no \"saad\"",
                              "sound: there is no \"bel\"", "/dialogue/0/txt: is no field"})
        EXPECT_TRUE(app.log.Has(fault)) << fault;
    EXPECT_TRUE(box->IsActive()) << "the line is shown anyway";
}

TEST_F(DialogTest, AVoiceWithoutLengthIsLoggedAndSilent) {
    dialog->opPlayerSound = std::make_shared<Sound>();
    Say(":op:Yo\n:op:So");
    Run(0.2);
    EXPECT_TRUE(app.log.Has("has no length"));
    EXPECT_TRUE(box->IsActive());
}

TEST(DialogScript, ReadsAllItsForms) {
    Log log;
    const Provide<Log> provided(log);
    const struct {
        const char *text, *read;
    } cases[] = {
        {":bf:Hi:there\r\n:op:Yo", "bf||Hi:there op||Yo"},
        {":bf:sad:Hi\n:op:glad:Yo: you", "bf|sad|Hi op|glad|Yo: you"},
        {":bf:sad:Hi\n:op:Yo", "bf||sad:Hi op||Yo"},
        {":a\n:op:Yo\n:nobody speaks", "op||Yo"},
        {R"({"dialogue": [{"portrait": "op", "text": "Yo"}, {"text": "So"}]})", "op||Yo ||So"},
        {R"({"dialogue": [)", ""},
        {"", ""},
    };
    for (const auto& [text, expected] : cases) {
        std::string read;
        for (const DialogLine& line : DialogScript::Read(text, "script").dialogue)
            read += (read.empty() ? "" : " ") + line.portrait + "|" + line.expression + "|" + line.text;
        EXPECT_EQ(read, expected) << text;
    }
    EXPECT_TRUE(log.Has("script: nobody says \":nobody speaks\""));
}

}
