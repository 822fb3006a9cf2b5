#pragma once
#include "engine/scene/object.h"
#include <functional>

namespace turnsong {
using namespace engine;

// State of an object that the stage shows before or after a song.
class InGameAnimationControl : public Component {
public:
    bool isPlayed = false;
    bool canIgnore = false; // set in the template: skipping an earlier object skips this one, too

    FIELDS(InGameAnimationControl, Component, isPlayed, canIgnore)
};

class MapData;

// Loads the video that plays along with the song, and then, one by one, those that events will show.
Routine PrepareFilms(Ref<MapData> stage);

// Plays what a stage shows before a song, after it, or when it is lost: one object after the other, each only once. An
// object can be an animation, a dialogue or a video. When all have ended or were skipped, `onEnd` is called.
class StageShow {
public:
    using Objects = std::vector<Ref<Object>>;

    std::string script;                  // path of the script for dialogues without one of their own
    void UseScriptFor(const char* mode); // uses a script for this mode if the song has one

    bool IsRunning() const { return isRunning; }
    bool IsSkipped() const { return isSkipped; }
    void Begin(Component& host, Objects, float delay, std::function<void()> onEnd);
    void Skip(); // ends the current object, and skips those after it up to the first whose `canIgnore` is false

private:
    Routine PlayAll(float delay);
    Routine PlayOne(Ref<Object>);

    Ref<Component> host;
    Objects objects;
    std::function<void()> onEnd;
    Routine playing;
    bool isRunning = false, isSkipped = false;
};

}
