// Makes music, sound effects and charts from the scores:
//
//     music render SCORES FOLDER    writes MusicData/, Level/ and Audio/ into the folder
//     music check SCORES            tells how the charts play, and fails when one breaks a rule

#include "engine/store/files.h"
#include "workshop/music/band.h"
#include "workshop/music/chart.h"
#include "workshop/music/check.h"
#include "workshop/music/wave_file.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <future>
#include <iostream>

namespace fs = std::filesystem;
using namespace music;

namespace {

std::vector<Piece> ReadScores(const fs::path& folder) {
    std::vector<fs::path> files;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
        if (entry.path().extension() == ".score") files.push_back(entry.path());
    }
    std::ranges::sort(files);

    std::vector<Piece> pieces;
    for (const fs::path& file : files) {
        for (Piece& piece : ReadScore(engine::ReadFile(file), file.string())) pieces.push_back(std::move(piece));
    }
    if (pieces.empty()) throw std::runtime_error("there are no scores in " + folder.string());
    return pieces;
}

void WriteText(const fs::path& path, const std::string& text) {
    std::ofstream out(path, std::ios::binary);
    if (!(out << text) || !out.flush()) throw std::runtime_error("can't write " + path.string());
}

void Render(const Piece& piece, const fs::path& folder) {
    const Recording recording = Play(piece);
    if (piece.kind != PieceKind::Song) {
        WriteWave(folder / "Audio" / (piece.id + ".wav"), recording.music);
        return;
    }
    WriteWave(folder / "MusicData" / (piece.id + "_Inst.wav"), recording.music);
    WriteWave(folder / "MusicData" / (piece.id + "_Voices.wav"), recording.voices);
    for (const Difficulty difficulty : {Easy, Normal, Hard}) {
        const std::string suffix = difficulty == Normal ? "" : std::string("-") + difficultyNames[difficulty];
        WriteText(folder / "Level" / (piece.id + suffix + ".json"), WriteChart(MakeChart(piece, difficulty)));
    }
}

void RenderAll(const std::vector<Piece>& pieces, const fs::path& folder) {
    for (const char* name : {"MusicData", "Level", "Audio"}) fs::create_directories(folder / name);
    std::vector<std::future<void>> jobs;
    for (const Piece& piece : pieces) {
        jobs.push_back(std::async(std::launch::async, [&piece, &folder] { Render(piece, folder); }));
    }
    for (std::future<void>& job : jobs) job.get();
}

} // namespace

int main(int count, char** arguments) {
    const std::string task = count > 1 ? arguments[1] : "";
    try {
        if (task == "render" && count == 4) {
            RenderAll(ReadScores(arguments[2]), arguments[3]);
            return 0;
        }
        if (task == "check" && count == 3) {
            std::vector<Piece> songs = ReadScores(arguments[2]);
            std::erase_if(songs, [](const Piece& piece) { return piece.kind != PieceKind::Song; });
            return CheckCharts(songs, std::cout) ? 0 : 1;
        }
        std::cerr << "music render SCORES FOLDER\nmusic check SCORES\n";
        return 2;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
