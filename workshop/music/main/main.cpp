// Makes music, sound effects and charts from the scores:
//
//     music render SCORES FOLDER [CACHE CODE]    writes MusicData/, Audio/, Voices/ and the charts into the folder
//     music check SCORES [SONG]                  prints measurements of the songs, and fails if one breaks a rule
//
// CACHE is a folder that several builds share, from which unchanged sounds are taken. CODE is the folder of this
// program's sources. When they change, everything is rendered again.

#include "engine/base/text.h"
#include "engine/store/files.h"
#include "workshop/music/chart.h"
#include "workshop/music/check.h"
#include "workshop/music/main/laid_notes.h"
#include "workshop/music/render_cache.h"
#include "workshop/music/sound_font.h"
#include "workshop/music/wave_file.h"

#include <atomic>
#include <fstream>
#include <future>
#include <iostream>
#include <sstream>

namespace fs = std::filesystem;
using namespace music;

namespace {

constexpr int THREADS = 4; // threads that render; each needs 300 MB for a song

struct Scores {
    std::vector<Piece> pieces;
    Choir choir;
    std::vector<LaidNotes> laid;
};

void CheckSingers(const Piece& piece, const Choir& choir, const std::string& file) {
    for (const Part& part : piece.parts) {
        if (!IsSung(part.name)) continue;
        for (const std::string& name : SingersOf(piece, part.name))
            if (!std::ranges::count(choir.singers, name, &Singer::name))
                throw std::runtime_error(engine::Format("{}: {}: the {} is \"{}\", who isn't in singers.json", file,
                                                        piece.id, part.name, name));
    }
}

Scores ReadScores(const fs::path& folder) {
    std::vector<fs::path> files;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
        if (entry.path().extension() == ".score") files.push_back(entry.path());
    }
    std::ranges::sort(files);

    Scores scores;
    const fs::path singers = folder / "singers.json";
    scores.choir = ReadChoir(engine::ReadFile(singers), singers.string());
    for (const fs::path& file : files) {
        for (Piece& piece : ReadScore(engine::ReadFile(file), file.string())) {
            if (std::ranges::count(scores.pieces, piece.id, &Piece::id))
                throw std::runtime_error(file.string() + ": another piece is called " + piece.id + ", too");
            CheckSingers(piece, scores.choir, file.string());
            scores.pieces.push_back(std::move(piece));
        }
    }
    if (scores.pieces.empty()) throw std::runtime_error("there are no scores in " + folder.string());
    if (const fs::path laid = folder / "laid.json"; fs::exists(laid)) scores.laid = ReadLaidNotes(laid, scores.pieces);
    return scores;
}

void WriteText(const fs::path& path, const std::string& text) {
    std::ofstream out(path, std::ios::binary);
    if (!(out << text) || !out.flush()) throw std::runtime_error("can't write " + path.string());
}

void Render(const Piece& piece, const Scores& scores, const fs::path& folder, const RenderCache& cache) {
    const Choir& choir = scores.choir;
    const std::string key = cache.KeyOf(piece, choir);
    if (piece.kind != PieceKind::Song) {
        cache.Provide({folder / "Audio" / (piece.id + ".wav")}, key,
                      [&](const std::vector<fs::path>& files) { WriteWave(files[0], Play(piece, choir).music); });
        return;
    }
    const fs::path music = folder / "MusicData" / piece.id;
    cache.Provide({music.string() + "_Inst.wav", music.string() + "_Voices.wav", music.string() + "_Voices2.wav"}, key,
                  [&](const std::vector<fs::path>& files) {
                      const Recording recording = Play(piece, choir);
                      WriteWave(files[0], recording.music);
                      WriteWave(files[1], recording.player);
                      WriteWave(files[2], recording.opponent);
                  });
    for (const Difficulty difficulty : DifficultiesOf(piece)) {
        const std::string suffix = difficulty == Normal ? "" : std::string("-") + difficultyNames[difficulty];
        Chart chart = MakeChart(piece, difficulty);
        Lay(scores.laid, chart);
        WriteText(folder / "Level" / (piece.id + suffix + ".json"), WriteChart(chart));
        if (difficulty == Hell) continue;
        WriteText(folder / "LevelCharacterTest" / (piece.id + suffix + ".json"),
                  WriteChart(MakeTune(piece, difficulty)));
    }
    WriteText(folder / "LevelVoice" / (piece.id + ".json"), WriteChart(MakeVoiceChart(piece)));
}

void RenderVoice(const Singer& singer, const fs::path& folder, const RenderCache& cache) {
    std::string id = singer.name;
    std::ranges::transform(id, id.begin(), [](char c) { return char(std::tolower(c)); });
    const fs::path voice = folder / "Voices" / id;
    cache.Provide({voice.string() + ".wav", voice.string() + ".json"}, cache.KeyOf(singer),
                  [&](const std::vector<fs::path>& files) {
                      const SoundFont font = RenderSoundFont(singer);
                      WriteWave(files[0], font.samples);
                      WriteText(files[1], font.text);
                  });
}

// Calls `work` for each item, on a few threads.
template<class T, class Do> void ForEach(const std::vector<T>& things, Do&& work) {
    std::atomic<size_t> next = 0;
    std::vector<std::future<void>> threads;
    for (int i = 0; i < THREADS; ++i) {
        threads.push_back(std::async(std::launch::async, [&] {
            for (size_t mine = next++; mine < things.size(); mine = next++) work(things[mine]);
        }));
    }
    for (std::future<void>& thread : threads) thread.get();
}

void RenderAll(const Scores& scores, const fs::path& folder, const RenderCache& cache) {
    for (const char* name : {"MusicData", "Audio", "Voices", "Level", "LevelVoice", "LevelCharacterTest"})
        fs::create_directories(folder / name);
    ForEach(scores.pieces, [&](const Piece& piece) { Render(piece, scores, folder, cache); });
    ForEach(scores.choir.singers, [&](const Singer& singer) { RenderVoice(singer, folder, cache); });
    cache.Tidy();
}

bool Check(Scores scores, const std::string& id) {
    std::vector<Piece>& songs = scores.pieces;
    std::erase_if(songs,
                  [&](const Piece& piece) { return piece.kind != PieceKind::Song || (!id.empty() && piece.id != id); });
    if (songs.empty()) throw std::runtime_error("there is no song " + id);
    const bool playWell = CheckCharts(songs, std::cout);
    std::cout.flush();

    std::atomic<bool> soundWell = true;
    std::vector<std::ostringstream> reports(songs.size());
    ForEach(songs, [&](const Piece& song) {
        if (!CheckSound(song, Play(song, scores.choir), reports[size_t(&song - songs.data())])) soundWell = false;
    });
    std::cout << "\nthe sections, the beats on which they begin, and their loudness (LUFS)\n";
    for (const std::ostringstream& report : reports) std::cout << report.str();
    return playWell && soundWell;
}

} // namespace

int main(int count, char** arguments) {
    const std::vector<std::string> words(arguments + 1, arguments + count);
    try {
        if ((words.size() == 3 || words.size() == 5) && words[0] == "render") {
            RenderAll(ReadScores(words[1]), words[2],
                      words.size() == 5 ? RenderCache(words[3], words[4]) : RenderCache());
            return 0;
        }
        if ((words.size() == 2 || words.size() == 3) && words[0] == "check") {
            return Check(ReadScores(words[1]), words.size() == 3 ? words[2] : "") ? 0 : 1;
        }
        std::cerr << "music render SCORES FOLDER [CACHE CODE]\nmusic check SCORES [SONG]\n";
        return 2;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
