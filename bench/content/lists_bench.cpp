// The lists of songs and weeks with 5,000 songs: opening, searching, scrolling and going to the next week. Frames
// include drawing.
#include "engine/ui/list_view.h"
#include "game/catalogue/level_controller.h"
#include "game/screens/browser/free_play_controller.h"
#include "game/screens/browser/week_select.h"
#include "game/start/start.h"
#include "tests/support/stage.h"
#include <benchmark/benchmark.h>

namespace turnsong {

static double SecondsOf(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

class ManySongs {
public:
    ManySongs() {
        auto catalogue = std::make_shared<SongData>();
        const auto icon = stage.app.resources.Find<Picture>("art/singers/marl/icon");
        for (int i = 0; i < 5000; ++i) {
            auto song = std::make_shared<Song>();
            song->id = Format("song{}", i);
            song->songName = Format("Song of the day {}", i);
            song->singer = Format("Singer {}", i / 4);
            song->weekId = Format("w{}", i / 4);
            song->myCharacterIcon = song->opCharacterIcon = icon;
            catalogue->listSong.push_back(song);
        }
        stage.app.resources.Add("SongData", catalogue);
        StartGame(stage.app);
    }

    double Frame() {
        return SecondsOf([this] {
            stage.Frame();
            stage.app.renderer.TakePicture(stage.game);
        });
    }
    double LongestFrame(int count, const std::function<void(int)>& before) {
        double longest = 0;
        for (int i = 0; i < count; ++i) {
            const double own = SecondsOf([&] { before(i); });
            longest = std::max(longest, own + Frame());
        }
        return longest;
    }

    Stage stage;
};

// Opening the list may take 0.1 s, changing the tab or the search text 8 ms, and a frame of scrolling 16 ms.
static void FreePlay(benchmark::State& state) {
    ManySongs game;
    for (auto _ : state) {
        state.counters["open_ms"] = 1e3 * SecondsOf([&] { game.stage.Load("scenes/LevelSelect2"); });
        for (int i = 0; i < 10; ++i) game.Frame();
        auto& list = *game.stage.Find<ListSongController>();
        double tab = 0, letter = 0;
        for (int which : {FAVOURITE_SONGS, NEWS_SONGS, ALL_SONGS})
            tab = std::max(tab, SecondsOf([&] { list.loadListSong(which, "", 0); }));
        for (const char* text : {"s", "so", "song", "singer 12", "song4999", ""})
            letter = std::max(letter, SecondsOf([&] { list.searchInputField->Set(text); }));
        state.counters["tab_ms"] = 1e3 * tab;
        state.counters["letter_ms"] = 1e3 * letter;
        state.counters["scroll_ms"] =
            1e3 * game.LongestFrame(200, [&](int i) { list.scroller->SetOffset({0, float(i) * 60}); });
    }
}
BENCHMARK(FreePlay)->Unit(benchmark::kMillisecond)->Iterations(1);

// The limits are those of FreePlay. A frame in which the page goes to the next week may take 16 ms.
static void Story(benchmark::State& state) {
    ManySongs game;
    TheLevel().SetGameMode(GameMode::StoryMode);
    game.stage.Load("templates/songs/Story");
    for (auto _ : state) {
        state.counters["open_ms"] = 1e3 * SecondsOf([] { WeekSelect::ins->Open(); });
        for (int i = 0; i < 10; ++i) game.Frame();
        double letter = 0;
        for (const char* text : {"s", "so", "song", "singer 12", "song4999", ""})
            letter = std::max(letter, SecondsOf([&] { game.stage.Find<TextField>("search")->Set(text); }));
        state.counters["letter_ms"] = 1e3 * letter;
        state.counters["leaf_ms"] = 1e3 * game.LongestFrame(60, [&](int i) {
            if (i % 5 == 0) WeekSelect::ins->NextWeek();
        });
    }
}
BENCHMARK(Story)->Unit(benchmark::kMillisecond)->Iterations(1);

}
