#include "game/debug/beat_recorder.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/store/resources.h"
#include "engine/ui/controls.h"
#include "game/catalogue/level_controller.h"
#include "game/core/binary_data_store.h"

namespace turnsong {

void DNBGenerateDataController::Start() {
    if (audioProcessor) audioProcessor->Listen(this, [this](double time) { OnBeat(time); }, nullptr);
}

// Takes the time from the sound, because a sum of frame times would drift away from it.
void DNBGenerateDataController::Step() {
    if (isPlaying) currentTime = float(audioSource->Time());
}

bool DNBGenerateDataController::TakeTypedSong() {
    const std::string typed = songField ? std::string(Trim(songField->text)) : "";
    if (typed.empty() || !LevelController::ins) return true;
    const SongPtr song = LevelController::ins->GetSong(typed);
    if (!song) {
        LogWarning("There is no song {}", typed);
        return false;
    }
    songID = song->id;
    songName = song->songName;
    singer = song->singer;
    audioSource->clip = The<Resources>().Find<Sound>("MusicData/" + song->GetInstFileName());
    return true;
}

void DNBGenerateDataController::StartGenerateData() {
    if (!audioSource) return;
    audioSource->Stop();
    if (!TakeTypedSong()) return;
    LogInfo("StartGenerateData :: songID :: {} -- songName :: {} -- singer :: {}", songID, songName, singer);
    audioSource->Play();
    isPlaying = true;
    currentTime = 0;
    listNotes.clear();
}

void DNBGenerateDataController::OnBeat(double time) {
    if (isPlaying) currentTime = float(time);
    LogInfo("Beat!!! --- currentTime :: {}", currentTime);
    listNotes.push_back(currentTime);
}

void DNBGenerateDataController::FinishGenerateData() {
    LogInfo("FinishGenerateData");
    if (audioSource) audioSource->Stop();
    isPlaying = false;
    LogInfo("numNote :: {}", listNotes.size());
    if (listNotes.empty()) return LogWarning("There are no beats to write: listen to the song first");
    BinaryDataStore::Save(BeatData{listNotes}, songID.empty() ? "gamedata" : songID);
}

REGISTER(BeatData)
REGISTER(DNBGenerateDataController)

}
