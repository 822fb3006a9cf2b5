#include "game/flow/boards/screens/player_pp_ranking_controller.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/flow/boards/leaderboard_client.h"
#include "game/flow/boards/screens/song_pp_ranking_controller.h"
#include "game/services/cloud/application_client.h"
#include "game/ui/loading/small_loading_ui.h"

namespace turnsong {

// ---- a player

void PlayerPPRankingItemUI::SetInfo(const LeaderboardPlayerPP& player, PlayerPPRankingController& owner) {
    ranking = &owner;
    rowPlayerId = player.PlayerId();
    rowPlayerName = player.Name();
    Show(player, player.index);
    textPlayerScore->text = ShowNumber(player.score) + " PP";
    Switch(taken, true);
    Switch(free, false);
}

void PlayerPPRankingItemUI::SetFree(bool isKnown) {
    rowPlayerId.clear();
    if (background) background->color = otherColor;
    Switch(highlight, false);
    Switch(taken, false);
    Switch(free, isKnown);
}

void PlayerPPRankingItemUI::OnClick() {
    if (!rowPlayerId.empty()) ranking->songPPRankingController->Open(rowPlayerId, rowPlayerName);
}

// ---- the ranking

static bool HasName() { return StorageRegistry::Instance().GetPlayerStorage().HasPlayerName(); }

void PlayerPPRankingController::Enable() {
    ShowWhetherNamed();
    playerNamePopup->onClose = {this, [this] {
                                    if (!IsOn()) return;
                                    ShowWhetherNamed();
                                    ShowCachedBoard(); // updates the name in the player's row
                                    if (isLoading) SmallLoadingUI::ShowLoading(false);
                                }};
    playerNamePopup->object->SetActive(!HasName());
    isKnown = false;
    ShowCachedBoard();
    LoadPPRankingData();
}

void PlayerPPRankingController::Disable() { EndLoading(); }

void PlayerPPRankingController::ShowWhetherNamed() { setNameBtn->SetActive(!HasName()); }
void PlayerPPRankingController::OnClickSetName() {
    playerNamePopup->object->SetActive(true);
    SmallLoadingUI::HideLoading(); // it would cover the popup's buttons
}

void PlayerPPRankingController::OnClickHelp() {
    The<Device>().OpenLink(Format(GameConfig::PP_RANKING_HELP_URL, Language::CurrentCode()));
}

void PlayerPPRankingController::LoadPPRankingData() {
    isLoading = true;
    if (!playerNamePopup->object->IsActive()) SmallLoadingUI::ShowLoading(false);
    away->SetActive(false);
    const auto show = [this](const GetTotalPPLeaderboardResponse& response) {
        PlayerDataStore::SetCachedTotalPPList(WriteJson(response));
        if (!IsOn()) return;
        isKnown = true;
        away->SetActive(false); // an earlier request may have failed in the meantime
        FillBoard(response);
        EndLoading();
    };
    const auto fail = [this] {
        EndLoading();
        away->SetActive(!isKnown); // a ranking that was already shown stays visible
    };
    ApplicationClient::Get<LeaderboardClient>().GetTotalPPLeaderboard({}, {this, show}, {this, fail});
}

// Hides the loading sign, but only if this screen has shown it. The sign isn't part of the screen, and would stay when
// it closes.
void PlayerPPRankingController::EndLoading() {
    if (std::exchange(isLoading, false)) SmallLoadingUI::HideLoading();
}

void PlayerPPRankingController::ShowCachedBoard() {
    GetTotalPPLeaderboardResponse response;
    const std::string cached = PlayerDataStore::GetCachedTotalPPList();
    if (cached.empty() || ReadJson(cached, response).empty()) FillBoard(response);
}

void PlayerPPRankingController::FillBoard(const GetTotalPPLeaderboardResponse& response) {
    const auto& board = response.board;
    isKnown |= !board.empty(); // an empty stored ranking doesn't count, as it may be outdated
    for (std::size_t i = 0; i < podium.size(); ++i) {
        if (i < board.size()) podium[i]->SetInfo(board[i], *this);
        else podium[i]->SetFree(isKnown);
    }
    nothing->SetActive(board.empty() && isKnown);

    // A player who isn't among the best is shown at the end, below the players who are just ahead. While a place on the
    // podium is free, everybody is among the best.
    std::vector<LeaderboardPlayerPP> rows(board.begin() + std::ptrdiff_t(std::min(podium.size(), board.size())),
                                          board.end());
    if (board.size() >= podium.size())
        for (const LeaderboardPlayerPP& player : response.playerPosition)
            if (std::ranges::find(board, player.PlayerId(), &LeaderboardPlayerPP::PlayerId) == board.end())
                rows.push_back(player);

    const auto own = std::ranges::find_if(rows, &LeaderboardPlayerPP::IsMainPlayer);
    const bool hasRow = own != rows.end() && HasName();
    if (hasRow) myPlayerPPRankingItem->SetInfo(*own, *this);
    ownRow->Follow(hasRow ? int(own - rows.begin()) : -1);
    scroller->Show(int(rows.size()), *playerPPRankingItemTemplate->object,
                   {this, [this, rows](Object& row, int i) {
                        row.Need<PlayerPPRankingItemUI>().SetInfo(rows[std::size_t(i)], *this);
                    }});
}

REGISTER(PlayerPPRankingItemUI)
REGISTER(PlayerPPRankingController)

}
