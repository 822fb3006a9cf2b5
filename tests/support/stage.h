#pragma once
#include "engine/app/app.h"
#include "engine/ui/find_part.h"
#include <functional>
#include <string>
#include <string_view>

namespace engine {

// The real game without a window, on the virtual clock: a test loads something, touches it as a player would, lets
// time pass, and checks the result.
//
//     Stage stage("templates/lamp");
//     stage.Tap("switch");
//     stage.Run(2);
//     EXPECT_TRUE(stage.Find<Sprite>("light")->isVisible);
class Stage {
public:
    struct Options {
        int width = 540, height = 960;
        int framesPerSecond = 60;
        bool usesOpenGl = false; // draws with OpenGL, as in a window, instead of in memory
        std::uint64_t seed = 1;
        std::vector<std::filesystem::path> content; // searched before the game's own
        std::filesystem::path data;                 // the player's data folder; empty for a new player
        SoundDevice::Options sound{.isSilent = true};
    };
    explicit Stage(const std::string& path = ""); // a scene like "scenes/Home", or a template, which gets a camera
    Stage(const std::string& path, Options);

    App app;
    Game& game;
    Clock& clock;

    void Load(const std::string& path);
    void Run(double seconds); // frame by frame; less game time passes if Clock::scale is below 1
    void Frame() { Run(0); }  // a single frame
    bool RunUntil(const std::function<bool()>& isSo, double maxSeconds = 30); // false if the time ran out

    // Finds an active component by its type and, if given, by the name of its object or the end of its path
    // ("menu/play"). Throws with a list of all objects if there is none.
    template<class T> T* Find(std::string_view path = "") {
        for (T* one : game.FindAll<T>())
            if (path.empty() || IsCalled(*one->object, path)) return one;
        NothingFound(TypeOf<T>().name, path);
    }
    template<class T> bool Has(std::string_view path = "") {
        for (T* one : game.FindAll<T>())
            if (path.empty() || IsCalled(*one->object, path)) return true;
        return false;
    }

    // Touches. Positions go from 0 to 1, from the lower left corner of the screen. An object is touched in its middle.
    void Tap(std::string_view path, float seconds = 0.05f);
    void Tap(Vec2 place, float seconds = 0.05f);
    void Press(Vec2 place, int finger = 1);
    void Drag(Vec2 place, int finger = 1);
    void Release(int finger = 1);
    // Calls a function at this second of the stage's time, for example to touch something.
    void At(double second, std::function<void()>);

    bool Logged(std::string_view part) const { return app.log.Has(part); }
    void SavePicture(const std::filesystem::path& file); // a screenshot, as PNG

private:
    [[noreturn]] void NothingFound(std::string_view type, std::string_view path) const;
    Vec2 PlaceOf(std::string_view path);

    struct Plan {
        double second;
        std::function<void()> act;
    };
    std::vector<Plan> plans;
    const double frameLength;
    double time = 0;
};

}
