#pragma once
#include "engine/scene/template.h"
#include "game/flow/boards/screens/leaderboard_item_controller.h"
#include "game/flow/boards/screens/made_for_scene.h"
#include "game/flow/boards/screens/own_row.h"
#include "game/flow/player_name_popup.h"

namespace turnsong {

class PlayerPPRankingController;
class SongPPRankingController;

// A player of the ranking: a row, or a place on the podium, which can be free. A tap lists his best songs.
class PlayerPPRankingItemUI : public LeaderboardItemController {
public:
    Ref<Object> taken, free; // what is seen of it then; rows have neither

    void SetInfo(const LeaderboardPlayerPP&, PlayerPPRankingController&);
    void SetFree(bool isKnown); // else it may be taken
    void OnClick();

private:
    Ref<PlayerPPRankingController> ranking;
    std::string rowPlayerId, rowPlayerName; // no id: nobody

    FIELDS(PlayerPPRankingItemUI, LeaderboardItemController, taken, free)
    OPERATIONS(OnClick)
};

// The players with the most performance points. The best stand on a podium. It begins with what it last knew.
class PlayerPPRankingController : public Component {
public:
    static PlayerPPRankingController& OfScene() { return MadeForScene<PlayerPPRankingController>("Ranking"); }

    // ---- set in the template
    TemplateWith<"PlayerPPRankingItemUI"> playerPPRankingItemTemplate;
    std::vector<Ref<PlayerPPRankingItemUI>> podium;   // the best first
    Ref<PlayerPPRankingItemUI> myPlayerPPRankingItem; // the copy of the own row
    Ref<ListView> scroller;
    Ref<OwnRow> ownRow;
    Ref<Object> nothing; // tells what leads onto an empty ranking
    Ref<Object> away;    // tells that none could be fetched
    Ref<SongPPRankingController> songPPRankingController;
    Ref<Object> setNameBtn;
    Ref<PlayerNamePopup> playerNamePopup;

    void OnClickSetName();
    void OnClickHelp(); // a page in the browser tells what the points are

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
    bool isKnown = false; // who stands on it, if anybody

    FIELDS(PlayerPPRankingController, Component, playerPPRankingItemTemplate, podium, myPlayerPPRankingItem, scroller,
           ownRow, nothing, away, songPPRankingController, setNameBtn, playerNamePopup)
    OPERATIONS(OnClickSetName, OnClickHelp)
};

}
