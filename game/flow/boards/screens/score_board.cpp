#include "game/flow/boards/screens/score_board.h"
#include "engine/base/register.h"
#include "engine/scene/game.h"
#include "game/core/analytics_event_hub.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/mode_table.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/flow/boards/game_mode_leaderboards.h"
#include "game/flow/scene_controller.h"
#include "game/services/cloud/application_client.h"
#include "game/ui/loading/scene_loading.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

constexpr float TIME_BEFORE_ASKING = 0.5f; // seconds; the loading sign stays at least this long

// ---- all leaderboards

void ScoreBoard::Open() {
    FillRows(0, -1, nullptr);
    nothing->SetActive(false);
    const auto fetch = [this] {
        // The popup also closes if the whole leaderboard is closed.
        if (IsOn()) StartRoutine(FetchLeaderboardRoutine());
    };
    if (StorageRegistry::Instance().GetPlayerStorage().HasPlayerName() || !playerNamePopup) return fetch();
    SceneLoading::Instance().EndLoading();
    playerNamePopup->onClose = {this, fetch};
    playerNamePopup->object->SetActive(true);
}

Routine ScoreBoard::FetchLeaderboardRoutine() {
    const int request = ++requests;
    isLoading = true;
    SceneLoading::Instance().StartLoading();
    SceneLoading::Instance().ShowCustomLoadingText(Translate("Loading..."));
    co_yield WaitSeconds(TIME_BEFORE_ASKING);
    if (request != requests) co_return;
    SceneLoading::Instance().OfferToLeave({this, [this] { Leave(); }});
    FetchLeaderboard();
}

Callback<> ScoreBoard::OnLeaderboardFailed() {
    return {this, [this, request = requests] {
                if (request != requests) return;
                EndLoading();
                somethingWentWrong->ShowWarning(Translate("Could not load the leaderboard, please try again later!"));
            }};
}

void ScoreBoard::Disable() {
    ++requests;
    EndLoading();
}

// Hides the loading sign, but only if this screen has shown it. The sign isn't part of the screen, and would stay when
// it closes.
void ScoreBoard::EndLoading() {
    if (std::exchange(isLoading, false)) SceneLoading::Instance().EndLoading();
}

void ScoreBoard::FillRows(int count, int own, Row rowAt) {
    nothing->SetActive(count == 0);
    if (own >= 0) myPlayerItem->Show(rowAt(own), own + 1);
    scroller->Show(count, *leaderboardPlayerTemplate->object,
                   {this, [rowAt](Object& row, int i) { row.Need<LeaderboardItemController>().Show(rowAt(i), i + 1); }});
    ownRow->Follow(own);
}

// ---- the leaderboard of a song

void SongLeaderboardController::Show(const SongPtr& shown) {
    song = shown;
    title->text = song->songName;
    object->SetActive(true);
    if (ModeOf(gameMode).isRanked) Open();
}

void SongLeaderboardController::FetchLeaderboard() {
    DebugLog::Log("FetchLeaderboard {}", song->id);
    ApplicationClient::Get<LeaderboardClient>().GetSongLeaderboard(
        {song->id, GameMode::FreePlay},
        Then<GetSongLeaderboardResponse>([this](const auto& response) { Fill(response.board); }), OnLeaderboardFailed());
}

// ---- the leaderboard of a mode

void LeaderboardController::FetchLeaderboard() {
    GameModeLeaderboards::GetLeaderboard(gameMode).LoadTopPlayers(
        Then<std::vector<LeaderboardPlayer>>([this](const auto& players) { OnLeaderboardLoaded(players); }),
        OnLeaderboardFailed());
}

// In story mode, also posts the player's best score, in case it is missing. The answer is the updated leaderboard.
void LeaderboardController::OnLeaderboardLoaded(const std::vector<LeaderboardPlayer>& players) {
    Fill(players);
    if (gameMode != GameMode::StoryMode) return;
    GameModeLeaderboards::GetLeaderboard(gameMode).PostScore(
        PlayerDataStore::GetHighScore(gameMode, "mode-story"),
        Then<std::vector<LeaderboardPlayer>>([this](const auto& now) { OnLeaderboardLoaded(now); }));
}

static SceneController& SceneOf(const Component& component) {
    return component.object->game->root.NeedBelow<SceneController>();
}

void LeaderboardController::OnBackButtonClicked() { SceneOf(*this).LoadScene(SceneController::SCENE_MODE_SELECT()); }

void LeaderboardButtonController::Start() { object->SetActive(GameConfig::IS_CALL_API_REQUEST > 0); }

void LeaderboardButtonController::OnClicked() {
    LeaderboardController::gameMode = gameMode;
    SceneOf(*this).LoadScene(SceneController::SCENE_LEADERBOARD);
    AnalyticsEventHub::NavigationEvents.OnClick("Leaderboard_" + NameOf(gameMode));
}

REGISTER(ScoreBoard)
REGISTER(SongLeaderboardController)
REGISTER(LeaderboardController)
REGISTER(LeaderboardButtonController)

}
