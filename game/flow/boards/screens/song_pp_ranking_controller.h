#pragma once
#include "engine/scene/template.h"
#include "engine/ui/list_view.h"
#include "game/flow/boards/leaderboard_records.h"
#include "game/ui/widgets/something_went_wrong.h"

namespace turnsong {

class SongPPRankingController;

// One of a player's best songs. A tap searches for it in free play.
class SongPPRankingItemUI : public Component {
public:
    // set in the template
    Ref<Label> rankingIndexTxt; // may be missing
    Ref<Label> songNameTxt, songInfoTxt, ppTxt, completedTxt, weightTxt;

    void SetInfo(const LeaderboardSongPP&, int row, SongPPRankingController&);
    void OnClick();

private:
    Ref<SongPPRankingController> ownerController;
    std::string rowSongId;

    FIELDS(SongPPRankingItemUI, Component, rankingIndexTxt, songNameTxt, songInfoTxt, ppTxt, completedTxt, weightTxt)
    OPERATIONS(OnClick)
};

// The songs from which a player has performance points. Opens on top of the ranking, and shows the stored songs until
// new ones arrive.
class SongPPRankingController : public Component {
public:
    // set in the template
    TemplateWith<"SongPPRankingItemUI"> songPPRankingItemTemplate;
    Ref<ListView> scroller;
    Ref<Label> playerNameTxt;
    Ref<Object> playerPPRankingController; // the ranking below this screen
    Ref<SomethingWentWrong> somethingWentWrong;

    void Open(const std::string& userKey, const std::string& playerName);
    void GoToSong(const std::string& songId); // closes this screen and the ranking

protected:
    void Disable() override;

private:
    void LoadSongPPRankingData();
    void Fill(std::vector<LeaderboardSongPP>);
    void EndLoading();

    std::string currentUserKey; // the player whose songs are shown; empty after a failure
    bool isLoading = false;

    FIELDS(SongPPRankingController, Component, songPPRankingItemTemplate, scroller, playerNameTxt,
           playerPPRankingController, somethingWentWrong)
};

}
