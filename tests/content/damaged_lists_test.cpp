// What still works if a content file is invalid, after a forgotten comma for example.
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"
#include "game/core/resource_families.h"
#include "game/gameplay/cues/animation_tool.h"
#include "game/gameplay/effects/touch_effect.h"
#include "game/gameplay/run/game_controller.h"
#include "game/progression/activity/action_event.h"
#include "game/progression/rewards/reward_system.h"
#include "game/start/start.h"
#include "game/ui/widgets/common_popup.h"
#include "tests/support/playthrough/playthrough.h"
#include <gtest/gtest.h>

namespace turnsong {

TEST(DamagedLists, LeaveTheRestOfTheGameWorking) {
    constexpr const char* lists[] = {"OpeningFilms",
                                     "CharacterConfig",
                                     "achievements/AchievementCollection",
                                     "guns/GunsConfig",
                                     "achievements/ChallengeRoadMap",
                                     "login/LoginBonusCollection"};
    const TemporaryFolder folder;
    for (const char* list : lists) Files(folder).Write(Format("{}.json", list), "{");
    Playthrough player({.content = {folder}});
    for (const char* scene : {"Home", "ModeSelect5", "Challenge", "CharacterSelect", "GameResult"}) {
        player.Load(Format("scenes/{}", scene));
        player.Run(1);
        EXPECT_EQ(player.Scene(), scene);
    }
    OpenSong(player.app, "slowboat", DifficultMode::normal, GameMode::FreePlayShottingGame);
    EXPECT_TRUE(player.RunUntil([] { return CommonPopup::ins->container->IsActive(); }))
        << "without any slingshot the song should end in a dialog";
    for (const char* list : lists) EXPECT_TRUE(player.Logged(Format("{}.json: ", list))) << list;
}

TEST(DamagedCatalogue, StopsTheGameButKeepsAnUnclaimedReward) {
    const TemporaryFolder folder, data;
    Files(folder).Write("SongData.json", "{");
    const auto stages = [] {
        return std::ranges::count_if(TheLevel().songData->listSong, [](const SongPtr& song) {
            return PlayerDataStore::IsResourceUnlocked(ItemKind::STAGE, song->id);
        });
    };
    long before = 0;
    {
        Playthrough player({.data = data});
        before = stages();
        RewardSystem::ins->StoreForLater(*player.app.resources.Find<RewardData>("achievements/a-stage"));
    }
    EXPECT_THROW(Playthrough({.content = {folder}, .data = data}), std::runtime_error);
    Playthrough player({.data = data});
    EXPECT_EQ(stages(), before + 1) << "the player gets it as soon as the catalogue is valid again";
}

TEST(DamagedCosmetics, AreLeftOut) {
    const TemporaryFolder folder;
    for (const char* look : {"notes/default-note", "healthbars/prefabs/default-health-bar"})
        Files(folder).Write(Format("{}.json", look), "{");
    Playthrough player({.content = {folder}});
    player.Open("ModeSelect5");
    player.Touch("wardrobe");
    player.Touch("TouchEffect");
    EXPECT_TRUE(player.Has<TouchEffect>()) << "it is shown even without notes";
    OpenSong(player.app, "slowboat", DifficultMode::normal, GameMode::FreePlay);
    EXPECT_TRUE(player.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }));
}

TEST(DamagedAchievementCards, DoNotStopTheResult) {
    const TemporaryFolder folder;
    Files(folder).Write("templates/achievements/News.json", "{");
    Playthrough player({.content = {folder}});
    player.Load("scenes/GameResult");
    const auto cup = std::make_shared<ActionEvent>();
    cup->eventId = "another-cup";
    AnimationTool().FireActionEvent(cup);
    player.Run(0.1);
    EXPECT_TRUE(player.Logged("a AchievementCollection was used but never set"));
}

TEST(DamagedRows, LeaveTheirPageEmpty) {
    const TemporaryFolder folder;
    Files(folder).Write("templates/songs/SongRow.json", "{");
    Playthrough player({.content = {folder}});
    player.Open("ModeSelect5");
    player.Touch("practice");
    EXPECT_TRUE(player.Logged("the template of a SongUI is missing"));
    player.Touch("PracticeFreePlay/screen/column/back");
    EXPECT_TRUE(player.Has<Button>("practice"));
}

}
