#include "game/screens/help/backup_popups.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "engine/scene/scenes.h"
#include "game/catalogue/level_controller.h"
#include "game/catalogue/saved_week.h"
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

// Unlocks weeks, as the game does at every start, and loads the scene again, so that every screen shows the new
// progress.
static void GoOnWithOtherProgress() {
    TheLevel().UnlockFirstWeek();
    TheLevel().OpenWeeksAfterCompleted();
    TheLevel().currentWeek = 0;                                           // 0 lets the story page choose the week
    GameModeLeaderboard::PostedScore.Delete(NameOf(GameMode::StoryMode)); // was posted with the old leaderboard id
    The<Scenes>().Load(The<Scenes>().ActiveName());
}

// A player who moves their progress to the cloud and plays on gets a new id on the leaderboards. Restoring brings the
// old id back, so the scores that were won in between have to be posted again.
static void PostRestoredScores() {
    const auto won = PlayerPPSystem::LoadPPList().listPlayerPP; // only won songs; other high scores may be of lost ones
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

// ---- backup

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
                         SavedWeek::ForgetAll(); // otherwise the next player could continue this player's week
                         GoOnWithOtherProgress();
                     }},
                    {ForEver(), [end] { end("Nothing was moved, and nothing is lost."); }});
}

void BackupGameDataPopup::OnCopyIdButtonClicked() {
    The<Device>().Copy(OwnId());
    Tell("Copied to clipboard!");
}

// ---- restore

void RestoreGameDataPopup::Start() {
    backupDataId->onChanged.Add(this, [this] { OnBackupDataIdChanged(); });
}

void RestoreGameDataPopup::Show() {
    Open();
    // Fills in the player's own id, because on many desktops the clipboard is lost when the game closes.
    if (backupDataId->text.empty() && !PlayerStorage::MovedAway().empty()) backupDataId->Set(OwnId());
    OnBackupDataIdChanged();
}

void RestoreGameDataPopup::OnBackupDataIdChanged() {
    restoreButton->isInteractable = !IsWaiting() && !backupDataId->text.empty();
}

void RestoreGameDataPopup::OnPasteButtonClicked() {
    if (const std::string copied = The<Device>().ClipboardText(); !copied.empty()) backupDataId->Set(copied);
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
                          PostRestoredScores();
                      }},
                     {ForEver(), [end] { end("Failed to restore data! Your backup data id may be expired."); }});
}

REGISTER(BackupGameDataPopup)
REGISTER(RestoreGameDataPopup)

}
