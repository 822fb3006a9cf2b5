#include "game/flow/boards/screens/song_pp_ranking_controller.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/player_data_store.h"
#include "game/flow/boards/leaderboard_client.h"
#include "game/flow/mode_select_controller.h"
#include "game/flow/song_scene_controller.h"
#include "game/services/cloud/application_client.h"
#include "game/ui/loading/small_loading_ui.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

constexpr int WEIGHT_STEP = 5; // percent by which each song counts less than the one before

// ---- a song

static std::string DifficultyLabel(int difficulty) {
    static constexpr const char* labels[][2] = {
        {"#00FF00", "EASY"}, {"#FFFF00", "NORMAL"}, {"#FF0000", "HARD"}, {"#FF00FF", "HELL"}};
    const auto& [color, name] = labels[difficulty >= 0 && difficulty < 3 ? difficulty : 3];
    return Format("<color={}>{}</color>", color, Translate(name));
}

void SongPPRankingItemUI::SetInfo(const LeaderboardSongPP& song, int row, SongPPRankingController& owner) {
    ownerController = &owner;
    rowSongId = song.PlayerId();
    const int weight = std::max(100 - WEIGHT_STEP * row, 0), most = song.MaxScore();
    const float complete = most > 0 ? song.score / float(most) * 100 : 0;
    if (rankingIndexTxt) rankingIndexTxt->text = std::to_string(row + 1);
    songNameTxt->text = song.Name();
    songInfoTxt->text = Format("{} - {}:x{}", DifficultyLabel(song.GameDifficult()), Translate("Speed"), song.Speed());
    ppTxt->text = Format("{}pp/{}pp", std::ceil(song.score * float(weight) / 100), song.score);
    completedTxt->text = Format("{}: {:0.00}% PP {}", Translate("COMPLETE"), complete, Translate("MAX"));
    weightTxt->text = Format("{}: {}%", Translate("WEIGHT"), weight);
}

void SongPPRankingItemUI::OnClick() { ownerController->GoToSong(rowSongId); }

// ---- the list

void SongPPRankingController::Open(const std::string& userKey, const std::string& playerName) {
    object->SetActive(true);
    playerNameTxt->text = playerName;
    // For the same player as before, only redraws the rows, because the language may have changed.
    if (std::exchange(currentUserKey, userKey) == userKey) return scroller->RefreshVisible();
    GetPlayerPPLeaderboardResponse known;
    const std::string cached = PlayerDataStore::GetCachedSongPPList(userKey);
    if (!cached.empty() && !ReadJson(cached, known).empty()) known.board.clear();
    Fill(known.board);
    LoadSongPPRankingData();
}

void SongPPRankingController::LoadSongPPRankingData() {
    isLoading = true;
    SmallLoadingUI::ShowLoading(false);
    const auto show = [this, player = currentUserKey](const GetPlayerPPLeaderboardResponse& response) {
        PlayerDataStore::SetCachedSongPPList(player, WriteJson(response));
        if (player != currentUserKey) return;
        Fill(response.board);
        EndLoading();
    };
    const auto fail = [this, player = currentUserKey] {
        if (player != currentUserKey) return;
        currentUserKey.clear(); // makes Open ask the service again
        EndLoading();
        if (IsOn() && scroller->FirstVisible() < 0) // otherwise the stored songs stay visible
            somethingWentWrong->ShowWarning(Translate("Could not load the leaderboard, please try again later!"));
    };
    ApplicationClient::Get<LeaderboardClient>().GetPlayerPPLeaderboard(GetPlayerPPLeaderboardRequest(currentUserKey),
                                                                       {this, show}, {this, fail});
}

void SongPPRankingController::Disable() { EndLoading(); }

// Hides the loading sign, but only if this screen has shown it. The sign isn't part of the screen, and would stay when
// it closes.
void SongPPRankingController::EndLoading() {
    if (std::exchange(isLoading, false)) SmallLoadingUI::HideLoading();
}

void SongPPRankingController::Fill(std::vector<LeaderboardSongPP> songs) {
    for (LeaderboardSongPP& one : songs) {
        const SongPtr song = TheLevel().FindSong(one.PlayerId());
        one.SetName(song ? song->songName : one.PlayerId());
    }
    scroller->Show(int(songs.size()), *songPPRankingItemTemplate->object,
                   {this, [this, songs](Object& row, int i) {
                        row.Need<SongPPRankingItemUI>().SetInfo(songs[std::size_t(i)], i, *this);
                    }});
}

void SongPPRankingController::GoToSong(const std::string& songId) {
    std::string page = songId.empty() ? "FreePlay" : ""; // "" for the page of the last visit
    if (const SongPtr song = TheLevel().FindSong(songId)) page = "search_" + song->songName;
    object->SetActive(false);
    playerPPRankingController->SetActive(false);
    if (ModeSelectController::ins) {
        ModeSelectController::ins->OpenSubScreen(page);
    } else if (auto* scene = object->game->Find<SongSceneController>(); scene && !scene->IsLeaving()) {
        ModeSelectController::preSubscene = page;
        scene->GoToHome();
    }
}

REGISTER(SongPPRankingItemUI)
REGISTER(SongPPRankingController)

}
