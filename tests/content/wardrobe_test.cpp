// The wardrobe's page, as a player uses it.
#include "engine/draw/particles.h"
#include "engine/store/archive.h"
#include "engine/ui/controls.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/objects/scene_object_extensions.h"
#include "game/core/player_data_store.h"
#include "game/core/player_storage.h"
#include "game/core/resource_families.h"
#include "game/cosmetics/wardrobe.h"
#include "game/flow/songs/song_ui.h"
#include "game/gameplay/run/health_bar.h"
#include "game/gameplay/stage/map_data.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/progression/rewards/reward_system.h"
#include "game/screens/wardrobe/character_select.h"
#include "game/screens/wardrobe/note_skin_demo.h"
#include "game/screens/wardrobe/wardrobe_tab.h"
#include "game/services/remote/remote_config.h"
#include "game/sound/audio_manager2.h"
#include "game/start/start.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/widgets/show_animation.h"
#include "game/ui/widgets/toast_manager.h"
#include "tests/support/stage.h"
#include "workshop/serve/web/web_server.h"
#include <future>
#include <gtest/gtest.h>

namespace turnsong {

struct Page : Stage {
    explicit Page(const std::function<void()>& prepare = [] {}) {
        StartGame(app);
        PlayerDataStore::IsLoginBonusPopupShown = true;
        Load("scenes/ModeSelect5");
        Run(0.5);
        prepare();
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

TEST(Wardrobe, ASingerCostsTheFullPrice) {
    Page page;
    const int price = GameConfig::NUM_COIN_UNLOCK_CHARACTER_DEFAULT;
    PlayerDataStore::SetCoins(price - 1);
    page.Touch("clove");
    page.Touch("buy");
    EXPECT_TRUE(page.Has<Toast>());
    EXPECT_EQ(PlayerDataStore::GetCoins(), price - 1);
    EXPECT_FALSE(page.IsOwned("", "clove"));
    EXPECT_EQ(Wardrobe::IdInUse(""), "default-bf");

    PlayerDataStore::SetCoins(price);
    page.Touch("buy");
    EXPECT_EQ(PlayerDataStore::GetCoins(), price) << "the price is high, so the player has to confirm it";
    page.Run(0.5);
    auto* yes = page.Find<Button>("button 1");
    yes->Click();
    yes->Click();
    page.Run(0.2);
    EXPECT_EQ(PlayerDataStore::GetCoins(), 0);
    EXPECT_EQ(Wardrobe::IdInUse(""), "clove");
    EXPECT_TRUE(page.Has<RectArea>("clove/worn"));
    EXPECT_TRUE(page.Has<RewardReceivedPopup>()) << "a panel should show the new singer";
}

TEST(Wardrobe, StagesAndMusicCostWhatTheirTabSays) {
    Page page([] {
        for (auto* tab : The<Game>().FindAll<WardrobeTab>(true))
            if (tab->selectId == ItemKind::STAGE || tab->selectId == ItemKind::MUSIC) tab->coin = 120;
    });
    PlayerDataStore::SetCoins(250);
    const auto buy = [&](const char* tab, const std::string& song) {
        page.Touch(tab);
        page.Touch("row/" + song);
        EXPECT_FALSE(page.Has<Button>("what to do/advert")) << tab;
        page.Touch("what to do/buy");
        page.Run(0.5);
        page.Touch("button 1"); // confirms the price
        auto* popup = page.Find<RewardReceivedPopup>();
        EXPECT_EQ(popup->numText->text, TheLevel().FindSong(song)->songName);
        popup->Hide();
    };
    buy("Map", "slowboat");
    buy("Song", "tutorial");
    EXPECT_EQ(Wardrobe::IdInUse("MAP-"), "slowboat");
    EXPECT_EQ(Wardrobe::IdInUse("SONG-"), "tutorial");
    EXPECT_EQ(PlayerDataStore::GetCoins(), 10);
}

TEST(Wardrobe, SellsTheItemThatItHasAskedAbout) {
    Page page;
    PlayerDataStore::SetCoins(1000);
    page.Touch("clove");
    const auto place = [&](const char* part) { return *FindOnScreen(page.game, part) / ScreenSize(); };
    page.Press(place("tumble"), 1);
    page.Press(place("buy"), 2);
    page.Frame();
    page.Release(2);
    page.Run(0.5);
    page.Release(1); // the other thumb, on the list behind the question
    page.Frame();
    page.Touch("button 1");
    EXPECT_TRUE(page.IsOwned("", "clove"));
    EXPECT_FALSE(page.IsOwned("", "tumble"));
    EXPECT_EQ(PlayerDataStore::GetCoins(), 1000 - GameConfig::NUM_COIN_UNLOCK_CHARACTER_DEFAULT);
}

TEST(Wardrobe, LogsItemsWithoutAnIdOfTheirOwn) {
    Page page([] {
        const auto& singers = Wardrobe::Instance().Collection("")->collection;
        singers.at(2)->id = singers.at(1)->id;
        singers.at(3)->id = "";
    });
    EXPECT_TRUE(page.Logged("boyfriends/collection: \"Scrap\" needs an id of its own"));
    EXPECT_TRUE(page.Logged("boyfriends/collection: \"Tumble\" needs an id of its own"));
    EXPECT_FALSE(page.Logged("\"Clove\" needs"));
}

TEST(Wardrobe, ANoteSkinThatLacksAPartIsLogged) {
    Page page;
    const auto skin = page.app.resources.Find<Template>("notes/reef");
    skin->object->Get<NoteThemeData>()->longNote = nullptr; // as after a misspelled name
    page.Touch("Note");
    page.Touch("reef");
    page.Run(2);
    EXPECT_TRUE(page.Logged("reef lacks receptors or notes"));
}

TEST(Wardrobe, DoesNotNeedTheOptionalPartsOfItsList) {
    Page page([] {
        auto* list = The<Game>().Find<CharacterSelect>(true);
        list->guideText = nullptr;
        list->skillContainer = nullptr;
        list->gButtonVoice = nullptr;
        list->gButtonNext = nullptr;
    });
    page.Touch("clove");
    page.Run(0.2);
    EXPECT_TRUE(page.IsShown("clove"));
}

TEST(Wardrobe, ItsListCanHaveASlider) {
    Page page([] {
        auto* list = The<Game>().Find<CharacterSelect>(true);
        list->sliderBar = list->object->AddNew("slider")->Add<Slider>();
    });
    auto* slider = page.Find<Slider>("slider");
    auto* list = page.Find<ListView>("things");
    slider->Set(1);
    EXPECT_EQ(list->Position().x, 1);
    list->JumpTo(0);
    EXPECT_EQ(slider->value, 0);
}

TEST(Wardrobe, RaisesAnEventBeforeAnotherItemIsPutOnAndCanResetTheChoice) {
    Page page;
    auto* list = page.Find<CharacterSelect>();
    std::vector<std::string> before;
    list->onCharacterChange.Add(list, [&] { before.push_back(Wardrobe::IdInUse("")); });
    PlayerDataStore::SetResourceUnlocked("", "tumble", 1);
    page.Touch("tumble");
    page.Touch("use");
    EXPECT_EQ(before, std::vector<std::string>{"default-bf"});
    EXPECT_TRUE(page.Has<RectArea>("tumble/worn"));
    list->Reset();
    EXPECT_TRUE(page.Has<RectArea>("default-bf/worn"));
}

TEST(Wardrobe, ANoteSkinCanBePutOnBeforeItIsDownloaded) {
    WebServer server;
    server.Serve("/reef", {.body = "late", .delay = 5});
    Page page;
    GameConfig::IS_CALL_API_REQUEST = 1;
    Wardrobe::Instance().Find(ItemKind::NOTES, "reef")->cloudAssetUrl = server.Address("/reef");
    PlayerDataStore::SetResourceUnlocked(ItemKind::NOTES, "reef", 1);
    page.Touch("Note");
    page.Find<Button>("reef")->Click(); // a tap in the middle would hit its download button
    page.Run(0.2);
    page.Touch("use");
    EXPECT_EQ(Wardrobe::IdInUse(ItemKind::NOTES), "reef");
    EXPECT_TRUE(page.Has<RectArea>("reef/worn"));
}

TEST(Wardrobe, PreviewsItemsWithoutTheirShowAnimation) {
    Page page;
    const auto bar = page.app.resources.Find<Template>("healthbars/prefabs/rope");
    bar->object->SetActive(false);
    bar->object->Add<ShowAnimation>();
    page.Touch("HealthBar");
    page.Touch("rope");
    page.Run(1);
    EXPECT_GT(page.Find<HealthBar>("rope")->object->scale.x, 1) << "it is larger than in a song";
}

TEST(Wardrobe, PreviewsLockedItemsEvenIfSingersCantBeDownloaded) {
    Page page;
    GameConfig::ENABLE_DOWNLOAD_CHARACTER_BUTTON = 0;
    page.Touch("clove");
    page.Run(1);
    EXPECT_FALSE(page.IsShown("clove")) << "a locked singer is only an icon then";
    page.Touch("Note");
    page.Touch("reef");
    page.Run(1);
    EXPECT_FALSE(page.IsOwned("NOTE-", "reef"));
    EXPECT_TRUE(page.IsShown("reef"));
}

TEST(Wardrobe, HasNoTabForItemsThatAreDisabled) {
    Page page;
    EXPECT_TRUE(page.Has<Button>("Map"));
    EXPECT_TRUE(page.Has<Button>("Song"));
    page.app.analytics.SetValue("CUSTOMMOS", "3"); // music, but no stages
    page.app.analytics.SetValue("CHEALTHBARE", "0");
    RemoteConfig::ins->onRemoteConfigLoad.Invoke();
    EXPECT_FALSE(page.Has<Button>("Map"));
    EXPECT_TRUE(page.Has<Button>("Song"));
    EXPECT_FALSE(page.Has<Button>("HealthBar"));
    EXPECT_TRUE(page.Has<Button>("TouchEffect"));
}

TEST(Wardrobe, AnAdvertUnlocksTheItemForWhichItWasStarted) {
    Page page;
    page.app.ads.kinds = {AdKind::Rewarded};
    page.Touch("opponent place");
    page.Touch("marl");
    page.Touch("advert");
    page.Find<Button>("Note")->Click();
    page.app.ads.SendEvent(AdEvent::Earned);
    page.app.ads.SendEvent(AdEvent::Closed);
    page.Run(1);
    EXPECT_EQ(Wardrobe::IdInUse("OP-"), "marl");
    EXPECT_EQ(Wardrobe::IdInUse("NOTE-"), "default-note");
    EXPECT_FALSE(page.IsOwned("NOTE-", "marl"));

    page.Touch("pastry");
    page.Find<Button>("Map")->Click();
    page.Run(0.2);
    page.Touch("quarter");
    page.Touch("advert");
    page.Find<Button>("back")->Click();
    page.Run(0.2);
    page.app.ads.SendEvent(AdEvent::Earned);
    page.app.ads.SendEvent(AdEvent::Closed);
    page.Run(1);
    EXPECT_EQ(Wardrobe::IdInUse("MAP-"), "quarter") << "even if the page was closed during the advert";
}

TEST(Wardrobe, MarksTheDefaultSingerIfTheChosenOneIsGone) {
    Page page([] { Wardrobe::Instance().PutOn("", "nobody"); });
    EXPECT_TRUE(page.Has<RectArea>("default-bf/worn"));
}

TEST(Wardrobe, ShowsTheDefaultItemEvenIfAnotherIsChosen) {
    // The third item in the list, which is visible without scrolling.
    Page page([] { Wardrobe::Instance().PutOn(ItemKind::TOUCH_EFFECT, "feathers"); });
    page.Touch("TouchEffect");
    EXPECT_TRUE(FindOnScreen(page.game, "default-touch-effect"));
}

TEST(Wardrobe, ColoursALaneOfANoteSkin) {
    std::vector<Ref<Image>> icons;
    Page page([&] {
        auto* picker = The<Game>().Find<ColorPicker>(true);
        for (int lane = 0; lane < 4; ++lane) icons.push_back(picker->object->AddNew("icon")->Add<Image>());
        picker->listNotesIcon = icons;
    });
    page.Touch("Note");
    page.Touch("reef");
    EXPECT_FALSE(page.Has<Slider>("red"));
    page.Touch("brush");
    page.Touch("lane 2");
    page.Find<Slider>("red")->Set(0.5f);
    EXPECT_EQ(PlayerDataStore::GetNoteColor("reef_2"), (Color{0.5f, 1, 1}));
    EXPECT_TRUE(icons[2]->picture);
    EXPECT_EQ(icons[2]->color, (Color{0.5f, 1, 1}));
    EXPECT_EQ(icons[1]->color, Color());
    page.Touch("lane 1");
    EXPECT_EQ(page.Find<Slider>("red")->value, 1);
    EXPECT_EQ(PlayerDataStore::GetNoteColor("reef_1"), Color());
    EXPECT_EQ(PlayerDataStore::GetNoteColor("reef_2").r, 0.5f);
    page.Touch("lane 2");
    page.Touch("as it was");
    EXPECT_EQ(PlayerDataStore::GetNoteColor("reef_2"), Color());
    page.Touch("default-note");
    EXPECT_FALSE(page.Has<Slider>("red")) << "the default notes can't be coloured";
}

TEST(Wardrobe, PreviewsATouchedItemAtOnceAndAgainWhenItsTabReopens) {
    Page page;
    page.Touch("HealthBar");
    page.Tap("rope");
    EXPECT_TRUE(page.RunUntil([&] { return page.IsShown("rope"); }, 0.1));
    page.Touch("ComboText");
    EXPECT_FALSE(page.IsShown("rope"));
    page.Touch("HealthBar");
    EXPECT_TRUE(page.IsShown("rope"));
    page.Tap("TouchEffect");
    const auto isSplashing = [&] {
        return std::ranges::any_of(page.Find<ItemPreview>()->object->GetAllBelow<Particles>(), &Particles::IsPlaying);
    };
    EXPECT_TRUE(page.RunUntil(isSplashing, 0.3));
    page.Touch("back");
    EXPECT_FALSE(page.Has<RectArea>("sheet"));
    TheLevel().screenName = "TouchEffect";
    page.Touch("wardrobe");
    EXPECT_TRUE(page.IsShown("default-touch-effect"));
}

TEST(Wardrobe, KeepsTheLastSingerUntilTheNextOneIsLoaded) {
    Page page;
    page.Find<Button>("scrap")->Click();
    page.Frame();
    EXPECT_TRUE(page.IsShown("default-bf") && page.Has<RectArea>("podium")) << "her GIFs aren't decoded yet";
    page.Run(0.2);
    EXPECT_TRUE(page.IsShown("scrap") && page.Has<RectArea>("podium"));
    EXPECT_FALSE(page.IsShown("default-bf"));
}

TEST(Wardrobe, PreviewsASongWithItsSinger) {
    for (const char* song : {"tutorial", "flipside"}) { // the second one changes its stage while it plays
        Page page;
        page.Run(1); // by then the menu plays its music
        TheLevel().screenId = song;
        page.Touch("Song");
        EXPECT_TRUE(page.IsShown(song) && page.Has<Character>(song)) << song;
        EXPECT_FALSE(AudioManager2::Instance().IsPlayingBGM());
        page.Touch("ComboText");
        EXPECT_TRUE(AudioManager2::Instance().IsPlayingBGM()) << "the menu has its music back";
    }
}

TEST(Wardrobe, ShowsTheWeekOfEachSong) {
    Page page;
    page.Touch("Song");
    EXPECT_EQ(page.Find<Label>("tutorial/title")->text, "Week 0\n---------\nFirst Light");
}

TEST(Wardrobe, ShowsThePictureOfASongWithoutAnOpponent) {
    Page page;
    TheLevel().screenId = "quarter";
    const auto stage = page.app.resources.Find<Template>("maps/quarter");
    stage->object->Get<MapData>()->opPlayer = nullptr;
    page.Touch("Song");
    EXPECT_FALSE(page.IsShown("default-bf") || page.IsShown("quarter"));
    EXPECT_TRUE(page.Has<Image>("view/icon"));
}

TEST(Wardrobe, ChosenSingersAppearInTheHubAndInLists) {
    Page page([] { PlayerStorage::InUse.Set("GF-", "moss"); });
    EXPECT_FALSE(page.Has<Character>("chosen/moss")) << "the page hides the singers of the hub";
    PlayerStorage::InUse.Set("", "clove");
    page.Touch("back");
    EXPECT_TRUE(page.Has<Character>("volute/chosen/moss") && page.Has<Character>("pell/chosen/clove"));
    PlayerStorage::InUse.Set("", "tumble");
    page.Touch("free play");
    EXPECT_EQ(page.Find<Image>("sides/own/icon")->picture, page.app.resources.Find<Picture>("art/singers/tumble/icon"));
    page.Touch("back");
    EXPECT_TRUE(page.Has<Character>("pell/chosen/tumble"));
    EXPECT_FALSE(page.Has<Character>("pell/chosen/clove"));
}

TEST(Wardrobe, ASingerChosenFromTheOptionsOfASongAppearsThereToo) {
    Page page;
    page.Touch("back");
    page.Touch("free play");
    page.Find<SongUI>()->OnClickCustomSongOptionPopup();
    page.Run(0.5);
    page.Touch("panel/help");
    page.Run(0.5);
    page.Touch("clothes/singer");
    PlayerDataStore::SetResourceUnlocked("", "tumble", 1);
    page.Touch("tumble");
    page.Touch("use");
    const auto tumble = page.app.resources.Find<Picture>("art/singers/tumble/icon");
    EXPECT_EQ(page.Find<Image>("own chosen")->picture, tumble);
    EXPECT_EQ(page.Find<Image>("sides/own/icon")->picture, tumble);
}

// Answers requests only after `end` was set, however slow the test's machine is. If a test ends early, the promise must
// be destroyed before the server, which would otherwise wait for ever.
static std::function<WebServer::Reply(const WebServer::Request&)> AnswerAfter(std::promise<void>& end) {
    return [end = end.get_future().share()](const WebServer::Request&) {
        end.wait();
        return WebServer::Reply{.body = "no collection"};
    };
}

TEST(Wardrobe, OpensAtOnceIfTheDownloadIsSkippedAndStaysOnItsTabWhenThatEnds) {
    WebServer server;
    std::promise<void> end;
    server.Serve("/words", AnswerAfter(end));
    Page page([&] {
        GameConfig::IS_CALL_API_REQUEST = 1;
        GameConfig::COMBO_TEXT_EFFECT_CLOUD_URL = server.Address("/words");
    });
    EXPECT_EQ(SceneLoading::Instance().loadingText->text, "Downloading data");
    EXPECT_FALSE(page.IsShown("default-bf"));
    SceneLoading::Instance().OnClickSkip();
    page.Run(0.3);
    page.Touch("button 2");
    EXPECT_TRUE(page.IsShown("default-bf"));
    page.Run(0.5);
    page.Touch("ComboText");
    end.set_value();
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    page.Run(1);
    EXPECT_EQ(server.Requests().size(), 1u);
    EXPECT_TRUE(page.IsShown("default-combo-text")) << "the end of the download shouldn't change the tab";
}

TEST(Wardrobe, IsCoveredUntilItIsLoadedEvenIfTheHubReopensWithIt) {
    WebServer server;
    std::promise<void> end;
    server.Serve("/words", AnswerAfter(end));
    Page page;
    GameConfig::IS_CALL_API_REQUEST = 1;
    GameConfig::COMBO_TEXT_EFFECT_CLOUD_URL = server.Address("/words");
    page.Load("scenes/ModeSelect5");
    page.Run(1);
    EXPECT_TRUE(LoadingScreen::IsShown()) << "there are no items yet";
    end.set_value();
    EXPECT_TRUE(page.RunUntil([] { return !LoadingScreen::IsShown(); }));
    EXPECT_TRUE(page.IsShown("default-bf"));
}

TEST(Wardrobe, OffersNoDownloadOfASingerThatItsPreviewHasDownloaded) {
    WebServer server;
    const TemporaryFolder folder;
    Files(folder).Write("singer", ReadFile("content/chars/tumble.json"));
    const Archive::Entry entries[] = {{"chars/tumble.json", folder / "singer"}};
    Archive::Write(folder / "archive", entries);
    server.Serve("/tumble", {.body = ReadFile(folder / "archive")});
    Page page([&] {
        PlayerDataStore::SetResourceUnlocked("", "tumble", 1);
        Wardrobe::Instance().Find("", "tumble")->cloudAssetUrl = server.Address("/tumble");
    });
    EXPECT_TRUE(page.Has<Button>("tumble/download"));
    page.Find<Button>("tumble")->Click();
    EXPECT_TRUE(page.RunUntil([&] { return page.IsShown("tumble"); }));
    page.Run(1);
    EXPECT_FALSE(page.Has<Button>("tumble/download"));
}

TEST(Wardrobe, HasASwitchForSingersWithAVoiceOfTheirOwn) {
    Page page;
    EXPECT_FALSE(page.Has<Button>("voice"));
    page.Touch("clove");
    EXPECT_TRUE(page.Has<RectArea>("voice/sings"));
    page.Touch("voice");
    EXPECT_TRUE(page.Has<RectArea>("voice/as recorded"));
    EXPECT_FALSE(CharacterResource::IsVoiceEnabled("clove"));
}

// If the wardrobe was open last, the hub reopens with it, and gifts appear above it.
TEST(Wardrobe, UpdatesWhenAGiftIsReceivedAboveIt) {
    Page page;
    RewardData gift("a-singer", RewardType::UNLOCK_CHARACTER_BF, 1);
    gift.specialRewardId = "tumble";
    EXPECT_TRUE(page.Has<Image>("tumble/lock"));
    RewardSystem::ins->HandleReceivedReward(gift);
    EXPECT_FALSE(page.Has<Image>("tumble/lock"));
    page.Run(0.5);
    page.Touch("to wear/use");
    EXPECT_TRUE(page.Has<Image>("tumble/worn"));
    EXPECT_TRUE(page.Has<Button>("what to do/use")) << "Pell is still selected, and can be chosen again";
}

TEST(Wardrobe, StagesFillAResizedWindow) {
    Page page;
    page.Touch("Map");
    page.Touch("slowboat");
    const auto scale = [&] { return page.Find<ItemPreview>()->object->GetBelow<MapData>()->object->scale.x; };
    const float usual = scale();
    page.app.renderer.Resize(1080, 2400);
    page.Frame();
    EXPECT_GT(scale(), usual * 1.1f);
}

TEST(Wardrobe, LeadsToTheEventWhereAnItemCanBeWon) {
    Page page;
    const auto mask = std::make_shared<CharacterResource>();
    mask->id = "mask";
    mask->canUnlockByAds = false;
    mask->avaiableInEventId = "masquerade";
    Wardrobe::Instance().Collection("combotext-")->collection.push_back(mask);
    page.Touch("ComboText");
    page.Find<Button>("mask")->Click();
    page.Run(0.2);
    EXPECT_TRUE(page.Has<Label>("guide"));
    EXPECT_FALSE(page.Has<Button>("advert") || page.Has<Button>("buy") || page.Has<Button>("use"));

    std::string& end = TheLevel().songData->eventDataMasters.front()->endTime;
    end = "2000-01-01"; // the event ends while the page is open
    page.Find<Button>("sheet/what to do/event")->Click();
    page.Run(0.2);
    EXPECT_TRUE(page.Has<Toast>());
    EXPECT_FALSE(page.Has<Button>("sheet/what to do/event"));

    end.clear();
    page.Find<Button>("mask")->Click();
    page.Run(0.2);
    page.Find<Button>("sheet/what to do/event")->Click();
    EXPECT_TRUE(page.RunUntil([&] { return page.app.scenes.ActiveName() == "EventRegular"; }, 5));
}

TEST(Wardrobe, ItemsThatOnlyAnEventHasCanBeWonThere) {
    Page page;
    const auto isWonIn = [](const EventDataMaster& event, const std::string& id) {
        return std::ranges::any_of(event.eventWeeksData, [&](const EventWeekData& week) {
            return std::ranges::any_of(week.rewards, [&](const auto& prize) { return prize->specialRewardId == id; });
        });
    };
    int found = 0;
    for (const ResourceFamily& family : RESOURCE_FAMILIES) {
        const auto things = Wardrobe::Instance().Collection(std::string(family.prefix));
        for (const ResourcePtr& thing : things ? things->collection : std::vector<ResourcePtr>()) {
            if (thing->canUnlockByAds) continue;
            const EventPtr event = TheLevel().eventService.FindActiveEvent(thing->avaiableInEventId);
            EXPECT_TRUE(event && isWonIn(*event, thing->id)) << thing->id;
            ++found;
        }
    }
    EXPECT_GT(found, 0);
}

}
