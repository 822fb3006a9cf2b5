#pragma once
#include "engine/base/signal.h"
#include "engine/scene/game.h"
#include <memory>
#include <string>

namespace engine {

class ReadAhead;

// A scene that is being loaded in the background.
struct ComingScene {
    std::string name;
    float progress = 0; // 0 to 1; 0.9 when it is loaded and waits for its activation
    bool mayActivate = true;
    bool isDone = false; // the scene is active, or loading it has failed
    std::string failure;

    // For routines: co_yield coming->Done(). `coming` must exist until then.
    Until Done() {
        return {[this] { return isDone; }};
    }
};

// Loads scenes, and knows the active one. The scene changes at the beginning of a frame. It is a child of game.root;
// the root's other children survive the change.
class Scenes {
public:
    explicit Scenes(Game& game) : game(game) {}

    Signal<std::string> onLoaded, onUnloaded;

    void Load(const std::string& name); // throws if there is no such scene or it can't be read
    std::shared_ptr<ComingScene> LoadInBackground(const std::string& name); // a later load discards this one
    const std::string& ActiveName() const { return activeName; }
    Object* Root() const { return root.Get(); }
    void Keep(Object&); // the object survives changes of scenes from now on
    void TidyUp();      // frees unused assets in the next frames; done after each change of scenes

    void Step(); // once a frame, before anything in the game steps

private:
    bool MakeTemplates();
    void Read();
    void Change();
    void StepTidying();

    Game& game;
    Ref<Object> root;
    std::string activeName;
    std::shared_ptr<ComingScene> loading;
    std::shared_ptr<ReadAhead> files, filesOfNew; // for the scene that is loading, and for one that has just begun
    std::size_t templatesMade = 0;
    std::unique_ptr<Object> next; // a loaded scene that isn't part of the game yet
    int tasksLeft = 0;            // steps of TidyUp that remain
};

}
