#pragma once
#include "engine/scene/template.h"
#include "game/catalogue/song.h"
#include "game/flow/boards/screens/leaderboard_item_controller.h"
#include "game/flow/boards/screens/made_for_scene.h"
#include "game/flow/boards/screens/own_row.h"
#include "game/flow/player_name_popup.h"
#include "game/ui/widgets/something_went_wrong.h"

namespace turnsong {

// Base class of the screens with the best scores. Players without a name are asked for one first.
class ScoreBoard : public Component {
public:
    // ---- set in the template
    Ref<ListView> scroller;
    Ref<OwnRow> ownRow;
    Ref<LeaderboardItemController> myPlayerItem; // the copy of the player's own row
    TemplateWith<"LeaderboardItemController"> leaderboardPlayerTemplate;
    Ref<Object> nothing; // explains how to get onto an empty leaderboard
    Ref<SomethingWentWrong> somethingWentWrong;
    Ref<PlayerNamePopup> playerNamePopup;

protected:
    using Row = std::function<const LeaderboardPlayer&(int index)>;

    void Open();
    virtual void FetchLeaderboard() = 0; // has to send a request with the callbacks Then(...) and OnLeaderboardFailed()
    virtual void Leave() { object->SetActive(false); }
    void Disable() override;

    // Makes a callback that ignores answers to older requests, and any answer once the leaderboard is closed.
    template<class T> Callback<const T&> Then(std::function<void(const T&)> show) {
        return {this, [this, show, request = requests](const T& answer) {
                    if (request != requests) return;
                    EndLoading();
                    show(answer);
                }};
    }
    Callback<> OnLeaderboardFailed();

    template<class Player> void Fill(std::vector<Player> players) {
        const auto own = std::ranges::find_if(players, [](const auto& player) { return player.IsMainPlayer(); });
        const int row = own == players.end() ? -1 : int(own - players.begin()), count = int(players.size());
        FillRows(count, row, [players = std::move(players)](int i) -> auto& { return players[std::size_t(i)]; });
    }

private:
    Routine FetchLeaderboardRoutine();
    void EndLoading();
    void FillRows(int count, int own, Row);

    int requests = 0;
    bool isLoading = false;

    FIELDS(ScoreBoard, Component, scroller, ownRow, myPlayerItem, leaderboardPlayerTemplate, nothing,
           somethingWentWrong, playerNamePopup)
};

// The best scores of one song, in free play and story together.
class SongLeaderboardController : public ScoreBoard {
public:
    static SongLeaderboardController& OfScene() { return MadeForScene<SongLeaderboardController>("SongBoard"); }

    // ---- set in the template
    GameMode gameMode = GameMode::FreePlay; // nothing is loaded for a mode that isn't ranked
    Ref<Label> title;

    void Show(const SongPtr&);

private:
    void FetchLeaderboard() override;

    SongPtr song;

    FIELDS(SongLeaderboardController, ScoreBoard, gameMode, title)
};

// The best scores of a whole game mode, in a scene of its own.
class LeaderboardController : public ScoreBoard {
public:
    static inline GameMode gameMode = GameMode::StoryMode;

    void OnBackButtonClicked();

protected:
    void Start() override { Open(); }

private:
    void FetchLeaderboard() override;
    void Leave() override { OnBackButtonClicked(); }
    void OnLeaderboardLoaded(const std::vector<LeaderboardPlayer>&);

    FIELDS(LeaderboardController, ScoreBoard)
    OPERATIONS(OnBackButtonClicked)
};

// A button that opens the leaderboard of a game mode. Hidden while requests are switched off.
class LeaderboardButtonController : public Component {
public:
    GameMode gameMode = GameMode::StoryMode; // set in the template

    void OnClicked();

protected:
    void Start() override;

private:
    FIELDS(LeaderboardButtonController, Component, gameMode)
    OPERATIONS(OnClicked)
};

}
