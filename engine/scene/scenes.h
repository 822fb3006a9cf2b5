#pragma once
#include "engine/base/signal.h"
#include "engine/scene/game.h"
#include <memory>
#include <string>

namespace engine {

class ReadAhead;

// A scene on its way in the background.
struct ComingScene {
    std::string name;
    float progress = 0; // 0.9 when all is there and only waits to be activated
    bool mayActivate = true;
    bool isDone = false; // the scene is there, or the loading has failed
    std::string failure; // why there will be no scene

    // For routines that hold on to this.
    Until Done() {
        return {[this] { return isDone; }};
    }
};

// The scene that is played now. A change happens between two frames; what is below game.root itself survives it.
class Scenes {
public:
    explicit Scenes(Game& game) : game(game) {}

    Signal<std::string> onLoaded, onUnloaded;

    void Load(const std::string& name); // throws if there is no such scene or it can't be read
    std::shared_ptr<ComingScene> LoadInBackground(const std::string& name); // a later load discards this one
    const std::string& ActiveName() const { return activeName; }
    Object* Root() const { return root.Get(); }
    void Keep(Object&); // it outlives the scene from now on
    void TidyUp();      // lets go of what nobody holds any more, in the next frames; each change of scenes does it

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
    std::shared_ptr<ReadAhead> files, filesOfNew; // of the scene that is loading, and of one that begins
    std::size_t templatesMade = 0;
    std::unique_ptr<Object> next; // read, and not yet part of the game
    int tasksLeft = 0;            // of tidying up
};

}
