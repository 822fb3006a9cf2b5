#include "engine/base/background.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/scene/event_list.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/store/files.h"
#include "engine/store/resources.h"
#include <gtest/gtest.h>
#include <thread>

namespace engine {
namespace {

std::string trace;
std::string Seen() { return std::exchange(trace, ""); }

// Records each of its lifecycle calls as a letter and `mark`, and then runs what the test has set for this call.
class Noisy : public Component {
public:
    std::string mark;
    std::map<char, std::function<void()>> acts; // what to run; the keys are the letters of the calls, as below

    void Wake() override { Note('w'); }
    void Enable() override { Note('e'); }
    void Start() override { Note('s'); }
    void FixedStep() override { Note('f'); }
    void Step() override { Note('u'); }
    void LateStep() override { Note('l'); }
    void Disable() override { Note('d'); }
    void Gone() override { Note('g'); }

    FIELDS(Noisy, Component, mark)

private:
    void Note(char step) {
        trace += step + mark;
        if (acts.contains(step)) acts[step]();
    }
};
REGISTER(Noisy)

struct IHurries {
    virtual ~IHurries() = default;
};

class Early : public Noisy, public IHurries {
    int StepOrder() const override { return -1; }
    FIELDS(Early, Noisy)
};
REGISTER(Early)

class Dancer : public Component {
public:
    int danced = 0;
    std::string idle;
    Ref<Object> foot;
    std::vector<Ref<Dancer>> friends;
    EventList onEnd;

    void Dance(int times) { danced += times; }
    void StopOthers() { onEnd.SwitchOffCalls(); }

    FIELDS(Dancer, Component, danced, idle, foot, friends, onEnd)
    OPERATIONS(Dance, StopOthers)
};
REGISTER(Dancer)

class Soloist : public Dancer {
public:
    int encores = 0;

    FIELDS(Soloist, Dancer, encores)
};
REGISTER(Soloist)

// Needs a Dancer on the same object.
class Shoe : public Component {
    FIELDS(Shoe, Component)
    NEEDS(Dancer)
};
REGISTER(Shoe)

class SceneTest : public testing::Test {
protected:
    Log log;
    Provide<Log> provideLog{log};
    Resources resources{{}};
    Provide<Resources> provideResources{resources};
    Clock clock;
    Game game{clock};

    SceneTest() { trace.clear(); }
    ~SceneTest() override { trace.clear(); }

    static std::unique_ptr<Object> Make(const char* name) {
        auto made = std::make_unique<Object>(name);
        made->Add<Noisy>()->mark = name;
        return made;
    }
};

TEST_F(SceneTest, ATreeWakesTogetherAndStartsBeforeItsFirstStep) {
    auto a = Make("1"), b = Make("2");
    b->SetActive(false);
    Object* later = b.get();
    a->Get<Noisy>()->acts['s'] = [later] { later->SetActive(true); };
    auto holder = std::make_unique<Object>("holder");
    holder->Add(std::move(a));
    holder->Add(std::move(b));
    holder->Add(Make("3"));
    game.root.Add(std::move(holder));
    EXPECT_EQ(Seen(), "w1w3e1e3");
    game.Frame(0.02);
    EXPECT_EQ(Seen(), "s1w2e2s3s2f1f2f3u1u2u3l1l2l3");
    later->Destroy();
    EXPECT_EQ(Seen(), "");
    game.Frame(0.001);
    EXPECT_EQ(Seen(), "u1u3l1l3d2g2");
}

TEST_F(SceneTest, AClassMayStepBeforeOthers) {
    game.root.AddNew("a")->Add<Noisy>()->mark = "a";
    game.root.AddNew("b")->Add<Early>()->mark = "b";
    game.Frame(0.001);
    EXPECT_TRUE(Seen().ends_with("ubualbla"));
}

TEST_F(SceneTest, ObjectsCanBeSwitchedOffOrDestroyedWhileTheyWake) {
    auto off = Make("1"), dies = Make("2");
    off->Get<Noisy>()->acts['e'] = [&object = *off] { object.SetActive(false); };
    dies->Get<Noisy>()->acts['w'] = [&object = *dies] { object.Destroy(); };
    game.root.Add(std::move(off));
    game.root.Add(std::move(dies));
    EXPECT_EQ(Seen(), "w1e1d1w2");
    game.Frame(0.001);
    EXPECT_EQ(Seen(), "g2");
}

TEST_F(SceneTest, ATreeIsEnabledTogetherWhateverItsPartsDoAsTheyWake) {
    auto top = Make("1"), off = Make("3");
    off->SetActive(false);
    Object &object = *top, &child = *off;
    top->Add(Make("2"));
    top->Add(std::move(off));
    top->Get<Noisy>()->acts['w'] = [&] {
        object.Get<Noisy>()->SetEnabled(false);
        object.Add<Noisy>();
        child.SetActive(true);
    };
    game.root.Add(std::move(top));
    EXPECT_EQ(Seen(), "w1ww3w2ee2e3");
    object.Get<Noisy>()->SetEnabled(true);
    EXPECT_EQ(Seen(), "e1");
}

TEST_F(SceneTest, HooksCanDestroyAndMoveObjectsThatAreBeingDestroyed) {
    Object *parent = game.root.AddNew("parent"), *others = game.root.AddNew("others");
    Object *first = parent->Add(Make("1")), *second = parent->Add(Make("2"));
    parent->Add(Make("3"));
    second->Get<Noisy>()->acts['g'] = [=] {
        first->DestroyNow();
        second->DestroyNow();
    };
    game.Frame(0.001);
    Seen();
    parent->Destroy();
    second->SetParent(others);                 // no effect: it is being destroyed
    others->Add(Make("4"))->SetParent(parent); // destroyed with its new parent
    EXPECT_EQ(Seen(), "w4e4d4");
    game.Frame(0.001);
    EXPECT_EQ(Seen(), "d1g1d2g2d3g3g4");
    game.Frame(0.001);
    EXPECT_EQ(Seen(), "");
    EXPECT_TRUE(others->children.empty());
    EXPECT_THROW(Instantiate(*others, Ref<Object>().Get()), Missing);
}

TEST_F(SceneTest, AnErrorEndsOnlyItsStep) {
    game.root.Add(Make("1"))->Get<Noisy>()->acts['u'] = [] { Ref<Object>()->SetActive(true); };
    game.root.Add(Make("2"));
    game.Frame(0.001);
    EXPECT_TRUE(Seen().ends_with("u1u2l1l2"));
    EXPECT_TRUE(log.Has("Noisy on 1: a Object was used but never set"));
}

TEST_F(SceneTest, AnErrorInEveryFrameIsLoggedOnceAndAgainAfterAPause) {
    auto& acts = game.root.Add(Make("1"))->Get<Noisy>()->acts;
    for (int burst = 0; burst < 2; ++burst) {
        acts['f'] = [] { Ref<Object>()->SetActive(true); };
        for (int i = 0; i < 300; ++i) game.Frame(0.007); // only every third frame or so has a fixed step, and an error
        acts.clear();
        for (int i = 0; i < 300; ++i) game.Frame(0.007);
    }
    EXPECT_EQ(log.lines.size(), 2u);
}

TEST_F(SceneTest, FrozenTimeStopsOnlyFixedSteps) {
    game.root.Add(Make("1"));
    clock.scale = 0;
    game.Frame(0.1);
    game.Frame(0.1);
    EXPECT_EQ(Seen(), "w1e1s1u1l1u1l1");
}

TEST_F(SceneTest, ObjectsAreFoundByClassInterfaceAndPath) {
    Object *stage = game.root.Add(Make("stage")), *off = stage->Add(Make("off")), *left = stage->AddNew("left");
    Object* hand = left->AddNew("hand");
    auto* early = hand->Add<Early>();
    off->SetActive(false);
    EXPECT_EQ(stage->GetBelow<IHurries>(), early);
    EXPECT_EQ(game.Find<Early>(), early);
    EXPECT_EQ(hand->GetAbove<Dancer>(), nullptr);
    EXPECT_EQ(left->GetAbove<Noisy>(), stage->Get<Noisy>());
    EXPECT_EQ(stage->GetAllBelow<Noisy>(), (std::vector<Noisy*>{stage->Get<Noisy>(), early}));
    EXPECT_EQ(stage->GetAllBelow<Noisy>(true)[1], off->Get<Noisy>());
    EXPECT_EQ(stage->Child("left/hand"), hand);
    EXPECT_EQ(game.Find("left/hand"), hand);
    EXPECT_EQ(game.Find("off"), nullptr);
    EXPECT_EQ(stage->Child("off"), off);
    left->Destroy();
    EXPECT_EQ(stage->GetBelow<IHurries>(), nullptr);
    EXPECT_EQ(stage->Child("left/hand"), nullptr);
    EXPECT_EQ(game.Find("hand"), nullptr);
}

TEST_F(SceneTest, DestroyNowRunsTheLastHooksWithinTheCall) {
    Ref<Object> object = game.root.Add(Make("1"));
    object->Get<Noisy>()->DestroyNow();
    EXPECT_EQ(Seen(), "w1e1d1g1");
    EXPECT_EQ(object->Get<Noisy>(), nullptr);
    object->DestroyNow();
    EXPECT_FALSE(object);
    EXPECT_TRUE(object.IsSet());
    game.Frame(0.001);
    EXPECT_EQ(Seen(), "");
}

TEST_F(SceneTest, RoutinesEndWithTheirHost) {
    Object* object = game.root.Add(Make("1"));
    auto wait = []() -> Routine {
        struct End {
            ~End() { trace += '.'; }
        } end;
        for (;;) co_yield NextFrame();
    };
    object->Get<Noisy>()->StartRoutine(wait());
    Seen();
    object->SetActive(false);
    EXPECT_EQ(Seen(), ".d1");
    EXPECT_FALSE(object->Get<Noisy>()->StartRoutine(wait()).IsRunning());
    EXPECT_TRUE(log.Has("Noisy on 1 is switched off"));
}

TEST_F(SceneTest, ReferencesInACloneLeadToItsOwnParts) {
    Object original("dancer");
    Dancer* dancer = original.Add<Dancer>();
    Object* foot = original.AddNew("foot");
    Dancer outside;
    dancer->danced = 9;
    dancer->foot = foot;
    dancer->friends = {dancer, &outside, nullptr};
    dancer->onEnd.calls.push_back({dancer, "Dance", 2});
    dancer->onEnd.Add(ForEver(), [] { trace += "never"; });

    Object* clone = Instantiate(original, &game.root);
    Dancer* copy = clone->Get<Dancer>();
    EXPECT_EQ(clone->name, "dancer(Clone)");
    EXPECT_EQ(copy->foot.Get(), clone->Child("foot"));
    EXPECT_EQ(copy->friends[0].Get(), copy);
    EXPECT_EQ(copy->friends[1].Get(), &outside);
    EXPECT_FALSE(copy->friends[2].IsSet());
    copy->onEnd.Invoke();
    EXPECT_EQ(copy->danced, 11);
    EXPECT_EQ(dancer->danced, 9);
    EXPECT_EQ(Seen(), "");
}

TEST_F(SceneTest, TakeOverLinksRedirectsReferencesToTheNewObject) {
    Object* stage = game.root.AddNew("stage");
    Dancer* knows = stage->Add<Dancer>();
    Object* old = stage->AddNew("old");
    Dancer* first = old->Add<Dancer>();
    Object* next = stage->AddNew("next");
    Dancer* second = next->Add<Dancer>();
    knows->foot = old->AddNew("foot");
    knows->friends = {first, knows};
    knows->onEnd.calls = {{first, "Dance", 2}};
    first->foot = knows->foot;
    Object* foot = next->AddNew("foot");

    TakeOverLinks(*stage, *old, *next);
    old->DestroyNow();
    knows->onEnd.Invoke();
    EXPECT_EQ(second->danced, 2);
    EXPECT_EQ(knows->foot.Get(), foot);
    EXPECT_EQ(knows->friends, (std::vector<Ref<Dancer>>{second, knows}));
}

TEST_F(SceneTest, AnEventCallsOnlyListenersThatWereThereWhenItBegan) {
    Object* owner = game.root.AddNew("owner");
    EventList list;
    Signal<>::Id second = 0;
    list.Add(ForEver(), [&] {
        trace += 'a';
        list.Add(ForEver(), [] { trace += 'n'; });
        list.Remove(second);
        owner->Destroy();
    });
    second = list.Add(ForEver(), [] { trace += 'b'; });
    list.Add(owner, [] { trace += 'o'; });
    list.Invoke();
    EXPECT_EQ(Seen(), "a");
    list.Invoke();
    EXPECT_EQ(Seen(), "an");
}

TEST_F(SceneTest, CallsCanSwitchOffLaterCallsAndAnErrorStopsOnlyItsOwn) {
    Dancer* dancer = game.root.AddNew("dancer")->Add<Dancer>();
    EventList& list = dancer->onEnd;
    list.calls = {{dancer, "Sing", 1}, {dancer, "Dance", 1}, {dancer, "StopOthers", 1}, {dancer, "Dance", 10}};
    list.Add(dancer, [] { throw std::runtime_error("lost the beat"); });
    list.Add(ForEver(), [] { trace += 'z'; });
    list.Invoke();
    EXPECT_EQ(dancer->danced, 1);
    EXPECT_EQ(Seen(), "z");
    EXPECT_TRUE(log.Has("dancer has no operation Sing"));
    EXPECT_TRUE(log.Has("Dancer, called back: lost the beat"));
}

TEST_F(SceneTest, ReparentingKeepsThePlaceInTheWorld) {
    Object* turned = game.root.AddNew("turned");
    turned->position = {1, 2};
    turned->rotation.z = 90;
    turned->scale = {2, 2, 0}; // flat objects often have a depth scale of 0
    Object* object = game.root.AddNew("object");
    object->position = {3, 4};
    object->rotation.z = 30;
    object->SetParent(turned);
    EXPECT_NEAR(object->WorldPosition().x, 3, 1e-5);
    EXPECT_NEAR(object->WorldPosition().y, 4, 1e-5);
    EXPECT_NEAR(object->rotation.z, -60, 1e-4);
    EXPECT_NEAR(object->scale.x, 0.5, 1e-5);
    EXPECT_THROW(turned->SetParent(object), std::logic_error);
}

TEST_F(SceneTest, FilesPlaceTemplatesAndOverrideTheirFields) {
    auto button = std::make_shared<Template>();
    button->object = ReadObject(R"({"name": "button", "Dancer": {"idle": "stand", "danced": 1},
        "children": [{"name": "caption", "Dancer": {"idle": "wait"}}, {}]})",
                                "button");
    resources.Add("templates/button", button);
    auto scene = ReadObject(R"({"name": "menu", "children": [
        {"name": "play", "template": "templates/button", "position": [1, 2],
         "Dancer": {"danced": 5, "foot": "caption", "onEnd": [{"target": "/other", "operation": "Dance", "argument": 3}]},
         "children": [{"name": "caption", "Dancer": {"danced": 7}}, {}]},
        {"name": "other", "isActive": false, "scale": 2, "Dancer": {}}]})",
                            "menu");
    Dancer* play = scene->Child("play")->Get<Dancer>();
    EXPECT_EQ(play->idle, "stand");
    EXPECT_EQ(play->danced, 5);
    EXPECT_EQ(play->foot.Get(), scene->Child("play/caption"));
    EXPECT_EQ(scene->Child("play/caption")->Get<Dancer>()->idle, "wait");
    EXPECT_EQ(scene->Child("play/caption")->Get<Dancer>()->danced, 7);
    EXPECT_EQ(scene->Child("play")->children.size(), 3u);
    EXPECT_EQ(scene->Child("other")->scale, Vec3(2, 2, 1));
    play->onEnd.Invoke();
    EXPECT_EQ(scene->Child("other")->Get<Dancer>()->danced, 3);
}

TEST_F(SceneTest, APlacedTemplateCanReplaceAComponentWithADerivedClass) {
    auto row = std::make_shared<Template>();
    row->object = ReadObject(R"({"name": "row", "Dancer": {"idle": "stand", "foot": "play", "friends": ["row"]},
        "children": [{"name": "play", "Dancer": {"friends": ["row"],
                      "onEnd": [{"target": "row", "operation": "Dance", "argument": 2}]}}]})",
                             "row");
    resources.Add("templates/row", row);
    const auto list = ReadObject(R"({"name": "list", "children": [
        {"name": "own", "template": "templates/row", "Soloist instead of Dancer": {"encores": 4}}]})",
                                 "list");
    const auto copy = Clone(*list);
    const Object& own = *copy->Child("own");
    ASSERT_EQ(own.components.size(), 1u);
    const Soloist& soloist = own.Need<Soloist>();
    EXPECT_EQ(soloist.encores, 4);
    EXPECT_EQ(soloist.idle, "stand");
    EXPECT_EQ(soloist.foot.Get(), own.Child("play"));
    EXPECT_EQ(soloist.friends[0].Get(), &soloist);
    const Dancer& play = own.Child("play")->Need<Dancer>();
    EXPECT_EQ(play.friends[0].Get(), &soloist);
    play.onEnd.Invoke();
    EXPECT_EQ(soloist.danced, 2);
    EXPECT_EQ(row->object->Get<Soloist>(), nullptr);
}

TEST_F(SceneTest, ATemplatesEventsCanCallComponentsOfTheScene) {
    const Provide<Game> provided(game);
    const auto button = ReadObject(
        R"({"name": "button", "Dancer": {"onEnd": [{"inScene": "Early", "operation": "SetEnabled", "argument": false}]}})",
        "button");
    Dancer& placed = *Instantiate(*button, &game.root)->Get<Dancer>();
    placed.onEnd.Invoke();
    EXPECT_TRUE(log.Has("there is no Early here"));
    const Early& early = *game.root.AddNew("run")->Add<Early>();
    placed.onEnd.Invoke();
    EXPECT_FALSE(early.IsEnabled());
}

TEST_F(SceneTest, FaultsInFilesAreLoggedWithTheirPlace) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"children": [{"Dancr": {}}]})", "menu/children/0/Dancr: is no component"},
        {R"({"Dancer": {"idel": "x"}})", "menu/Dancer: /idel: is no field of Dancer"},
        {R"({"Dancer": {"foot": "nowhere"}})", "menu/Dancer: /foot: there is no \"nowhere\", or more than one"},
        {R"({"Dancer": {"friends": ["chair"]}, "children": [{"name": "chair"}]})",
         "menu/Dancer: /friends/0: \"chair\" has no component that fits"},
        {R"({"Shoe": {}})", "menu/Shoe: needs a Dancer on the same object"},
        {R"({"Dancer": {"onEnd": [{"target": ".", "operation": "Dnace"}]}})",
         "menu/Dancer: /onEnd/0: its target has no operation Dnace"},
        {R"({"Dancer": {"onEnd": [{"inScene": "Dancr", "operation": "Dance"}]}})",
         "menu/Dancer: /onEnd/0: there is no type Dancr"},
        {R"({"Dancer": {}, "Shoe instead of Dancer": {}})",
         "menu/Shoe instead of Dancer: can only replace a component that it derives from"},
        {R"({"template": "gone"})", "menu/template: there is no Template gone"},
        {R"({"position": [1, "a"]})", "menu/position: is no list of two or three numbers"},
        {R"({"postion": [1, 2]})", "menu/postion: is no field of an object, or has the wrong type"},
        {R"({"isActive": "no"})", "menu/isActive: is no field of an object, or has the wrong type"},
    };
    for (const auto& [text, fault] : cases) {
        EXPECT_NE(ReadObject(text, "menu"), nullptr);
        EXPECT_EQ(log.lines.back().text, fault);
    }
    EXPECT_THROW(ReadObject("{", "menu"), std::runtime_error);
}

class Host : public Component {
public:
    void Wait(float) {}
    void Say(const std::string&) {}
    void Greet(Ref<Object>) {}
    void Invite(std::shared_ptr<Template>) {}
    void Shout(Argument) {}
    void Bow() {}

    FIELDS(Host, Component)
    OPERATIONS(Wait, Say, Greet, Invite, Shout, Bow)
};
REGISTER(Host)

TEST_F(SceneTest, ArgumentsOfAWrongTypeAreLogged) {
    resources.Add("guest", std::make_shared<Template>());
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"Wait", R"("1")", R"(the argument "1" of Wait is no number)"},
        {"Wait", R"({"to": "."})", R"(the argument {"to": ...} of Wait is no number)"},
        {"SetEnabled", R"("false")", R"(the argument "false" of SetEnabled is no boolean)"},
        {"Say", "0", "the argument 0 of Say is no text"},
        {"Greet", R"("host")", R"(the argument "host" of Greet is no Object)"},
        {"Invite", "false", "the argument false of Invite is no Template"},
        {"Wait", "1", ""},
        {"Wait", "true", ""},
        {"Wait", "null", ""},
        {"Say", R"("")", ""},
        {"Greet", R"({"to": "."})", ""},
        {"Greet", "null", ""},
        {"Invite", R"({"Template": "guest"})", ""},
        {"Shout", R"("1")", ""},
        {"Bow", "1", ""},
    };
    for (const auto& [operation, argument, fault] : cases)
        for (const char* target : {R"("target": ".")", R"("inScene": "Host")"}) {
            log.lines.clear();
            ReadObject(Format(R"({{"Host": {{}}, "Dancer": {{"onEnd": [{{{}, "operation": "{}", "argument": {}}}]}}}})",
                              target, operation, argument),
                       "menu");
            const std::string logged = log.lines.empty() ? "" : log.lines.back().text;
            EXPECT_EQ(logged, *fault ? std::string("menu/Dancer: /onEnd/0: ") + fault : "") << operation << argument;
        }
}

class Troupe : public Component {
public:
    TemplateWith<"Dancer"> first, second;

    FIELDS(Troupe, Component, first, second)
};
REGISTER(Troupe)

TEST_F(SceneTest, ATemplateWithoutTheRequiredComponentIsLeftOut) {
    const TemporaryFolder folder;
    const Files files(folder);
    Resources shipped{{folder}};
    const Provide<Resources> provided(shipped);
    files.Write("star.json", R"({"Soloist": {}})");
    files.Write("chair.json", "{}");
    const auto troupe = ReadObject(R"({"Troupe": {"first": "star", "second": "chair"}})", "menu");
    EXPECT_TRUE(troupe->Get<Troupe>()->first) << "a Soloist is a Dancer";
    EXPECT_FALSE(troupe->Get<Troupe>()->second);
    EXPECT_THROW(*troupe->Get<Troupe>()->second, Missing) << "an exception, which stops only this component";
    EXPECT_TRUE(log.Has("chair has no Dancer"));
    EXPECT_TRUE(log.Has("menu/Troupe: /second: is no asset that fits"));

    EXPECT_FALSE(ReadObject(R"({"Troupe": {"first": {"Dancer": {}}}})", "menu")->Get<Troupe>()->first);
    EXPECT_TRUE(log.Has("menu/Troupe: /first: a Template lies in a file of its own"));

    ReadObject(R"({"Troupe": {"first": {"type": "Tmplate"}}})", "menu");
    EXPECT_TRUE(log.Has("menu/Troupe: /first: there is no type Tmplate"));
}

TEST_F(SceneTest, EndlessAndHugeTemplatesAreRefused) {
    const TemporaryFolder folder;
    const Files files(folder);
    Resources shipped{{folder}};
    const Provide<Resources> provided(shipped);
    const auto repeat = [](int times, const std::string& part) {
        std::string all;
        for (int i = 0; i < times; ++i) all += part;
        return all;
    };
    files.Write("round.json", R"({"children": [{"template": "round"}]})");
    files.Write("there.json", R"({"children": [{"template": "back"}]})");
    files.Write("back.json", R"({"children": [{"template": "there"}]})");
    files.Write("deep.json", repeat(50'000, R"({"children": [)") + repeat(50'000, "]}"));
    files.Write("wide.json", R"({"children": [{})" + repeat(1'000'000, ",{}") + "]}");
    files.Write("tower0.json", repeat(100, R"({"children": [)") + repeat(100, "]}"));
    files.Write("crowd0.json", R"({"children": [{})" + repeat(99, ",{}") + "]}");
    for (int i = 1; i < 9; ++i) { // each is a hundred times as deep or as wide as the one before
        const std::string last = std::to_string(i - 1), next = std::to_string(i) + ".json";
        const std::string tower = R"({"template": "tower)" + last + "\"}",
                          crowd = R"({"template": "crowd)" + last + "\"}";
        files.Write("tower" + next, repeat(100, R"({"children": [)") + tower + repeat(100, "]}"));
        files.Write("crowd" + next, R"({"children": [)" + crowd + repeat(99, "," + crowd) + "]}");
    }
    const std::pair<const char*, const char*> cases[] = {
        {"round", "it contains itself"},     {"there", "it contains itself"},
        {"deep", "it is nested too deep"},   {"wide", "it has too many objects and components"},
        {"tower8", "it is nested too deep"}, {"crowd8", "it has too many objects and components"},
    };
    for (const auto& [path, fault] : cases) {
        shipped.Find<Template>(path);
        EXPECT_TRUE(log.Has(fault)) << path;
        log.lines.clear();
    }
}

TEST_F(SceneTest, ScenesChangeBetweenFrames) {
    for (const char* name : {"Home", "Song"}) {
        auto scene = std::make_shared<Template>();
        scene->object = ReadObject(std::string(R"({"Noisy": {"mark": ")") + name + "\"}}", name);
        resources.Add(std::string("scenes/") + name, scene);
    }
    Scenes scenes(game);
    std::string notices;
    scenes.onLoaded.Add(ForEver(), [&](const std::string& name) { notices += "+" + name; });
    scenes.onUnloaded.Add(ForEver(), [&](const std::string& name) { notices += "-" + name; });
    game.onBegin.Add(ForEver(), [&] { scenes.Step(); });
    scenes.Load("Home");
    EXPECT_EQ(Seen(), "");
    game.Frame(0.001);
    EXPECT_EQ(scenes.ActiveName(), "Home");
    const Ref<Object> kept = scenes.Root()->AddNew("kept");
    scenes.Keep(*kept);
    const Routine lasting = game.StartRoutine([](int) -> Routine {
        for (;;) co_yield NextFrame();
    }(0));

    auto held = scenes.LoadInBackground("Home");
    held->mayActivate = false;
    for (int i = 0; i < 3; ++i) game.Frame(0.001);
    EXPECT_FLOAT_EQ(held->progress, 0.9f);
    auto song = scenes.LoadInBackground("Song");
    EXPECT_TRUE(held->isDone);
    EXPECT_FALSE(held->failure.empty());
    Seen();
    game.Frame(0.001);
    game.Frame(0.001);
    EXPECT_TRUE(song->isDone);
    EXPECT_EQ(scenes.ActiveName(), "Song");
    EXPECT_NE(Seen().find("dHomegHomewSongeSong"), std::string::npos);
    EXPECT_EQ(notices, "+Home-Home+Song");
    EXPECT_TRUE(kept);
    EXPECT_TRUE(lasting.IsRunning());

    auto none = scenes.LoadInBackground("Nowhere");
    game.Frame(0.001);
    EXPECT_EQ(none->failure, "there is no scene Nowhere");
    EXPECT_EQ(scenes.ActiveName(), "Song");

    scenes.Root()->Get<Noisy>()->acts['g'] = [&] { scenes.Load("Song"); }; // called while "Home" replaces "Song"
    scenes.Load("Home");
    game.Frame(0.001);
    EXPECT_EQ(scenes.ActiveName(), "Home");
    EXPECT_EQ(scenes.Root()->Get<Noisy>()->mark, "Home");
    game.Frame(0.001);
    EXPECT_EQ(scenes.ActiveName(), "Song");
    EXPECT_EQ(scenes.Root()->Get<Noisy>()->mark, "Song");
}

// Keeps all worker threads busy until Finish(). Frames don't wait for them, as in a game with a window.
class BusyWorkers {
public:
    BusyWorkers() {
        hasWindow = true;
        for (auto& task : tasks) task = RunInBackground([end = end] { end.wait(); });
    }
    ~BusyWorkers() {
        Finish();
        hasWindow = false;
    }
    void Finish() {
        if (!std::exchange(areFree, true)) free.set_value();
        for (auto& task : tasks) task.wait();
    }

private:
    std::promise<void> free;
    std::shared_future<void> end{free.get_future()};
    std::array<std::future<void>, 10> tasks; // more than there are threads
    bool areFree = false;
};

TEST_F(SceneTest, FramesContinueWhileTheNextSceneIsLoaded) {
    const TemporaryFolder folder;
    const Files files(folder);
    for (const char* name : {"Home", "Song", "Result"})
        files.Write(std::string("scenes/") + name + ".json", R"({"template": "part"})");
    files.Write("scenes/Broken.json", "{");
    files.Write("part.json", R"({"Noisy": {}})");
    Resources shipped{{folder}};
    const Provide<Resources> provided(shipped);
    Scenes scenes(game);
    game.onBegin.Add(ForEver(), [&] { scenes.Step(); });
    const auto comes = [&](const ComingScene& loading) {
        for (int i = 0; i < 10'000 && !loading.isDone; ++i) {
            game.Frame(0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return loading.failure.empty() && scenes.ActiveName() == loading.name;
    };

    BusyWorkers workers;
    const auto song = scenes.LoadInBackground("Song"), home = scenes.LoadInBackground("Home");
    EXPECT_TRUE(song->isDone) << "replaced by a later request";
    for (int i = 0; i < 5; ++i) game.Frame(0.001);
    EXPECT_EQ(home->progress, 0);
    scenes.Load("Result"); // doesn't wait for the worker threads
    game.Frame(0.001);
    EXPECT_EQ(scenes.ActiveName(), "Result");
    EXPECT_TRUE(home->isDone);

    const auto next = scenes.LoadInBackground("Song");
    workers.Finish();
    EXPECT_TRUE(comes(*next));
    EXPECT_TRUE(scenes.Root()->Get<Noisy>());
    EXPECT_FALSE(comes(*scenes.LoadInBackground("Broken")));
    EXPECT_TRUE(log.Has("scenes/Broken.json"));
    EXPECT_EQ(scenes.ActiveName(), "Song");
    scenes.LoadInBackground("Home"); // the game can end while a scene loads
}

// Each part has a fault that is logged when the part is created, so the log shows how many a frame creates.
TEST_F(SceneTest, ALargeSceneIsCreatedOverSeveralFrames) {
    const TemporaryFolder folder;
    const Files files(folder);
    std::string parts;
    for (int i = 0; i < 60; ++i) {
        const std::string name = "part" + std::to_string(i);
        files.Write(name + ".json", R"({"hat": 1})");
        parts += (i ? ", " : "") + (R"({"template": ")" + name + R"("})");
    }
    files.Write("scenes/Crowd.json", R"({"children": [)" + parts + "]}");
    Resources shipped{{folder}};
    const Provide<Resources> provided(shipped);
    Scenes scenes(game);
    const auto crowd = scenes.LoadInBackground("Crowd");
    std::size_t most = 0;
    for (int frames = 0; frames < 20 && !crowd->isDone; ++frames) {
        const std::size_t before = log.lines.size();
        scenes.Step();
        most = std::max(most, log.lines.size() - before);
    }
    ASSERT_TRUE(crowd->isDone);
    EXPECT_EQ(scenes.Root()->children.size(), 60u);
    EXPECT_EQ(log.lines.size(), 60u);
    EXPECT_LE(most, 30u);
}

}
}
