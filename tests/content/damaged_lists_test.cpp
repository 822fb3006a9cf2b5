// What still works if a content file is invalid, after a forgotten comma for example.
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"
#include "game/core/resource_families.h"
#include "game/gameplay/effects/touch_effect.h"
#include "game/gameplay/run/game_controller.h"
#include "game/progression/rewards/reward_system.h"
#include "game/start/start.h"
#include "game/ui/widgets/common_popup.h"
#include "tests/support/guest/guest.h"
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
    Guest guest({.content = {folder}});
    for (const char* scene : {"Home", "ModeSelect5", "Challenge", "CharacterSelect", "GameResult"}) {
        guest.Load(Format("scenes/{}", scene));
        guest.Run(1);
        EXPECT_EQ(guest.Scene(), scene);
    }
    OpenSong(guest.app, "slowboat", DifficultMode::normal, GameMode::FreePlayShottingGame);
    EXPECT_TRUE(guest.RunUntil([] { return CommonPopup::ins->container->IsActive(); }))
        << "without any slingshot the song should end in a dialog";
    for (const char* list : lists) EXPECT_TRUE(guest.Logged(Format("{}.json: ", list))) << list;
}

TEST(DamagedCatalogue, StopsTheGameButKeepsAStageThatThePlayerIsOwed) {
    const TemporaryFolder folder, data;
    Files(folder).Write("SongData.json", "{");
    const auto stages = [] {
        return std::ranges::count_if(TheLevel().songData->listSong, [](const SongPtr& song) {
            return PlayerDataStore::IsResourceUnlocked(ThingKind::STAGE, song->id);
        });
    };
    long before = 0;
    {
        Guest guest({.data = data});
        before = stages();
        RewardSystem::ins->Owe(*guest.app.resources.Find<RewardData>("achievements/a-stage"));
    }
    EXPECT_THROW(Guest({.content = {folder}, .data = data}), std::runtime_error);
    Guest guest({.data = data});
    EXPECT_EQ(stages(), before + 1) << "the player gets it as soon as the catalogue is valid again";
}

TEST(DamagedLooks, AreLeftOut) {
    const TemporaryFolder folder;
    for (const char* look : {"notes/default-note", "healthbars/prefabs/default-health-bar"})
        Files(folder).Write(Format("{}.json", look), "{");
    Guest guest({.content = {folder}});
    guest.Open("ModeSelect5");
    guest.Touch("wardrobe");
    guest.Touch("TouchEffect");
    EXPECT_TRUE(guest.Has<TouchEffect>()) << "it is shown even without notes";
    OpenSong(guest.app, "slowboat", DifficultMode::normal, GameMode::FreePlay);
    EXPECT_TRUE(guest.RunUntil([] { return GameController::THIS && GameController::THIS->isPlaying(); }));
}

TEST(DamagedRows, LeaveTheirPageEmpty) {
    const TemporaryFolder folder;
    Files(folder).Write("templates/songs/SongRow.json", "{");
    Guest guest({.content = {folder}});
    guest.Open("ModeSelect5");
    guest.Touch("practice");
    EXPECT_TRUE(guest.Logged("the template of a SongUI is missing"));
    guest.Touch("PracticeFreePlay/screen/column/back");
    EXPECT_TRUE(guest.Has<Button>("practice"));
}

}
