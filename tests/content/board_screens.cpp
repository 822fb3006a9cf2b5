#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/storage_registry.h"
#include "game/flow/banners/banner_ads.h"
#include "game/flow/boards/screens/player_pp_ranking_controller.h"
#include "game/flow/boards/screens/score_board.h"
#include "game/flow/mode_select_controller.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/loading/small_loading_ui.h"
#include "tests/content/screens.h"
#include "workshop/serve/home_server.h"

namespace turnsong {

// Starts a server with this number of players on each board. It runs until the next call of this function.
static void Fill(Stage& stage, int players) {
    GameConfig::IS_CALL_API_REQUEST = GameConfig::PP_RANKING_ENABLE = 1;
    static std::unique_ptr<TemporaryFolder> folder;
    static std::unique_ptr<HomeServer> server;
    server = nullptr;
    folder = std::make_unique<TemporaryFolder>();
    server = std::make_unique<HomeServer>(*folder / "home.db");
    server->ConfigurePlayer(stage.app.files.Folder());
    stage.app.analytics.LoadValues(stage.app.files.Folder() / "remote_values.json");
    PlayerStorage& own = StorageRegistry::Instance().GetPlayerStorage();
    own.SetPlayerName("Lotte Lampe");
    static constexpr const char* names[] = {"Merle", "Mister Wunderbar", "Ida", "Quentin 3000", "Bo B"};
    for (int i = 0; i < players; ++i) {
        const bool isOwn = i == players / 2;
        const std::string id = isOwn ? own.GetBoardPlayerId() : "player" + std::to_string(i);
        const std::string key =
            id + "_" + names[i % 5] + "_" + (i % 2 ? "art/singers/tolliver/icon" : "art/singers/marl/icon");
        const auto enter = [&](const std::string& board, double value) {
            server->database.Run("INSERT INTO places (board, holder, userKey, value) VALUES (?, ?, ?, ?)",
                                 {board, id, key, value});
        };
        for (const SongPtr& song : LevelController::ins->listAllSongs)
            enter("turnsong_FreePlay_" + song->id, 98765 - 876 * i);
        enter("turnsong_pp10", 2345 - 12 * i);
        server->database.Run("INSERT INTO places (board, holder, userKey, value) VALUES (?, ?, ?, ?)",
                             {"mode turnsong StoryMode", id, names[i % 5], 1234567 - 4321 * i});
        int rank = 0;
        for (const char* song : {"fiveminutes_3_512_2", "slowboat_2_500_1.5", "quarter_1_320_1", "sinking_0_190_1.2"})
            server->database.Run("INSERT INTO places (board, holder, userKey, value) VALUES (?, ?, ?, ?)",
                                 {"turnsong_pp10_" + id, song, song, 480 - 97 * rank++});
    }
}

// Waits until the board is loaded.
static void Wait(Stage& stage) {
    stage.RunUntil([&] { return !stage.Has<SmallLoadingUI>() && !LoadingScreen::IsShown(); }, 600);
    stage.Run(0.5);
}

static void OpenRanking(Stage& stage, int players) {
    Fill(stage, players);
    OpenHub(stage);
    ModeSelectController::ins->OnClickPlayerPPRankingButton();
    Wait(stage);
}

static void OpenSongBoard(Stage& stage, int players) {
    PlayerDataStore::SetHighScoreIfHigher(GameMode::FreePlay, "slowboat", 54321);
    Fill(stage, players);
    OpenHub(stage);
    ModeSelectController::ins->OnClickFreePlay();
    stage.Run(1);
    stage.Tap("open/board");
    stage.Run(1);
    Wait(stage);
}

static void OpenWithoutName(Stage& stage) {
    Fill(stage, 5);
    StorageRegistry::Instance().GetPlayerStorage().SetPlayerName("Anonymous");
    stage.Load("scenes/Leaderboard");
    stage.Run(1);
}

// Gives every song a high score, so that the songs that the result recommends have a leaderboard button, too.
static void WinInFreePlay(Stage& stage) {
    Fill(stage, 5);
    for (const SongPtr& song : TheLevel().listAllSongs)
        PlayerDataStore::SetHighScoreIfHigher(GameMode::FreePlay, song->id, 54321);
    ShowResult(stage, GameMode::FreePlay, "slowboat", GameResultType::WIN);
}

static const ModuleScreens screens{
    {"best scores of a song", [](Stage& stage) { OpenSongBoard(stage, 30); }},
    {"nobody has sung it", [](Stage& stage) { OpenSongBoard(stage, 0); }},
    {"best scores of the story",
     [](Stage& stage) {
         Fill(stage, 5);
         stage.Load("scenes/Leaderboard");
         stage.Run(1);
         Wait(stage);
     }},
    {"name for the boards", [](Stage& stage) { OpenWithoutName(stage); }},
    {"picture for the boards",
     [](Stage& stage) {
         OpenWithoutName(stage);
         stage.Tap("name/picture");
         stage.Run(0.3);
     }},
    {"songs with a board",
     [](Stage& stage) {
         for (const char* song : {"slowboat", "quarter"})
             PlayerDataStore::SetHighScoreIfHigher(GameMode::FreePlay, song, 54321);
         Fill(stage, 0);
         OpenHub(stage);
         ModeSelectController::ins->OnClickFreePlay();
         stage.Run(1);
     }},
    {"story with a board",
     [](Stage& stage) {
         Fill(stage, 0);
         OpenFromHub(stage, "story");
     }},
    {"ranking", [](Stage& stage) { OpenRanking(stage, 30); }},
    {"first of the ranking", [](Stage& stage) { OpenRanking(stage, 2); }},
    {"empty ranking", [](Stage& stage) { OpenRanking(stage, 0); }},
    {"best songs of a player",
     [](Stage& stage) {
         OpenRanking(stage, 5);
         stage.Tap("podium/second");
         Wait(stage);
     }},
    {"won with boards",
     [](Stage& stage) {
         Fill(stage, 5);
         ShowResult(stage, GameMode::StoryMode, "slowboat", GameResultType::WIN);
     }},
    {"won in free play with boards", WinInFreePlay},
    {"best scores of an offered song",
     [](Stage& stage) {
         WinInFreePlay(stage);
         stage.Tap("with board/best scores");
         Wait(stage);
     }},
    {"won with boards beside an older banner",
     [](Stage& stage) {
         Fill(stage, 5);
         BannerMemory::Instance().listBanner = {
             {{.gameId = "Android", .adsId = "result-Marl", .text = "Marl's boat is slow. Drizzle pushes."}}};
         ShowResult(stage, GameMode::FreePlay, "slowboat", GameResultType::WIN);
     }},
};

}
