#include "engine/base/register.h"
#include "engine/scene/template.h"
#include "engine/store/resources.h"
#include "game/core/delayed_call.h"
#include "game/core/singleton.h"
#include "tests/support/bare_game.h"
#include <gtest/gtest.h>

namespace turnsong {

namespace {

class Service : public Singleton<Service> {
public:
    int created = 0;

protected:
    void OnSingletonCreated() override { ++created; }

    FIELDS(Service, Component)
};
REGISTER(Service)

class Helper : public SingletonComponent<Helper> {
    FIELDS(Helper, Component)
};
REGISTER(Helper)

class Singletons : public testing::Test, protected BareGame {
protected:
    template<class T> T* Place(const char* name) { return game.root.AddNew(name)->Add<T>(); }
};

}

TEST_F(Singletons, AreCreatedOnceAndAgainAfterTheirDestruction) {
    Service& service = Service::Instance();
    EXPECT_EQ(service.object->name, "(singleton) Service");
    EXPECT_EQ(service.created, 1);
    EXPECT_EQ(&Service::Instance(), &service);
    service.object->DestroyNow();
    EXPECT_EQ(Service::Instance().created, 1);
    EXPECT_EQ(game.FindAll<Service>().size(), 1u);
}

TEST_F(Singletons, AreFoundInTheScene) {
    Service* placed = Place<Service>("placed");
    EXPECT_EQ(&Service::Instance(), placed);
    EXPECT_EQ(placed->created, 0);
}

TEST_F(Singletons, ASecondSingletonComponentIsRemoved) {
    Helper* first = Place<Helper>("first");
    Helper* second = Place<Helper>("second");
    EXPECT_TRUE(second->IsGone());
    EXPECT_FALSE(second->object->IsGone()) << "its object stays";
    EXPECT_EQ(&Helper::Instance(), first);
}

TEST_F(Singletons, OutliveTheSceneThatHeldThem) {
    Resources resources{{}};
    Provide<Resources> provided{resources};
    const auto scene = [&](const char* name, const char* json) {
        auto asset = std::make_shared<Template>();
        asset->object = ReadObject(json, name);
        resources.Add(std::string("scenes/") + name, asset);
    };
    scene("first", R"({"children": [{"name": "a", "Helper": {}}, {"name": "b", "Helper": {}}]})");
    scene("second", R"({"children": [{"name": "d", "Helper": {}}]})");
    scenes.Load("first");
    scenes.Step();
    Helper* const helper = &Helper::Instance();
    EXPECT_EQ(helper->object->name, "a");
    EXPECT_EQ(game.FindAll<Helper>().size(), 1u);
    scenes.Load("second");
    scenes.Step();
    EXPECT_EQ(&Helper::Instance(), helper);
    EXPECT_EQ(game.FindAll<Helper>().size(), 1u);
}

TEST_F(Singletons, RunDelayedCallsOnGameTime) {
    int calls = 0;
    CoroutineFunction::PlayAfterTime(0, [&] { ++calls; });
    EXPECT_EQ(calls, 0);
    CoroutineFunction::PlayAfterTime(1, [&] { ++calls; });
    CoroutineFunction::PlayAfterTime(1, [&] { ++calls; }).Stop();
    game.Frame(0.1);
    EXPECT_EQ(calls, 1);
    clock.scale = 0;
    for (int i = 0; i < 20; ++i) game.Frame(0.1);
    EXPECT_EQ(calls, 1);
    clock.scale = 1;
    for (int i = 0; i < 20; ++i) game.Frame(0.1);
    EXPECT_EQ(calls, 2);
}

}
