#include "game/screens/help/backup_popups.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "engine/scene/scenes.h"
#include "game/catalogue/begun_week.h"
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/flow/boards/game_mode_leaderboards.h"
#include "game/progression/record/player_pp_system.h"
#include "game/services/backup/backup_client.h"
#include "game/services/cloud/application_client.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

static std::string OwnId() { return StorageRegistry::Instance().GetPlayerStorage().GetBackupDataId(); }
static IBackupClient& Client() { return ApplicationClient::Get<IBackupClient>(); }
static void Tell(const char* english) { ToastManager::Instance().showToast(Translate(english)); }

// Every screen reads anew what the player has. The story is open where it is after a start.
static void GoOnWithOtherProgress() {
    TheLevel().UnlockFirstWeek();
    TheLevel().OpenWeeksAfterCompleted();
    TheLevel().currentWeek = 0; // the story page goes to the last one that is open
    GameModeLeaderboard::PostedScore.Delete(NameOf(GameMode::StoryMode)); // by who he was on the boards
    The<Scenes>().Load(The<Scenes>().ActiveName());
}

// Whoever sings on after a move is somebody else on the boards, so they lack what was won meanwhile.
static void PostWhatHasComeBack() {
    const auto won = PlayerPPSystem::LoadPPList().listPlayerPP; // other scores may be of songs that were lost
    if (won.empty()) return;
    LeaderboardClient& boards = ApplicationClient::Get<LeaderboardClient>();
    for (const PlayerPPData& best : won) {
        Song song;
        song.id = best.songId;
        const int score = PlayerDataStore::GetHighScore(GameMode::FreePlay, song.id);
        if (score > 0) boards.PostSongScore({song, GameMode::FreePlay, float(score)});
    }
    boards.PostTotalPP(PostTotalPPRequest(PlayerPPSystem::CalculateTotalPP()));
    GameModeLeaderboards::GetLeaderboard(GameMode::StoryMode)
        .PostScore(PlayerDataStore::GetHighScore(GameMode::StoryMode, "mode-story"));
}

// ---- into the cloud

void BackupGameDataPopup::Show() {
    backupDataId->text = OwnId();
    Open();
}

void BackupGameDataPopup::OnBackupDataButtonClicked() {
    if (IsWaiting()) return;
    CommonPopup::ins->Ask(Translate("Move to the cloud"),
                          Translate("Have you copied your ID? Only with it can you bring everything back."),
                          {this, [this] { Backup(); }});
}

void BackupGameDataPopup::Backup() {
    if (IsWaiting()) return;
    Wait(true);
    const auto end = [panel = Ref(this)](const char* told) {
        if (panel) panel->Wait(false);
        Tell(told);
    };
    Client().Backup(OwnId(),
                    {ForEver(),
                     [end](const GeneralResponse&) {
                         end("Successfully");
                         BegunWeek::ForgetAll(); // whoever plays here next would go on with its points
                         GoOnWithOtherProgress();
                     }},
                    {ForEver(), [end] { end("Nothing was moved, and nothing is lost."); }});
}

void BackupGameDataPopup::OnCopyIdButtonClicked() {
    The<Device>().Copy(OwnId());
    Tell("Copied to clipboard!");
}

// ---- and back

void RestoreGameDataPopup::Start() {
    backupDataId->onChanged.Add(this, [this] { OnBackupDataIdChanged(); });
}

void RestoreGameDataPopup::Show() {
    Open();
    // On many desktops what was copied is gone with the game.
    if (backupDataId->text.empty() && !PlayerStorage::MovedAway().empty()) backupDataId->Set(OwnId());
    OnBackupDataIdChanged();
}

void RestoreGameDataPopup::OnBackupDataIdChanged() {
    restoreButton->isInteractable = !IsWaiting() && !backupDataId->text.empty();
}

void RestoreGameDataPopup::OnPasteButtonClicked() {
    if (const std::string copied = The<Device>().Copied(); !copied.empty()) backupDataId->Set(copied);
}

void RestoreGameDataPopup::OnRestoreDataButtonClicked() {
    if (IsWaiting()) return;
    Wait(true);
    const auto end = [panel = Ref(this)](const char* told) {
        if (panel) {
            panel->Wait(false);
            panel->OnBackupDataIdChanged();
        }
        Tell(told);
    };
    Client().Restore(backupDataId->text,
                     {ForEver(),
                      [end] {
                          end("Restore data successfully!");
                          GoOnWithOtherProgress();
                          PostWhatHasComeBack();
                      }},
                     {ForEver(), [end] { end("Failed to restore data! Your backup data id may be expired."); }});
}

REGISTER(BackupGameDataPopup)
REGISTER(RestoreGameDataPopup)

}
