#include "engine/video/video.h"
#include "engine/base/background.h"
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

namespace engine {

namespace {

AssetMaker FindFilm(const AssetFile& file) {
    return [place = file.OnDisk()](const std::string&) {
        auto film = std::make_shared<FilmFile>();
        film->file = place;
        return film;
    };
}

// Returns the path of a temporary file, which is deleted together with the last copy of the pointer.
std::shared_ptr<const std::filesystem::path> MakeTemporaryFile() {
    struct Aside {
        TemporaryFolder folder;
        std::filesystem::path file = folder / "film";
    };
    const auto aside = std::make_shared<Aside>();
    return {aside, &aside->file};
}

}

REGISTER(FilmFile)
READER(FilmFile, FindFilm, ".mp4", ".webm", ".mkv", ".gif")
REGISTER(VideoPlayer)

void VideoPlayer::Enable() {
    if (playsAtOnce) Play();
}

void VideoPlayer::Disable() { Stop(); }

// ---- requests, which the next Step carries out

void VideoPlayer::Prepare() {
    if (opened != source) {
        film = nullptr;
        coming = nullptr;
        opening = {};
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
    isPlaying = isUnderWay = false;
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

struct OpenedFilm {
    std::shared_ptr<FilmReader> film;
    Image32 first;
    std::optional<Recording> heard; // empty if the film is silent
};

static std::shared_ptr<OpenedFilm> ReadFilm(const std::string& file) {
    const auto opened = std::make_shared<OpenedFilm>(std::make_shared<FilmReader>(file));
    opened->first = opened->film->Shown();
    try {
        opened->heard = ReadRecording(file);
    } catch (const std::runtime_error&) {
        // the film has no sound, or it can't be read
    }
    return opened;
}

void VideoPlayer::Open() {
    if (opening.valid()) return TakeOpened();
    if (coming) {
        if (!coming->IsDone()) return;
        const auto answer = std::exchange(coming, nullptr);
        return answer->outcome == HttpOutcome::Answered ? OpenFile(fetched) : Fail(answer->failure);
    }
    if (source.starts_with("http://") || source.starts_with("https://")) {
        fetched = MakeTemporaryFile();
        coming = The<Http>().Send({.address = source, .file = fetched->string()});
        return;
    }
    const auto found = file ? file : The<Resources>().Find<FilmFile>(source);
    return found ? OpenFile(found->file) : Fail("there is none");
}

void VideoPlayer::OpenFile(std::shared_ptr<const std::filesystem::path> file) {
    opening = RunInBackground([file] { return ReadFilm(file->string()); });
    TakeOpened(); // without a window, this waits until the film is open
}

void VideoPlayer::TakeOpened() {
    if (!HasEnded(opening)) return;
    std::shared_ptr<OpenedFilm> opened;
    try {
        opened = opening.get();
    } catch (const std::exception& error) {
        return Fail(error.what());
    }
    film = std::move(opened->film);
    if (opened->heard && !sound) sound = object->Add<SoundSource>();
    if (sound) {
        sound->clip = opened->heard ? std::make_shared<Sound>(std::move(*opened->heard)) : nullptr;
        sound->group = "music";
        sound->SetTime(position);
    }
    picture = MakePicture(std::move(opened->first));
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
    if (!film && opening.valid() && isPlaying)
        position += object->game->clock.unscaledDelta * speed; // as if the film was already playing
    if (!film) return;
    const bool wasMoved = std::exchange(isMoved, false);
    if (wasMoved) position = std::min(position, Length());
    if (wasMoved && sound) sound->SetTime(position);
    if (isPlaying) Advance();
    if (film->GoTo(position)) picture->texture->Change(film->Shown(), 0, 0);
    if (wasMoved) onSeeked.Invoke();
    if (isPlaying && !std::exchange(isUnderWay, true)) onStart.Invoke();
    if (!film || !isPlaying || position < Length()) return;
    isPlaying = false;
    if (isLooping) Play();
    else isUnderWay = false;
    onEnd.Invoke();
}

// While there is sound, its position sets the film's time.
void VideoPlayer::Advance() {
    const bool isHeard = sound && sound->clip && position < sound->clip->Length();
    if (isHeard) {
        sound->volume = volume;
        sound->pitch = speed;
        // If the sound's time has advanced since the last frame, the sound already plays, or has just ended.
        if (sound->Time() <= position) sound->Play();
        position = sound->Time();
    } else position = std::min(position + object->game->clock.unscaledDelta * speed, Length());
}

}
