#pragma once
#include "engine/scene/object.h"
#include <functional>

namespace turnsong {
using namespace engine;

// On an object that the stage shows before or after a song.
class InGameAnimationControl : public Component {
public:
    bool isPlayed = false;
    bool canIgnore = false; // set in the template: the player may skip it

    FIELDS(InGameAnimationControl, Component, isPlayed, canIgnore)
};

class MapData;

// Makes the films ready that events of the song will show, one after the other.
Routine PrepareFilms(Ref<MapData> stage);

// What a stage shows before the song, after it, and when it is lost: one object after the other, each once. Objects
// can be animated, talks, or films. When all are over, or skipped, the run goes on.
class StageShow {
public:
    using Objects = std::vector<Ref<Object>>;

    std::string script;                  // of a talk that brings none of its own
    void UseScriptFor(const char* mode); // where the song explains its notes in other words

    bool IsRunning() const { return isRunning; }
    void Begin(Component& host, Objects, float delay, std::function<void()> onEnd);
    void Skip(); // what is shown, and all after it up to the first object that can't be skipped

private:
    Routine PlayAll(float delay);
    Routine PlayOne(Ref<Object>);

    Ref<Component> host;
    Objects objects;
    std::function<void()> onEnd;
    Routine playing;
    bool isRunning = false;
};

}
