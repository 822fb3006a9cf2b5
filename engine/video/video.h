#pragma once
#include "engine/draw/drawable.h"
#include "engine/scene/event_list.h"
#include <filesystem>
#include <future>

namespace engine {

class FilmReader;
struct OpenedFilm;
class SoundSource;
struct HttpAnswer;

// A film among the game's content, or in a downloaded archive.
class FilmFile : public Asset {
public:
    // If the film comes from an archive, this is a temporary copy, which is deleted with the last pointer.
    std::shared_ptr<const std::filesystem::path> file;

    FIELDS(FilmFile, Asset)
};

// Plays a film on the sprite or image of its object, with its sound. Like all sound it ignores the time scale.
class VideoPlayer : public Component {
public:
    std::string source;             // resource path or URL
    std::shared_ptr<FilmFile> file; // used instead of a resource path, for example for films in a stage's archive
    float speed = 1;
    float volume = 1;
    bool isLooping = false, playsAtOnce = false;
    EventList onReady, onStart, onEnd, onSeeked, onFailed; // never raised within the call that causes them

    void Prepare(); // starts loading the film, unless that was already done
    void Play();    // also prepares it if necessary
    void Pause();
    void Stop(); // the next Play begins at 0
    bool IsReady() const;
    bool IsPlaying() const { return isPlaying; } // also true if it will play once it is ready
    double Time() const;                         // seconds; after the end, the film's length
    void SetTime(double seconds);
    double Length() const;     // 0 until it is ready
    Image32 TakeFrame() const; // the picture that is shown now

    FIELDS(VideoPlayer, Component, source, file, speed, volume, isLooping, playsAtOnce, onReady, onStart, onEnd,
           onSeeked, onFailed)
    OPERATIONS(Prepare, Play, Pause, Stop)

protected:
    void Enable() override;
    void Disable() override;
    void Step() override;

private:
    void Open();
    void OpenFile(std::shared_ptr<const std::filesystem::path> file);
    void TakeOpened();
    void Fail(const std::string& why);
    void Advance();

    std::string opened; // the source that the members below belong to
    std::shared_ptr<FilmReader> film;
    std::shared_ptr<Picture> picture;
    Ref<SoundSource> sound;                               // null if the film is silent
    std::shared_ptr<const HttpAnswer> coming;             // the download of a film with a URL, while it lasts
    std::shared_ptr<const std::filesystem::path> fetched; // the temporary file of this download
    std::future<std::shared_ptr<OpenedFilm>> opening;
    double position = 0;
    bool isWanted = false, isPlaying = false, isMoved = false;
    bool isUnderWay = false; // onStart was invoked
};

}
