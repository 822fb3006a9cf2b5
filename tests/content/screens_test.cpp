// Opens every screen of the game as a player meets it, on a short and on a long device.
//
//     SCREENS=/tmp/screens ./test -R content      also writes a picture of each
#include "engine/device/device.h"
#include "engine/draw/camera.h"
#include "engine/motion/animator.h"
#include "engine/ui/controls.h"
#include "engine/ui/scroll.h"
#include "game/ads/ads_manager.h"
#include "game/ads/posters/poster_ads.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/hud/game_over_controller.h"
#include "game/gameplay/hud/game_ui.h"
#include "game/gameplay/result/game_result_scene_controller.h"
#include "game/gameplay/result/vesk_game_result.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/talk/dialog.h"
#include "game/modes/challenge/challenge_achievement_detail.h"
#include "game/progression/achievements/achievement_collection.h"
#include "game/progression/achievements/achievement_notification.h"
#include "game/progression/achievements/mode_locker.h"
#include "game/progression/record/data_transaction.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/progression/rewards/reward_system.h"
#include "game/screens/login/login_bonus_popup.h"
#include "game/start/simulated_player.h"
#include "game/start/start.h"
#include "game/ui/loading/alpha_loading.h"
#include "game/ui/loading/scene_loading.h"
#include "game/ui/loading/scene_loading_icon.h"
#include "game/ui/loading/small_loading_ui.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/text_scroller.h"
#include "game/ui/widgets/toast_manager.h"
#include "tests/support/stage.h"
#include <gtest/gtest.h>
#include <map>

namespace turnsong {

// ---- what a screen must keep to

constexpr float smallestTarget = 84; // canvas units

// Where letters are put.
class Ink : public Painter {
public:
    explicit Ink(const Camera& camera) : camera(camera) {}
    std::optional<Box> box; // in pixels

    void SharpQuad(const Picture*, const Matrix& world, Box local, Color, Box) override {
        for (const Vec2 corner : {local.min, local.max}) {
            const Vec2 p = camera.ToScreen(world * Vec3(corner));
            box = box ? box->Around({p, p}) : Box{p, p};
        }
    }
    void Quad(const Picture*, const Matrix&, Box, Color, Box) override {}
    void Triangles(const Picture*, const Matrix&, std::span<const Vertex>, std::span<const int>, Color) override {}
    float PixelsPerUnit(const Matrix&) const override { return UsualScale(); }
    float UsualScale() const override { return The<Renderer>().UsualScale(); }

private:
    const Camera& camera;
};

struct Part {
    const Object* object;
    Box box; // in pixels
    bool isButton;
};

static bool LiesIn(const Object& object, const Object& other) {
    for (const Object* at = &object; at; at = at->parent)
        if (at == &other) return true;
    return false;
}

static bool Overlap(const Box& a, const Box& b) {
    const Vec2 from{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)};
    const Vec2 to{std::min(a.max.x, b.max.x), std::min(a.max.y, b.max.y)};
    return to.x - from.x > 1 && to.y - from.y > 1;
}

static Box ScreenBox(const Object& object) {
    const Camera& camera = Camera::Of(object.layer);
    const Box world = object.Get<RectArea>()->World();
    return {camera.ToScreen(world.min), camera.ToScreen(world.max)};
}

// What a list cuts off can be scrolled to.
static bool IsCutOff(const Object& object, const Scope& scope) {
    if (!scope.clip) return false;
    const auto [min, max] = object.Get<RectArea>()->World();
    const Vec2 corners[] = {min + Vec2(0.01f, 0.01f), max - Vec2(0.01f, 0.01f)};
    return !std::ranges::all_of(corners, [&](Vec2 corner) { return scope.clip->Contains(corner); });
}

// Labels and buttons that the player sees. What lies below something that covers the screen doesn't count.
static std::vector<Part> FindParts(Game& game) {
    const Vec2 screen{float(The<Renderer>().Width()), float(The<Renderer>().Height())};
    std::map<DrawPlace, std::vector<Part>> parts;
    DrawPlace cover;
    int turn = 0;
    const auto clips = WalkScopes(game.root, [&](Object& object, const Matrix& world, const Scope& scope) {
        const DrawPlace place(scope, 0, ++turn);
        if (!object.Get<RectArea>() || IsCutOff(object, scope)) return;
        if (const auto* area = object.Get<TouchArea>(); area && area->IsOn() && area->isTakingTouches) {
            const Box box = ScreenBox(object);
            if (box.Size().x >= screen.x - 1 && box.Size().y >= screen.y - 1) cover = std::max(cover, place);
            else if (area->type->Is(Button::ItsType())) parts[place].push_back({&object, box, true});
        }
        auto* label = object.Get<Label>();
        if (!label || !label->IsOn() || !label->isVisible || label->color.a == 0 || object.Get<TextScroller>()) return;
        Ink ink(Camera::Of(object.layer));
        label->Draw(ink, world);
        if (ink.box) parts[place].push_back({&object, *ink.box, false});
    });
    std::vector<Part> seen;
    for (const auto& [place, there] : parts)
        if (place > cover) seen.insert(seen.end(), there.begin(), there.end());
    return seen;
}

static void CheckParts(Stage& stage) {
    const Box safe = stage.app.renderer.SafeArea();
    const auto parts = FindParts(stage.game);
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const auto& [object, box, isButton] = parts[i];
        const std::string path = PathOf(*object);
        EXPECT_TRUE(box.min.x >= safe.min.x - 1 && box.min.y >= safe.min.y - 1 && box.max.x <= safe.max.x + 1 &&
                    box.max.y <= safe.max.y + 1)
            << path << " hangs over the edge";
        if (isButton) {
            const float unit = stage.app.renderer.UsualScale();
            EXPECT_GE(std::min(box.Size().x, box.Size().y) / unit, smallestTarget - 1)
                << path << " is too small for a thumb";
        }
        for (std::size_t k = 0; k < i; ++k) {
            const bool isOwn = LiesIn(*object, *parts[k].object) || object->name == parts[k].object->name;
            EXPECT_FALSE(!isOwn && Overlap(box, parts[k].box)) << path << " lies over " << PathOf(*parts[k].object);
        }
    }
}

// What has a translation is shown in it.
static void CheckTranslations(Stage& stage, const std::string& language) {
    const TextTranslator& translator = TextTranslator::Instance();
    for (const Part& part : FindParts(stage.game)) {
        const auto* label = part.object->Get<Label>();
        if (part.isButton || !label) continue;
        const std::string translation = translator.GetText(label->text, language);
        EXPECT_TRUE(translation.empty() || translation == label->text)
            << PathOf(*part.object) << " shows \"" << label->text << "\" instead of \"" << translation << "\"";
    }
}

// ---- the screens

struct Screen {
    const char* name;
    std::function<void(Stage&)> open;
};

static void OpenStory(Stage& stage, const char* song) {
    OpenSong(stage.app, song, DifficultMode::normal, GameMode::StoryMode);
    stage.Frame();
}

static void PlayTo(Stage& stage, double second) {
    SimulatedPlayer player(stage.app.input);
    while (GameController::THIS->clock.time < second) {
        player.Step(1 / 60.0);
        stage.Frame();
    }
}

// Nobody touches a note until the run is lost.
static void Lose(Stage& stage) {
    OpenStory(stage, "slowboat");
    stage.RunUntil([&] { return stage.Has<GameOverController>(); }, 120);
    stage.Run(3);
}

static void OfferRevival(Stage& stage, bool isFree) {
    Lose(stage);
    PlayerDataStore::IsFreeRevivalUsed = !isFree;
    stage.Tap("next");
    stage.Run(0.5);
}

static void ShowResult(Stage& stage, GameMode mode, const char* song, GameResultType result) {
    LevelController& level = *LevelController::ins;
    level.StartGame(mode, song, false);
    level.AddScore(12'345, true);
    DataTransaction& data = DataTransaction::Instance();
    data.gameResult = result;
    data.perfectCount = 120;
    data.goodCount = 34;
    data.coolCount = 12;
    data.badCount = 5;
    data.missCount = 8;
    data.gameAccuracy = 91.25f;
    data.topPercent = 12;
    data.ratingFC = "SDCB";
    data.coinBonus = 10;
    data.listGachaItemRewards = {{The<Resources>().Find<ItemMaster>("gacha/Ticket"), 12}};
    data.matchRecorder = std::make_shared<MatchRecorder>(song, 0, "lamp", DifficultMode::normal);
    data.matchRecorder->accuracy = data.gameAccuracy;
    stage.Load("scenes/GameResult");
    stage.Run(8);
    while (stage.Has<RewardReceivedPopup>()) stage.Find<RewardReceivedPopup>()->Hide(); // of achievements
    stage.Frame();
}

static void OpenHub(Stage& stage) {
    PlayerDataStore::IsLoginBonusPopupShown = true;
    stage.Load("scenes/ModeSelect5");
    stage.Run(0.5);
}

// The hub's page of achievements, after a few songs.
static void OpenAchievements(Stage& stage) {
    AchievementStorage& storage = StorageRegistry::Instance().GetAchievementStorage();
    for (const char* id : {"first-song", "slowboat", "week-lamp"}) storage.SetCollected(id);
    for (int i = 0; i < 2; ++i) storage.IncreaseCounter("songs-3");
    OpenHub(stage);
    ModeSelectController::ins->ShowPage("Achievements");
    stage.Run(0.5);
}

static void ShowCards(Stage& stage, std::size_t count) {
    stage.Load("scenes/GameResult");
    stage.Frame();
    stage.Find<VeskGameResult>()->object->SetActive(false); // they lie over it
    auto all = The<Resources>().Find<AchievementCollection>("achievements/AchievementCollection")->allAchievements;
    all.erase(all.begin(), all.begin() + 3);
    all.resize(count);
    stage.Find<AchievementNotificationController>()->Show(all);
    stage.Run(1);
}

static void ShowTask(Stage& stage) {
    PlayerDataStore::IsLoginBonusPopupShown = true;
    stage.Load("scenes/ModeSelect5");
    Object* panel = Instantiate("templates/challenge/Detail", stage.game.Find<ModeSelectController>()->object);
    const auto road = The<Resources>().Find<ChallengeRoadMap>("achievements/ChallengeRoadMap");
    for (const ChallengePtr& challenge : road->challenges)
        if (challenge->id == "storm")
            panel->Get<ChallengeAchievementDetail>()->Show(challenge, challenge->challengeAchievements.front());
    stage.Run(1);
}

static void OpenFromHub(Stage& stage, const char* button) {
    OpenHub(stage);
    stage.Tap(button);
    stage.Run(0.5);
}

static void OpenWardrobe(Stage& stage, const char* tab, const char* thing) {
    OpenFromHub(stage, "wardrobe");
    stage.Tap(tab);
    stage.Run(0.2);
    stage.Tap(thing);
    stage.Run(1.6);
}

static const Screen screens[] = {
    {"home",
     [](Stage& stage) {
         StorageRegistry::Instance().GetGameIntroStorage().SetIntroSeen("films/opening");
         stage.Load("scenes/Home");
         stage.Run(1.2);
     }},
    {"mode select",
     [](Stage& stage) {
         stage.Load("scenes/ModeSelect5");
         stage.Run(1.2);
     }},
    {"hub", OpenHub},
    {"name", [](Stage& stage) { OpenFromHub(stage, "player/name"); }},
    {"picture", [](Stage& stage) { OpenFromHub(stage, "player/picture"); }},
    {"settings", [](Stage& stage) { OpenFromHub(stage, "settings"); }},
    {"last settings",
     [](Stage& stage) {
         OpenFromHub(stage, "settings");
         stage.Find<ScrollView>("Settings/screen/column/list")->SetPosition({0, 1});
         stage.Run(0.2);
     }},
    {"languages",
     [](Stage& stage) {
         OpenFromHub(stage, "settings");
         stage.Find<Button>("language")->Click();
         stage.Run(0.5);
     }},
    {"settings of a song",
     [](Stage& stage) {
         OpenStory(stage, "slowboat");
         PlayTo(stage, 12);
         stage.Tap("pause");
         stage.Run(0.5);
         stage.Tap("options");
         stage.Run(0.5);
     }},
    {"late sound by a click",
     [](Stage& stage) {
         OpenFromHub(stage, "settings");
         stage.Find<Button>("by click")->Click();
         stage.Run(2.9);
         stage.Tap("field");
         stage.Find<Button>("offset/more")->Click();
         stage.Run(0.4);
     }},
    {"late sound by a song",
     [](Stage& stage) {
         OpenFromHub(stage, "settings");
         stage.Find<Button>("by song")->Click();
         stage.Run(0.5);
         stage.Tap("column/start");
         for (int i = 0; i < 8; ++i) stage.Run(1), stage.Tap("column/touch");
     }},
    {"height of the line",
     [](Stage& stage) {
         OpenFromHub(stage, "settings");
         stage.Find<Button>("own line")->Click();
         stage.Run(0.5);
     }},
    {"daily bonus",
     [](Stage& stage) {
         stage.Load("scenes/ModeSelect5");
         stage.Run(1); // it opens by itself
     }},
    {"wheel",
     [](Stage& stage) {
         PlayerDataStore::SetGachaItemCount("lantern-ticket", 1234);
         stage.Load("scenes/ModeSelect5");
         stage.Run(0.5);
         stage.Find<LoginBonusPopup>()->Hide();
         stage.Run(0.5); // it opens by itself
     }},
    {"something received",
     [](Stage& stage) {
         OpenHub(stage);
         RewardData tickets("lantern-ticket", RewardType::GET_ITEM, 10);
         tickets.icon = The<Resources>().Find<Picture>("art/rewards/ticket");
         tickets.description = "Turn the Lantern Wheel with them.";
         RewardSystem::ins->HandleReceivedReward(tickets);
         stage.Run(0.5);
     }},
    {"a week received",
     [](Stage& stage) {
         OpenHub(stage);
         RewardData week("week", RewardType::UNLOCK_WEEK, 1);
         week.specialRewardId = "lamp";
         RewardSystem::ins->HandleReceivedReward(week);
         stage.Run(0.5);
     }},
    {"event",
     [](Stage& stage) {
         LevelController::ins->eventService.SelectEvent("masquerade");
         stage.Load("scenes/EventRegular");
         stage.Run(2.5);
     }},
    {"help before a song",
     [](Stage& stage) {
         OpenHub(stage);
         ModeSelectController::ins->OnClickStoryMode();
         stage.Run(0.5);
         stage.Tap("help");
         stage.Run(0.5);
     }},
    {"poster",
     [](Stage& stage) {
         OpenHub(stage);
         PosterAds().Show(AdKind::Rewarded, nullptr);
         stage.Run(0.5);
     }},
    {"gift before a break",
     [](Stage& stage) {
         OpenHub(stage);
         stage.app.ads.kinds = {AdKind::Interstitial};
         stage.Run(5);
         AdsManager::ShowAdsThen(true, nullptr);
         stage.Run(0.5);
     }},
    {"help after a lost song",
     [](Stage& stage) {
         stage.app.ads.kinds = {AdKind::RewardedInterstitial};
         ShowResult(stage, GameMode::StoryMode, "slowboat", GameResultType::LOSE);
         stage.Find<GameResultSceneController>()->ShowBoostItemAutoUse(BoostState::GhostTap);
         stage.Run(0.5);
     }},
    {"free play",
     [](Stage& stage) {
         GameConfig::NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN = 3;
         LevelController::ins->PrepareListSong();
         stage.Load("scenes/LevelSelect2");
         stage.Run(1);
     }},
    {"how a song is played",
     [](Stage& stage) {
         stage.Load("scenes/LevelSelect2");
         stage.Run(1);
         stage.Tap("options");
         stage.Run(0.5);
     }},
    {"practice",
     [](Stage& stage) {
         OpenHub(stage);
         ModeSelectController::ins->OnClickPracticeFreePlay();
         stage.Run(1);
     }},
    {"story",
     [](Stage& stage) {
         OpenHub(stage);
         ModeSelectController::ins->OnClickStoryMode();
         stage.Run(1);
     }},
    {"count-down",
     [](Stage& stage) {
         OpenStory(stage, "slowboat");
         stage.RunUntil([&] { return stage.Has<Image>("count-down/set"); });
         stage.Run(0.2);
     }},
    {"song",
     [](Stage& stage) {
         OpenStory(stage, "quarter");
         PlayTo(stage, 20);
     }},
    {"tutorial",
     [](Stage& stage) {
         OpenStory(stage, "tutorial");
         PlayTo(stage, 8);
     }},
    {"talk before a song",
     [](Stage& stage) {
         OpenStory(stage, "tutorial");
         stage.RunUntil([&] { return stage.Has<Dialog>("talk"); });
         stage.Run(1.9);
     }},
    {"lesson that waits",
     [](Stage& stage) {
         OpenStory(stage, "tutorial");
         stage.RunUntil([] { return GameController::THIS->gameState == GameState::PAUSE_TUTORIAL; }, 60);
         stage.Run(0.4);
     }},
    {"lesson that explains",
     [](Stage& stage) {
         OpenStory(stage, "tutorial");
         SimulatedPlayer player(stage.app.input);
         const auto explains = [&] { return GameController::THIS->hasStarted && stage.Has<Dialog>(); };
         while (GameController::THIS->clock.time < 30 && !explains()) player.Step(1 / 60.0), stage.Frame();
         stage.Run(1.5);
     }},
    {"offer after a song",
     [](Stage& stage) {
         The<Device>().hasBluetoothOutput = true;
         OpenStory(stage, "slowboat");
         PlayTo(stage, 2);
         GameController::THIS->mapData->listEndAnimation.clear();
         GameController::THIS->EndSong();
         stage.Run(4);
     }},
    {"pause",
     [](Stage& stage) {
         OpenStory(stage, "slowboat");
         PlayTo(stage, 12);
         stage.Tap("pause");
         stage.Run(0.5);
     }},
    {"game over", Lose},
    {"free revival", [](Stage& stage) { OfferRevival(stage, true); }},
    {"revival for an ad", [](Stage& stage) { OfferRevival(stage, false); }},
    {"revival by itself",
     [](Stage& stage) {
         Lose(stage);
         GameUI& ui = *stage.Find<GameUI>();
         ui.gGameOver->object->SetActive(false);
         ui.gReplayAutoScreen->SetActive(true);
         stage.Run(1);
     }},
    {"greeting",
     [](Stage& stage) {
         OpenStory(stage, "quarter");
         stage.RunUntil([&] { return stage.Has<Animator>("greeting"); });
         stage.Run(1.5);
     }},
    {"answer",
     [](Stage& stage) {
         OpenStory(stage, "slowboat");
         stage.RunUntil([&] { return stage.Has<Animator>("answer"); });
         stage.Run(1.5);
     }},
    {"farewell",
     [](Stage& stage) {
         OpenStory(stage, "blowitout");
         PlayTo(stage, 2);
         GameController::THIS->EndSong();
         stage.RunUntil([&] { return stage.Has<Animator>("farewell"); });
         stage.Run(2);
     }},
    {"defeat",
     [](Stage& stage) {
         OpenStory(stage, "quarter");
         stage.RunUntil([&] { return stage.Has<Animator>("defeat"); }, 120);
         stage.Run(1.5);
     }},
    {"won", [](Stage& stage) { ShowResult(stage, GameMode::StoryMode, "slowboat", GameResultType::WIN); }},
    {"lost", [](Stage& stage) { ShowResult(stage, GameMode::StoryMode, "slowboat", GameResultType::LOSE); }},
    {"next song for sale",
     [](Stage& stage) {
         PlayerDataStore::SetSongUnlocked(GameMode::FreePlay, "slowboat", 1);
         GameConfig::NUMBER_ADS_TO_UNLOCK_SONG = 3;
         const auto song = LevelController::ins->GetSong("quarter");
         song->unlock = false;
         song->unlockType = SongUnlockType::ALL;
         song->numCoinUnlock = 50;
         LevelController::ins->isSwapCharacter = true; // somebody else has sung
         ShowResult(stage, GameMode::FreePlay, "slowboat", GameResultType::WIN);
     }},
    {"week clear",
     [](Stage& stage) {
         ShowResult(stage, GameMode::StoryMode, "tutorial", GameResultType::WIN);
         stage.Tap("next");
         stage.Run(4);
     }},
    {"achievements", OpenAchievements},
    {"more achievements",
     [](Stage& stage) {
         OpenAchievements(stage);
         stage.Find<ScrollView>("Achievements/screen/column/list")->SetPosition({0, 0.55f});
         stage.Run(0.2);
     }},
    {"achievements reached", [](Stage& stage) { ShowCards(stage, 5); }},
    {"a task of a challenge", ShowTask},
    {"wardrobe", [](Stage& stage) { OpenWardrobe(stage, "Character", "tumble"); }},
    {"wardrobe notes", [](Stage& stage) { OpenWardrobe(stage, "Note", "reef"); }},
    {"wardrobe stage", [](Stage& stage) { OpenWardrobe(stage, "Map", "slowboat"); }},
    {"wardrobe music", [](Stage& stage) { OpenWardrobe(stage, "Song", "tutorial"); }},
    {"wardrobe health bar", [](Stage& stage) { OpenWardrobe(stage, "HealthBar", "default-health-bar"); }},
    {"wardrobe count-down", [](Stage& stage) { OpenWardrobe(stage, "CountDownStartGame", "sticks"); }},
    {"sprite sheet",
     [](Stage& stage) {
         stage.Load("scenes/AtlasPreview");
         stage.Run(0.5);
     }},
    {"singer builder",
     [](Stage& stage) {
         stage.Load("scenes/CharacterBuilder");
         stage.Run(0.5);
     }},
    {"a way that is closed",
     [](Stage& stage) {
         PlayerDataStore::IsLoginBonusPopupShown = true;
         stage.Load("scenes/ModeSelect5");
         for (auto* locker : stage.game.root.GetAllBelow<ChallengeModeLocker>(true)) locker->ShowLockedWarning();
         stage.Run(0.5);
     }},
    {"question",
     [](Stage& stage) {
         stage.Load("scenes/Home");
         CommonPopup::ins->Show("Leave the song?", "What you have sung so far is lost.",
                                {{Translate("Yes"), nullptr}, {Translate("No"), nullptr}}, true);
         stage.Run(1);
     }},
    {"long question",
     [](Stage& stage) {
         stage.Load("scenes/Home");
         CommonPopup::ins->ShowWithIcon(
             "",
             "<color=#f54900>gId: turnsong\nsId: slowboat</color>\n\nDownload song fail, Please turn on "
             "internet connection.\n\nContact us via discord to request song and feature!",
             CommonPopup::ins->iconNoWifi,
             {{"OK", nullptr}, {Translate("Contact Us"), nullptr}, {"Try again", nullptr}, {"Go home", nullptr}}, false);
         stage.Run(1);
     }},
    {"long message with answers",
     [](Stage& stage) {
         stage.Load("scenes/Home");
         std::string text;
         for (int i = 0; i < 60; ++i) text += "many words ";
         CommonPopup::ins->ShowWithIcon(
             "", text, CommonPopup::ins->iconNoWifi,
             {{"OK", nullptr}, {Translate("Contact Us"), nullptr}, {"Try again", nullptr}, {"Go home", nullptr}}, false);
         stage.Run(1);
     }},
    {"testers tools",
     [](Stage& stage) {
         PlayerDataStore::IsDebugMode = true;
         OpenStory(stage, "slowboat");
         PlayTo(stage, 5);
         stage.Tap("handle");
         stage.Run(0.5);
     }},
    {"pause in the middle of a week",
     [](Stage& stage) {
         OpenStory(stage, "quarter");
         PlayTo(stage, 5);
         stage.Tap("pause");
         stage.Run(0.5);
     }},
    {"notice",
     [](Stage& stage) {
         stage.Load("scenes/Home");
         ToastManager::Instance().showToast(Translate("No ads or network is not available, please try again later"));
         stage.Run(1);
     }},
    {"loading",
     [](Stage& stage) {
         SceneLoading::Instance().StartLoading();
         SceneLoading::Instance().ShowCustomLoadingTextWithSkipButton("Loading song from cached...45%", nullptr, true);
         stage.Run(0.6);
     }},
    {"loading with icons",
     [](Stage& stage) {
         SceneLoadingIcon::Instance().StartLoading();
         stage.Run(1);
     }},
    {"waiting",
     [](Stage& stage) {
         stage.Load("scenes/Home");
         AlphaLoading::StartLoading(0.3f);
         stage.Run(0.6);
     }},
    {"busy",
     [](Stage& stage) {
         stage.Load("scenes/Home");
         SmallLoadingUI::ShowLoading(true);
         stage.Run(0.6);
     }},
};

class Screens : public testing::TestWithParam<Screen> {};

// German has the longest words.
TEST_P(Screens, FitTheDevice) {
    const struct {
        int width, height;
        const char* language;
    } devices[] = {{540, 960, "en"}, {540, 960, "de"}, {1080, 2400, "en"}};
    for (const auto& [width, height, language] : devices) {
        const std::string name = Format("{} {} {}", GetParam().name, width, language);
        SCOPED_TRACE(name);
        Stage stage("", {.width = width, .height = height});
        StartGame(stage.app);
        Language::SetCurrent(
            int(std::ranges::find(GameConfig::LANGUAGES_CODE, language) - GameConfig::LANGUAGES_CODE.begin()));
        if (height > 2 * width)
            stage.app.renderer.SetSafeArea({{0, 48}, {float(width), float(height) - 96}}); // a notch
        TextTranslator::Instance().onMissing.Add(nullptr, [](const std::string& text) {
            ADD_FAILURE() << "\"" << text << "\" has no entry in content/texts/";
        });
        GetParam().open(stage);
        CheckParts(stage);
        CheckTranslations(stage, language);
        const char* folder = std::getenv("SCREENS");
        if (folder) stage.SavePicture(Format("{}/{}.png", folder, name));
        else stage.app.renderer.TakePicture(stage.game);
        for (const Log::Line& line : stage.app.log.lines) EXPECT_LT(line.level, Log::Warning) << line.text;
    }
}

INSTANTIATE_TEST_SUITE_P(All, Screens, testing::ValuesIn(screens),
                         [](const auto& screen) { return Replace(Replace(screen.param.name, " ", "_"), "-", "_"); });

}
