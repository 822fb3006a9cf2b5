#include "engine/base/json.h"
#include "game/core/debug_log.h"
#include "game/gameplay/music/music_triggers.h"
#include "game/gameplay/stage/data_event_handler.h"
#include "game/gameplay/stage/event_handler.h"
#include "game/ui/widgets/logic_trigger.h"
#include "tests/support/bare_game.h"
#include "tests/support/song/song_run.h"
#include <gmock/gmock.h>

namespace turnsong {

using testing::ElementsAre;
using testing::IsEmpty;
using Vesk::NoteEventItem;
using Vesk::NoteEventType;

static NoteEventItem Reaction(const char* tag, float time = -1, int step = -1, int beat = -1) {
    return {0, tag, tag, "", "", "", true, NoteEventType::DATA_MUSIC_TRIGGER, time, step, beat};
}

static std::shared_ptr<TextAsset> File(std::string text) {
    auto file = std::make_shared<TextAsset>();
    file->name = "events";
    file->text = std::move(text);
    return file;
}

// A song at 120 beats a minute whose stage has events. `heard` lists each event that is raised, with its time.
class SongWithEvents : public SongRun {
public:
    SongWithEvents() : SongRun({.notes = {}}) {
        bus = app.game.root.AddNew("bus")->Add<Vesk::EventHandler>();
        bus->onMusicEvent.Add(
            bus, [this](const NoteEventItem& item) { heard.push_back(Format("{} {:0.0}", item.noteTag, Time())); });
        events = app.resources.Find<Template>("maps/s1")->object->Add<DataEventHandler>();
    }
    double Time() const { return game->musicController->GetCurrentTimePlay(); }

    Vesk::EventHandler* bus;
    DataEventHandler* events; // in the stage's template, which the song copies
    std::vector<std::string> heard;
};

TEST(SongEvents, EachIsRaisedOnceWhenItsTimeStepOrBeatComes) {
    SongWithEvents run;
    run.events->listNoteEvents = {Reaction("time", 4), Reaction("step", -1, 32), Reaction("beat", -1, -1, 9),
                                  Reaction("never")};
    run.events->listNoteEvents[0].AddStartTime(0);
    run.RunTo(3.9);
    EXPECT_THAT(run.heard, ElementsAre("time 0.0"));
    run.RunTo(8);
    EXPECT_THAT(run.heard, ElementsAre("time 0.0", "step 4.0", "time 4.0", "beat 4.5"));
    run.game->SeekToTime(1);
    run.RunTo(6);
    EXPECT_EQ(run.heard.size(), 4);
}

TEST(SongEvents, ASkipRaisesAllThatItPassesInOrderAndAtOnce) {
    SongWithEvents run;
    run.events->listNoteEvents = {Reaction("c", 9.9f), Reaction("b", -1, 40), Reaction("a", 1), Reaction("d", 10.5f)};
    run.RunTo(0.5);
    run.game->SkipTime(9.5f);
    EXPECT_THAT(run.heard, ElementsAre("a 10.0", "b 10.0", "c 10.0"));
    run.RunTo(11);
    EXPECT_EQ(run.heard.size(), 4);
}

// For example, an event may show something that a trigger hides later.
TEST(SongEvents, ASkipKeepsTheOrderOfEventsAndTimeTriggers) {
    SongWithEvents run;
    run.events->listNoteEvents = {Reaction("first", 2), Reaction("third", 6)};
    auto* trigger = run.app.game.root.AddNew("trigger")->Add<TimeMusicTrigger>();
    auto* action = trigger->object->Add<LogicTrigger>();
    action->OnTrigger.Add(ForEver(), [&run] { run.heard.push_back("second"); });
    trigger->timeTrigger = 4;
    trigger->listTrigger = {action};
    run.RunTo(1);
    run.game->SkipTime(9);
    EXPECT_THAT(run.heard, ElementsAre("first 10.0", "second", "third 10.0"));
}

TEST(SongEvents, ASkipLeavesOutATriggerThatAnEarlierEventSwitchesOff) {
    SongWithEvents run;
    run.events->listNoteEvents = {Reaction("off", 2)};
    auto* trigger = run.app.game.root.AddNew("trigger")->Add<TimeMusicTrigger>();
    auto* action = run.app.game.root.AddNew("action")->Add<LogicTrigger>();
    action->OnTrigger.Add(ForEver(), [&run] { run.heard.push_back("on"); });
    trigger->timeTrigger = 4;
    trigger->listTrigger = {action};
    run.bus->onMusicEvent.Add(run.bus, [trigger](const NoteEventItem&) { trigger->object->SetActive(false); });
    run.RunTo(1);
    run.game->SkipTime(9);
    EXPECT_THAT(run.heard, ElementsAre("off 10.0"));
}

TEST(SongEvents, StepsAndBeatsFollowTheSongsChangesOfTempo) {
    const auto heardIn = [](const char* chart) {
        SongWithEvents run;
        run.events->listNoteEvents = {Reaction("slow", -1, 8), Reaction("fast", -1, 24), Reaction("beat", -1, -1, 8)};
        run.events->object->Get<MapData>()->noteDatas = {File(chart)};
        run.RunTo(6.5);
        return run.heard;
    };
    EXPECT_THAT(heardIn(R"({"song": {"bpm": 60, "speed": 1, "notes": [
        {"sectionBeats": 4, "sectionNotes": []}, {"sectionBeats": 4, "changeBPM": true, "bpm": 240}, {"sectionBeats": 99}]}})"),
                ElementsAre("slow 2.0", "fast 4.5", "beat 5.0"));
    // In this format, events before a change of tempo are already timed with the new tempo, here 120. Later events are
    // counted from the change, at which 3 beats have passed, so beat 8 comes 2.5 s after it.
    EXPECT_THAT(heardIn(R"({"bpm": 60, "track_1": [{"notes": [[{"note_id": 0, "start_time": 3.4, "bpm": 120}]]}]})"),
                ElementsAre("slow 1.0", "fast 3.0", "beat 5.9"));
}

TEST(SongEvents, ComeFromFilesWhenNoReactionHasATime) {
    SongWithEvents run;
    run.events->listNoteEvents = {Reaction("Wave-1-2"), Reaction("Late-1-2"), Reaction("flash()")};
    run.events->asset = File("{broken");
    run.events->eventJsonV2 = File(R"({"song": {"events": [[3000, [["Late", 1, 2]]], [1500, [["Wave", 1, 2]]], 7]}})");
    run.events->eventLua = File("if curBeat == 4 then\n flash()\nend");
    run.events->listNoteEvents[2].noteID = run.events->listNoteEvents[1].noteID = run.events->listNoteEvents[0].noteID =
        NoteEventItem::ANY_ID;
    run.RunTo(4);
    EXPECT_THAT(run.heard, ElementsAre("Wave-1-2 1.5", "flash() 2.0", "Late-1-2 3.0"));
    EXPECT_TRUE(run.app.log.Has("events: events can't be read"));
}

TEST(SongEvents, OfAScriptCanHaveATempoOfTheirOwn) {
    const auto heardWith = [](const char* tempos) {
        SongWithEvents run;
        run.events->listNoteEvents = {Reaction("bow()"), Reaction("wave()")};
        for (NoteEventItem& reaction : run.events->listNoteEvents) reaction.noteID = NoteEventItem::ANY_ID;
        run.events->eventLua = File("if curBeat == 2 then\n bow()\nend\nif curBeat == 6 then\n wave()\nend");
        EXPECT_THAT(ReadJson(tempos, *run.events), IsEmpty());
        run.RunTo(6);
        return run.heard;
    };
    EXPECT_THAT(heardWith(R"({"listBPMChanged": [
                    {"toBpm": 60}, {"toBpm": 240, "startTime": 4, "curBeatAtStartTime": 4}]})"),
                ElementsAre("bow() 2.0", "wave() 4.5"));
    // Beats before the first tempo are counted with it, too.
    EXPECT_THAT(heardWith(R"({"listBPMChanged": [{"toBpm": 120, "startTime": 4, "curBeatAtStartTime": 4}]})"),
                ElementsAre("bow() 1.0", "wave() 5.0"));
}

TEST(SongEvents, TheLogSaysWhyAFileGivesNone) {
    const std::pair<NoteEventItem, const char*> cases[] = {
        {Reaction("Wave-1-2"), "events: there are no events in /song/events"},
        {Reaction("Wave-1-2", 1), "its file of events isn't read, because a reaction has a time of its own"}};
    for (const auto& [reaction, message] : cases) {
        SongWithEvents run;
        run.events->listNoteEvents = {reaction};
        run.events->eventJsonV2 = File(R"({"events": [[1500, [["Wave", 1, 2]]]]})");
        run.RunTo(0.5);
        EXPECT_TRUE(run.app.log.Has(message)) << message;
    }
}

TEST(SongEvents, WithoutAReactionAreLoggedInDebugMode) {
    SongWithEvents run;
    run.events->listNoteEvents = {Reaction("wave", 1)};
    run.events->listNoteEvents[0].eventType = NoteEventType::NONE;
    DebugLog::isOn = true;
    run.RunTo(2);
    DebugLog::isOn = false;
    EXPECT_TRUE(run.app.log.Has("stage(Clone): no reaction has the eventType DATA_MUSIC_TRIGGER, noteTag \"wave\""));
}

TEST(SongEvents, AReactionThatIsNeverUsedIsLoggedInDebugMode) {
    SongWithEvents run;
    run.events->listNoteEvents = {Reaction("wave", 1), Reaction("bow", 1), Reaction("wave", 2)};
    DebugLog::isOn = true;
    run.RunTo(0.5);
    DebugLog::isOn = false;
    EXPECT_TRUE(
        run.app.log.Has("stage(Clone): a reaction isn't used, because an earlier one has the same noteTag \"wave\""));
    EXPECT_FALSE(run.app.log.Has("same noteTag \"bow\""));
}

TEST(SongEvents, FromAFileReachTheScenesReactionsIfTheStageHasNone) {
    SongWithEvents run;
    run.bus->noteEvents = {Reaction("Wave-1-2")};
    run.bus->noteEvents[0].noteID = NoteEventItem::ANY_ID;
    run.bus->AppendNoteEventListener(run.bus->noteEvents);
    run.events->eventJsonV2 = File(R"({"song": {"events": [[1500, [["Wave", 1, 2]]]]}})");
    run.RunTo(2);
    EXPECT_THAT(run.heard, ElementsAre("Wave-1-2 1.5"));
}

TEST(SongEvents, FlashesAreLeftOutIfThePlayerSwitchesThemOff) {
    for (const bool isWanted : {true, false}) {
        SongWithEvents run;
        run.app.settings.SetInt("IsFlashLightEnable", isWanted);
        run.events->listNoteEvents = {Reaction("White FLASH", 1), Reaction("wave", 1)};
        run.RunTo(2);
        EXPECT_EQ(run.heard.size(), isWanted ? 2 : 1);
    }
}

// ---- reactions

TEST(EventHandler, TheFirstMatchingReactionHandlesTheEvent) {
    App app({.hasWindow = false, .sound = {.isSilent = true}});
    auto bus = app.game.root.AddNew("bus")->Add<Vesk::EventHandler>();
    std::string ran;
    const auto add = [&](const char* name, int id, const char* tag, bool isPlayers, NoteEventType moment) {
        bus->AppendNoteEventListener({{id, tag, name, "", "", "", isPlayers, moment, -1, -1, -1}});
        bus->reactions.back().onTrigger.Add(ForEver(), [&ran, name] { ran += name; });
        return &bus->reactions.back();
    };
    add("a", 3, "bomb", true, NoteEventType::TOUCHED_NOTE);
    add("b", NoteEventItem::ANY_ID, "bomb", true, NoteEventType::TOUCHED_NOTE);
    add("c", 1, "bomb", true, NoteEventType::GENERATE_NOTE);
    add("d", 2, "bomb", true, NoteEventType::GENERATE_NOTE)->ignoreGenerateNote = true;
    add("e", 1, "", false, NoteEventType::MISS_NOTE)->delayTime = 1.5f;
    add("f", 1, "", false, NoteEventType::NONE);

    struct Case {
        NoteEventType moment;
        int id;
        const char* tag;
        bool isPlayers;
        bool answer;
        const char* ran;
    };
    for (const auto& [moment, id, tag, isPlayers, answer, expected] :
         std::initializer_list<Case>{{NoteEventType::TOUCHED_NOTE, 3, "bomb", true, true, "a"},
                                     {NoteEventType::TOUCHED_NOTE, 0, "bomb", true, true, "b"},
                                     {NoteEventType::TOUCHED_NOTE, 3, "Bomb", true, false, ""},
                                     {NoteEventType::TOUCHED_NOTE, 3, "bomb", false, false, ""},
                                     {NoteEventType::GENERATE_NOTE, 1, "bomb", true, false, "c"},
                                     {NoteEventType::GENERATE_NOTE, 2, "bomb", true, true, "d"},
                                     {NoteEventType::NONE, 1, "", false, false, ""},
                                     {NoteEventType::MISS_NOTE, 1, "", false, true, ""}}) {
        ran.clear();
        EXPECT_EQ(bus->HandleEvent(moment, id, tag, isPlayers), answer) << tag << id;
        EXPECT_EQ(ran, expected);
    }
    for (int i = 0; i < 14; ++i) app.Frame(0.1);
    EXPECT_EQ(ran, "");
    app.Frame(0.2);
    EXPECT_EQ(ran, "e") << "HandleEvent has returned before its delay";
}

TEST(EventHandler, ReactionsOfItsSceneComeFirstAndOutlastAStage) {
    App app({.hasWindow = false, .sound = {.isSilent = true}});
    Object& scene = *app.game.root.AddNew("scene");
    scene.SetActive(false);
    auto& bus = *scene.Add<Vesk::EventHandler>();
    EXPECT_THAT(ReadJson(R"({"noteEvents": [{"name": "own", "noteID": 3, "eventType": "MISS_NOTE"}]})", bus), IsEmpty());
    scene.SetActive(true);
    bus.AppendNoteEventListener({{3, "", "of a stage", "", "", "", false, NoteEventType::MISS_NOTE, -1, -1, -1}});
    EXPECT_EQ(bus.GetEvent(NoteEventType::MISS_NOTE, 3, "", false)->name, "own");
    bus.ForgetStage();
    EXPECT_EQ(bus.reactions.size(), 1u);
}

// ---- values

TEST(GameValueChange, ABandIsTriggeredWhenTheValueEntersIt) {
    SongRun run({.notes = {}});
    auto watcher = run.app.resources.Find<Template>("maps/s1")->object->Add<GameHealthChangeEventHandler>();
    watcher->listEvents = {{0, 0.3f}, {0.3f, 0.7f}, {0.6f, 0.9f}, {1, 1}};
    run.RunTo(0.5);
    std::string ran;
    auto& placed = *run.game->mapData->object->Get<GameHealthChangeEventHandler>();
    for (std::size_t i = 0; i < 4; ++i)
        placed.listEvents[i].trigger.Add(ForEver(), [&ran, i] { ran += std::to_string(i); });
    HealthBar& health = *run.game->healthBar;
    for (const auto& [share, expected] : std::initializer_list<std::pair<float, const char*>>{
             {0.4f, ""}, {0.2f, "0"}, {0.25f, ""}, {1, ""}, {0.65f, "1"}, {0.8f, "2"}, {0.3f, "1"}}) {
        ran.clear();
        health.SetPlayerHealth(share * health.MAX_HEALTH);
        EXPECT_EQ(ran, expected) << share;
    }
    placed.object->SetActive(false);
    health.SetPlayerHealth(1);
    EXPECT_EQ(ran, "1") << "a hidden handler doesn't react";
}

TEST(GameValueChange, EventsCanPassAnyValue) {
    BareGame bare;
    auto& watcher = *bare.game.root.AddNew("watcher")->Add<GameValueChangeEventHandler>();
    watcher.listEvents = {{0, 0.3f}, {0.3f, 0.7f}};
    std::string ran;
    for (std::size_t i = 0; i < 2; ++i)
        watcher.listEvents[i].trigger.Add(ForEver(), [&ran, i] { ran += std::to_string(i); });
    for (const float value : {0.5f, 0.5f, 0.9f, 0.1f}) Call{&watcher, "OnGameValueChange", value}.Run();
    Call{&watcher, "TriggerEvent"}.Run();
    EXPECT_EQ(ran, "1100");
}

TEST(GameValueChange, HandlersCanBelongToAHealthBar) {
    SongRun run({.notes = {}});
    GameConfig::MAX_HEALTH = 0; // 0 means the default, as in a stage's file
    auto& watcher = *run.game->healthBar->object->AddNew("alarm")->Add<GameHealthChangeEventHandler>();
    watcher.listEvents = {{0, 0.3f}, {0.3f, 0.7f}};
    std::string ran;
    for (std::size_t i = 0; i < 2; ++i)
        watcher.listEvents[i].trigger.Add(ForEver(), [&ran, i] { ran += std::to_string(i); });
    run.RunTo(0.5);
    EXPECT_EQ(ran, "") << "the health is in this range from the start";
    EXPECT_EQ(run.game->healthBar->currentHealth, 15);
    run.game->healthBar->SetPlayerHealth(3);
    run.game->healthBar->SetPlayerHealth(10);
    EXPECT_EQ(ran, "01");
}

}
