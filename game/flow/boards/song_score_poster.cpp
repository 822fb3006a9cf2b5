#include "game/flow/boards/song_score_poster.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/flow/boards/leaderboard_client.h"
#include "game/services/cloud/application_client.h"

namespace turnsong {

void SongScorePoster::Start() {
    TheLevel().onNewBestScore.Add(this, [](const Song& song, int score) {
        if (!LeaderboardClient::HasBoard(song, TheLevel().gameMode)) return;
        // Story and free play share a board.
        ApplicationClient::Get<LeaderboardClient>().PostSongScore({song, GameMode::FreePlay, float(score)});
    });
}

REGISTER(SongScorePoster)

}
