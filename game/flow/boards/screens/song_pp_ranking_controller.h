#pragma once
#include "engine/scene/template.h"
#include "engine/ui/list_view.h"
#include "game/flow/boards/leaderboard_records.h"
#include "game/ui/widgets/something_went_wrong.h"

namespace turnsong {

class SongPPRankingController;

// One of a player's best songs. A tap finds it in the free play.
class SongPPRankingItemUI : public Component {
public:
    // set in the template
    Ref<Label> rankingIndexTxt, songNameTxt, songInfoTxt, ppTxt, completedTxt, weightTxt;

    void SetInfo(const LeaderboardSongPP&, int row, SongPPRankingController&);
    void OnClick();

private:
    Ref<SongPPRankingController> ownerController;
    std::string rowSongId;

    FIELDS(SongPPRankingItemUI, Component, rankingIndexTxt, songNameTxt, songInfoTxt, ppTxt, completedTxt, weightTxt)
    OPERATIONS(OnClick)
};

// The songs that make up a player's performance points. It lies over the ranking, and begins with what it last knew.
class SongPPRankingController : public Component {
public:
    // set in the template
    TemplateWith<"SongPPRankingItemUI"> songPPRankingItemTemplate;
    Ref<ListView> scroller;
    Ref<Label> playerNameTxt;
    Ref<SomethingWentWrong> somethingWentWrong;

    void Open(const std::string& userKey, const std::string& playerName);
    void GoToSong(const std::string& songId); // leaves both

protected:
    void Disable() override;

private:
    void LoadSongPPRankingData();
    void Fill(std::vector<LeaderboardSongPP>);
    void EndLoading();

    std::string currentUserKey; // whom it shows; none after a failure
    bool isLoading = false;

    FIELDS(SongPPRankingController, Component, songPPRankingItemTemplate, scroller, playerNameTxt, somethingWentWrong)
};

}
