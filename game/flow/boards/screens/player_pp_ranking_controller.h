#pragma once
#include "engine/scene/template.h"
#include "game/flow/boards/screens/leaderboard_item_controller.h"
#include "game/flow/boards/screens/made_for_scene.h"
#include "game/flow/boards/screens/own_row.h"
#include "game/flow/player_name_popup.h"

namespace turnsong {

class PlayerPPRankingController;
class SongPPRankingController;

// A player in the ranking: a row, or a place on the podium, which can be free. A tap shows the player's best songs.
class PlayerPPRankingItemUI : public LeaderboardItemController {
public:
    // On the podium: what is shown if a player has the place, and if it is free. Null in rows.
    Ref<Object> taken, free;

    void SetInfo(const LeaderboardPlayerPP&, PlayerPPRankingController&);
    void SetFree(bool isKnown); // `isKnown` is false until the ranking is loaded
    void OnClick();

private:
    Ref<PlayerPPRankingController> ranking;
    std::string rowPlayerId, rowPlayerName; // an empty id means that nobody is shown

    FIELDS(PlayerPPRankingItemUI, LeaderboardItemController, taken, free)
    OPERATIONS(OnClick)
};

// The players with the most performance points, the best on a podium. Shows the stored ranking until a new one arrives.
class PlayerPPRankingController : public Component {
public:
    static PlayerPPRankingController& OfScene() { return MadeForScene<PlayerPPRankingController>("Ranking"); }

    // ---- set in the template
    TemplateWith<"PlayerPPRankingItemUI"> playerPPRankingItemTemplate;
    std::vector<Ref<PlayerPPRankingItemUI>> podium;   // the best first
    Ref<PlayerPPRankingItemUI> myPlayerPPRankingItem; // the copy of the player's own row
    Ref<ListView> scroller;
    Ref<OwnRow> ownRow;
    Ref<Object> nothing; // explains how to get onto an empty ranking
    Ref<Object> away;    // says that no ranking could be loaded
    Ref<SongPPRankingController> songPPRankingController;
    Ref<Object> setNameBtn;
    Ref<PlayerNamePopup> playerNamePopup;

    void OnClickSetName();
    void OnClickHelp(); // opens a web page that explains the points

protected:
    void Enable() override;
    void Disable() override;

private:
    void LoadPPRankingData();
    void ShowCachedBoard();
    void FillBoard(const GetTotalPPLeaderboardResponse&);
    void ShowWhetherNamed();
    void EndLoading();

    bool isLoading = false;
    bool isKnown = false; // the ranking has been loaded, or a stored one has players

    FIELDS(PlayerPPRankingController, Component, playerPPRankingItemTemplate, podium, myPlayerPPRankingItem, scroller,
           ownRow, nothing, away, songPPRankingController, setNameBtn, playerNamePopup)
    OPERATIONS(OnClickSetName, OnClickHelp)
};

}
