#include "engine/video/video.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/draw/texture.h"
#include "engine/net/http.h"
#include "engine/scene/game.h"
#include "engine/sound/sound.h"
#include "engine/store/resources.h"
#include "engine/ui/controls.h"
#include "engine/video/film.h"
#include <filesystem>
#include <unistd.h>

namespace engine {

namespace {

AssetMaker FindFilm(const AssetFile& file) {
    return [place = file.OnDisk()](const std::string&) {
        auto film = std::make_shared<FilmFile>();
        film->file = place;
        return film;
    };
}

// A name for a file that goes with the last who holds the name.
std::shared_ptr<const std::string> MakeTemporaryFile() {
    static int count = 0;
    const auto name = Format("film-{}-{}", ::getpid(), ++count);
    return {new std::string(std::filesystem::temp_directory_path() / name), [](const std::string* file) {
                std::error_code ignored;
                std::filesystem::remove(*file, ignored);
                delete file;
            }};
}

}

REGISTER(FilmFile)
READER(FilmFile, FindFilm, ".mp4", ".webm", ".mkv", ".gif")
REGISTER(VideoPlayer)

void VideoPlayer::Enable() {
    if (playsAtOnce) Play();
}

void VideoPlayer::Disable() { Stop(); }

// ---- what others ask for; the next step does it

void VideoPlayer::Prepare() {
    if (opened != source) {
        film = nullptr;
        coming = nullptr;
    }
    opened = source;
    isWanted = true;
}

void VideoPlayer::Play() {
    Prepare();
    if (film && position >= Length()) SetTime(0);
    isPlaying = true;
}

void VideoPlayer::Pause() {
    isPlaying = false;
    if (sound) sound->Pause();
}

void VideoPlayer::Stop() {
    Pause();
    position = 0;
}

void VideoPlayer::SetTime(double seconds) {
    position = std::max(seconds, 0.0);
    isMoved = true;
}

bool VideoPlayer::IsReady() const { return film != nullptr; }
double VideoPlayer::Time() const { return position; }
double VideoPlayer::Length() const { return film ? film->Length() : 0; }
Image32 VideoPlayer::TakeFrame() const { return film ? film->Shown() : Image32(); }

// ---- opening

void VideoPlayer::Open() {
    if (coming) {
        if (!coming->IsDone()) return;
        const auto answer = std::exchange(coming, nullptr);
        return answer->outcome == HttpOutcome::Answered ? OpenFile(*fetched) : Fail(answer->failure);
    }
    if (source.starts_with("http://") || source.starts_with("https://")) {
        fetched = MakeTemporaryFile();
        coming = The<Http>().Send({.address = source, .file = *fetched});
        return;
    }
    const auto found = file ? file : The<Resources>().Find<FilmFile>(source);
    return found ? OpenFile(*found->file) : Fail("there is none");
}

void VideoPlayer::OpenFile(const std::string& file) {
    std::shared_ptr<Sound> heard;
    try {
        film = std::make_shared<FilmReader>(file);
        heard = ReadSound(file);
    } catch (const std::runtime_error& error) {
        if (!film) return Fail(error.what()); // else it is only silent
    }
    if (heard && !sound) sound = object->Add<SoundSource>();
    if (sound) {
        sound->clip = heard;
        sound->group = "music";
    }
    picture = MakePicture(film->Shown());
    if (auto sprite = object->Get<Sprite>()) sprite->picture = picture;
    if (auto image = object->Get<Image>()) image->picture = picture;
    onReady.Invoke();
}

void VideoPlayer::Fail(const std::string& why) {
    LogError("The film {} can't be played: {}", source, why);
    isWanted = isPlaying = false;
    onFailed.Invoke();
}

// ---- a frame

void VideoPlayer::Step() {
    if (isWanted && !film) Open();
    if (!film) return;
    const bool wasMoved = std::exchange(isMoved, false);
    if (wasMoved) position = std::min(position, Length());
    if (wasMoved && sound) sound->SetTime(position);
    if (isPlaying) Advance();
    if (film->GoTo(position)) picture->texture->Change(film->Shown(), 0, 0);
    if (wasMoved) onSeeked.Invoke();
    if (!film || !isPlaying || position < Length()) return;
    isPlaying = false;
    if (isLooping) Play();
    onEnd.Invoke();
}

// The sound tells the time as long as there is any.
void VideoPlayer::Advance() {
    const bool isHeard = sound && sound->clip && position < sound->clip->Length();
    if (isHeard) {
        sound->volume = volume;
        sound->pitch = speed;
        if (sound->Time() <= position) sound->Play(); // else it has come to its end meanwhile
        position = sound->Time();
    } else position = std::min(position + object->game->clock.unscaledDelta * speed, Length());
}

}
