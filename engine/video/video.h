#pragma once
#include "engine/draw/drawable.h"
#include "engine/scene/event_list.h"

namespace engine {

// Plays a film on the sprite or image of its object: a file, or a plain address.
class VideoPlayer : public Component {
public:
    std::string source;                                     // a path among the resources, or an address
    float speed = 1;
    bool isLooping = false, playsAtOnce = false;
    EventList onReady, onEnd, onSeeked, onFailed;

    void Prepare();
    void Play();
    void Pause();
    void Stop();
    bool IsReady() const;
    bool IsPlaying() const;
    double Time() const;                                    // seconds
    void SetTime(double seconds);
    double Length() const;
    Image32 TakeFrame() const;                              // the picture that is shown now

    FIELDS(VideoPlayer, Component, source, speed, isLooping, playsAtOnce, onReady, onEnd, onSeeked, onFailed)
    OPERATIONS(Prepare, Play, Pause, Stop)

protected:
    void Enable() override;
    void Disable() override;
    void Step() override;

private:
    struct Film;
    std::shared_ptr<Film> film;
};

}
