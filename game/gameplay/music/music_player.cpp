#include "game/gameplay/music/music_player.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/sound/sound_analysis.h"
#include "engine/store/resources.h"
#include "game/core/debug_log.h"

namespace turnsong {

constexpr float shortestMusic = 0.11f; // seconds; a little more than the silence that replaces an unreadable sound

// Opens a song's file, from the player's data or the game's own content. Throws if there is none.
static std::shared_ptr<Sound> FindMusic(const std::string& name) {
    if (!IsPlainName(name)) throw std::runtime_error("\"" + name + "\" is no name of a music file");
    const std::string path = "MusicData/" + name;
    if (IsProvided<Files>() && The<Files>().Has(path + ".mp3")) {
        const std::string file = The<Files>().Find(path + ".mp3")->string();
        DebugLog::Log("load from directory :: path :: file://{}", file);
        return OpenSound(file);
    }
    DebugLog::Log("load from directory :: path :: {}", path);
    if (auto sound = The<Resources>().Find<Sound>(path)) return sound;
    throw std::runtime_error("there is no music " + path);
}

void MusicPlayer::Wake() {
    instSource = object->AddNew("instruments")->Add<SoundSource>();
    voiceSource = object->AddNew("voices")->Add<SoundSource>();
    opponentSource = object->AddNew("voices of the opponent")->Add<SoundSource>();
    instSource->group = voiceSource->group = opponentSource->group = "music";
    instSource->object->Add<SoundAnalyser>()->source = instSource;
    DebugLog::Log("Init audio source");
}

void MusicPlayer::LoadSongAudio(const Song& song, const StageMusic& stage) {
    hasVocal = song.hasVocal;
    isLoadCompleted = false;
    instSource->clip = stage.musicInst;
    voiceSource->clip = hasVocal ? stage.musicVoice : nullptr;
    opponentSource->clip = nullptr;
    StartRoutine(LoadFiles(song.GetInstFileName(), song.GetVoicesFileName()));
}

// Runs over several frames, so that the loading screen appears first and keeps moving. If the stage has its own music,
// the song's files aren't loaded.
Routine MusicPlayer::LoadFiles(std::string instFile, std::string voiceFile) {
    co_yield NextFrame();
    std::string failure;
    try {
        if (!instSource->clip) {
            instSource->clip = FindMusic(instFile);
            if (hasVocal) voiceSource->clip = FindMusic(voiceFile);
            if (hasVocal) opponentSource->clip = The<Resources>().Find<Sound>("MusicData/" + voiceFile + "2");
        }
    } catch (const std::runtime_error& error) {
        failure = error.what();
    }
    for (const auto& clip : Clips())
        if (!clip->IsReady()) co_yield Until{[clip] { return clip->IsReady(); }};
    const bool isWhole = std::ranges::all_of(Clips(), [](const auto& clip) { return clip->Length() >= shortestMusic; });
    if (failure.empty() && !isWhole) failure = "the music can't be read";
    if (failure.empty()) Complete();
    else onLoadMusicError.Invoke(failure);
}

std::vector<std::shared_ptr<Sound>> MusicPlayer::Clips() const {
    std::vector clips{instSource->clip, voiceSource->clip, opponentSource->clip};
    std::erase(clips, nullptr);
    return clips;
}

void MusicPlayer::LoadSongAudio(std::shared_ptr<Sound> sound) {
    hasVocal = false;
    instSource->clip = std::move(sound);
    voiceSource->clip = opponentSource->clip = nullptr;
    Complete();
}

void MusicPlayer::Unload() { instSource->clip = voiceSource->clip = opponentSource->clip = nullptr; }

void MusicPlayer::Complete() {
    isLoadCompleted = true;
    DebugLog::Log("Load song complete  audio 1 {}", voiceSource->clip ? " audio 2" : "");
    if (IsLoaded()) onLoadMusicCompleted.Invoke();
}

void MusicPlayer::Play() {
    SoundSource* const all[] = {instSource.Get(), voiceSource.Get(), opponentSource.Get()};
    PlayTogether(std::span(all, HasSeparateVoices() ? 3 : hasVocal ? 2 : 1));
}

void MusicPlayer::Pause() {
    instSource->Pause();
    voiceSource->Pause();
    opponentSource->Pause();
}

void MusicPlayer::ChangeTime(double seconds) {
    instSource->SetTime(seconds);
    voiceSource->SetTime(seconds);
    opponentSource->SetTime(seconds);
}

bool MusicPlayer::IsPlaying() const { return instSource->IsPlaying(); }

double MusicPlayer::GetTime() const { return instSource->Time(); }

double MusicPlayer::GetLength() const { return instSource->clip ? instSource->clip->Length() : 0; }

void MusicPlayer::SetVolume(bool isVoice, float volume) {
    (isVoice ? voiceVolume : instSource->volume) = volume;
    if (isVoice) ApplyVoiceVolume();
}

void MusicPlayer::MuteVoices(NoteSide side, bool isLeftOut) {
    (side == NoteSide::Player ? isPlayerLeftOut : isOpponentLeftOut) = isLeftOut;
    ApplyVoiceVolume();
}

void MusicPlayer::ApplyVoiceVolume() {
    voiceSource->volume = isPlayerLeftOut && (isOpponentLeftOut || HasSeparateVoices()) ? 0 : voiceVolume;
    opponentSource->volume = isOpponentLeftOut ? 0 : voiceVolume;
}

void MusicPlayer::ChangePlaybackSpeed(float speed) {
    instSource->pitch = voiceSource->pitch = opponentSource->pitch = speed;
}

REGISTER(MusicPlayer)

}
