#include "engine/base/log.h"
#include "game/tools/modscript/mod_script_event_converter.h"
#include <gmock/gmock.h>

namespace turnsong {
namespace {

using namespace ModScriptEventConverter;
using testing::ElementsAre;

std::vector<int> Beats(const std::vector<NoteEventData>& events) {
    std::vector<int> beats;
    for (const NoteEventData& event : events) beats.push_back(event.curBeat);
    return beats;
}

std::vector<int> Steps(const std::vector<NoteEventData>& events) {
    std::vector<int> steps;
    for (const NoteEventData& event : events) steps.push_back(event.curStep);
    return steps;
}

std::vector<int> Count(int from, int end, int by = 1) {
    std::vector<int> numbers;
    for (int n = from; n < end; n += by) numbers.push_back(n);
    return numbers;
}

TEST(ModScript, ConditionsTellTheBeatsOfABlock) {
    const std::pair<std::string, std::vector<int>> cases[] = {
        {"if curStep == 16 then", {4}},
        {"if curStep == 18 then", {4}},
        {"if curStep\t ==\n 18 then", {4}},
        {"elseif  curStep == 32 then", {8}},
        {"-- if curBeat == 4 then", {4}},
        {"if curBeat == 4 or curBeat == 8 or curBeat == 4 then", {4, 8}},
        {"if curBeat == -2 then", {-2}},
        {"if curBeat % 4 == 0 then", Count(0, 1000, 4)},
        {"if curStep % 8 == 0 then", Count(0, 1000, 2)},
        {"if curStep % 16 == 8 then", {}},
        {"if curStep % 2 == 0 then", {0}},
        {"if curBeat % -500 == 1 or curBeat % 1000 == 7 then", {1, 501, 7}},
        {"if curBeat >= 2 and curBeat <= 4 then", {2, 3, 4}},
        {"if curBeat > 4 and curBeat < 4 then", {}},
        {"if curBeat > 4 then", {}},
    };
    for (const auto& [condition, beats] : cases) {
        const auto events = Convert("function onBeatHit()\n" + condition + "\n  flash()\nend\nend");
        EXPECT_EQ(Beats(events), beats) << condition;
        for (const NoteEventData& event : events) EXPECT_EQ(event.curStep, -1);
    }
}

TEST(ModScript, RangesOfStepsStaySteps) {
    EXPECT_EQ(Steps(Convert("if curStep >= 64 and curStep < 128 then\nflash()")), Count(64, 128));
    EXPECT_EQ(Steps(Convert("if curStep > 64 and curStep <= 128 then\nflash()")), Count(65, 129));
}

TEST(ModScript, AnEndlessRangeIsCut) {
    for (const char* end : {"999999", "2147483647"})
        EXPECT_EQ(Steps(Convert("if curStep >= 64 and curStep <= " + std::string(end) + " then\nflash()")),
                  Count(64, 4064));
    EXPECT_EQ(Steps(Convert("if curStep >= 2147483647 and curStep <= 2147483647 then\nflash()")),
              std::vector{2147483647});
}

TEST(ModScript, ABlockReachesToTheNextOfItsKindAndStepsComeFirst) {
    const auto events = Convert("if curBeat == 1 then\r\n"
                                "  a()\r\n"
                                "else\r\n"
                                "end\r\n"
                                "if curStep > 7 and curStep < 10 then\r\n"
                                "  b()\r\n"
                                "if curBeat == 3 then\r\n"
                                "  c()\r\n"
                                "if curBeat == 5 then d() end");
    std::vector<std::string> names;
    for (const NoteEventData& event : events)
        names.push_back(Format("{} {} {}", event.eventName, event.curStep, event.curBeat));
    EXPECT_THAT(names, ElementsAre("b 8 -1", "b 9 -1", "c 8 -1", "c 9 -1", "if curBeat == 5 then d 8 -1",
                                   "if curBeat == 5 then d 9 -1", "a -1 1"));
}

TEST(ModScript, ActionsBecomeEvents) {
    struct Case {
        const char *line, *tag, *name, *data1, *data2, *data3;
    };
    const Case cases[] = {
        {"cameraShake('camGame', '0.01', '0.2')", "Screen Shake- 0.01- 0.2", "Screen Shake", " 0.01", " 0.2", ""},
        {"doTweenZoom('z', 'camGame', 1.3, 0.5, 'quadOut')", "doTweenZoom- camGame- 1.3", "Set Cam Zoom", " 1.3",
         " 0.5", ""},
        {" doTweenZoom('z', 'camHUD', 1.3, 0.5)\r", "doTweenZoom('z', 'camHUD', 1.3, 0.5)", "doTweenZoom", " camHUD",
         " 1.3", " 0.5"},
        {"triggerEvent('Change Character', 'hero', 'rival')", "Change Character- hero- rival", "Change Character",
         "hero", "rival", ""},
        {"triggerEvent('Play Animation','hey','bf')", "Play Animation-hey-bf", "Play Animation", "hey", "bf", ""},
        {"triggerEvent('lyric', 'la', 'red')", "makeLuaText- la- red", "Lyric", " la", " red", ""},
        {"triggerEvent('Wave', '', '')", "triggerEvent('Wave', '', '')", "Wave", " ", " ", ""},
        {"triggerEvent('Wave')", "triggerEvent('Wave')", "Wave", "", "", ""},
        {"setTextString('sung', 'la la')", "makeLuaText- la la", "Lyric", "sung", " la la", ""},
        {"makeLuaText('lyric', 'Hi, there', 600)", "makeLuaText- Hi", "Lyric", "", " Hi", " there"},
        {"setProperty('x', getProperty('y') + 1)", "setProperty('x', getProperty('y') + 1)", "setProperty", "x",
         " getProperty(y", ""},
        {" function onBeat()", "function onBeat()", "function onBeat", "", "", ""},
    };
    for (const Case& c : cases) {
        const auto event = ConvertAction(c.line);
        ASSERT_TRUE(event) << c.line;
        EXPECT_THAT((std::vector{event->tag, event->eventName, event->eventData1, event->eventData2, event->eventData3}),
                    ElementsAre(c.tag, c.name, c.data1, c.data2, c.data3));
        EXPECT_TRUE(event->mustHitSection);
        EXPECT_EQ(event->id, -1);
        EXPECT_EQ(event->startTime, -1);
    }
    for (const char* line : {"", "\r", "end", "else", "local x = 1"}) EXPECT_FALSE(ConvertAction(line)) << line;
}

TEST(ModScript, AnEventIsLabelledWithItsTimeOnceThatIsKnown) {
    NoteEventData event = Convert("if curBeat == 3 then\nflash()").at(0);
    EXPECT_EQ(event.name, "-1 - flash()");
    event.SetStartTime(1.5f);
    EXPECT_EQ(event.name, "1.5 - flash()");
    EXPECT_EQ(event.curBeat, 3);
}

TEST(ModScript, ALineThatCantBeReadIsLoggedAndOnlyEventsByStepBeforeItAreKept) {
    const struct {
        std::string script, place;
        std::vector<int> steps;
    } cases[] = {
        {"if curBeat == 4 and isPlaying then", "line 4: \"4andisPlaying\"", {2, 3}},
        {"end\nif curBeat == 4) then", "line 5: \"4)\"", {2, 3}},
        {"if curBeat == 4", "line 4: ", {2, 3}},
        {"if curBeat % 4 == 0 or curBeat == 3 then", "line 4: ", {2, 3}},
        {"if curStep == 99999999999 then", "line 4: ", {}},
        {"if curBeat == 4 then\n\ncameraShake('camGame', '0.01')", "line 6: ", {}},
        {"if curBeat == 4 then\ndoTweenAlpha('a', 'hero', 0)", "line 5: ", {}},
        {"if curBeat == 4 then\n-- :) (", "line 5: ", {}},
    };
    for (const auto& [script, place, steps] : cases) {
        Log log;
        Provide provide(log);
        EXPECT_EQ(Steps(Convert("\n if curStep > 1 and curStep < 4 then\n flash()\n" + script)), steps) << script;
        EXPECT_TRUE(log.Has(place)) << log.lines.back().text;
    }
}

TEST(ModScript, AScriptCantFillTheMemory) {
    Log log;
    Provide provide(log);
    std::string script = "if curStep >= 0 and curStep < 9999 then\n";
    for (int i = 0; i < 1000; ++i) script += "flash()\n";
    EXPECT_TRUE(Convert(script).empty());
    EXPECT_TRUE(log.Has("too many events"));
    EXPECT_TRUE(Convert("if curBeat % 1 == 0 then\nflash('" + std::string(100'000, 'x') + "')").empty());
}

}
}
