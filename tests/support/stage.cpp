#include "tests/support/stage.h"
#include "engine/draw/camera.h"
#include "engine/scene/template.h"
#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

App::Options AppOptions(const Stage::Options& options) {
    App::Options app;
    app.hasWindow = false;
    app.usesOpenGl = options.usesOpenGl;
    app.width = options.width;
    app.height = options.height;
    app.data = options.data;
    app.content = options.content;
    for (const auto& folder : GameContent()) app.content.push_back(folder);
    app.seed = options.seed;
    app.date = ReadDate("2026-06-15T12:00:00Z").value();
    app.sound = options.sound;
    return app;
}

std::string Names(const Object& object, const std::string& indent = "\n  ") {
    std::string names;
    for (const auto& child : object.children) {
        names += indent + child->name + (child->IsActive() ? "" : " (off)");
        names += Names(*child, indent + "  ");
    }
    return names;
}

}

Stage::Stage(const std::string& path) : Stage(path, Options()) {}

Stage::Stage(const std::string& path, Options options)
    : app(AppOptions(options)), game(app.game), clock(app.clock), frameLength(1.0 / options.framesPerSecond) {
    if (!path.empty()) Load(path);
}

void Stage::Load(const std::string& path) {
    if (path.starts_with("scenes/")) {
        app.scenes.Load(path.substr(7));
    } else {
        if (!Camera::Main()) game.root.AddNew("camera")->Add<Camera>();
        Instantiate(path, &game.root);
    }
    Frame();
}

void Stage::Run(double seconds) {
    const double end = time + seconds;
    do {
        time += frameLength;
        for (std::size_t i = 0; i < plans.size(); ++i) {
            if (!plans[i].act || plans[i].second > time) continue;
            std::exchange(plans[i].act, nullptr)();
        }
        app.Frame(frameLength);
    } while (time + frameLength / 2 < end);
}

bool Stage::RunUntil(const std::function<bool()>& isSo, double maxSeconds) {
    for (const double end = time + maxSeconds; !isSo(); Frame())
        if (time > end) return false;
    return true;
}

void Stage::NothingFound(std::string_view type, std::string_view path) const {
    throw std::runtime_error(Format("no active {} called \"{}\" among:{}", type, path, Names(game.root)));
}

Vec2 Stage::PlaceOf(std::string_view path) {
    if (const auto place = FindOnScreen(game, path)) return *place / ScreenSize();
    NothingFound("object", path);
}

void Stage::Tap(std::string_view path, float seconds) { Tap(PlaceOf(path), seconds); }

void Stage::Tap(Vec2 place, float seconds) {
    constexpr int tappingFinger = 99;
    Press(place, tappingFinger);
    Run(seconds);
    Release(tappingFinger);
    Frame();
}

void Stage::Press(Vec2 place, int finger) { app.input.Press(finger, place * ScreenSize()); }
void Stage::Drag(Vec2 place, int finger) { app.input.Move(finger, place * ScreenSize()); }
void Stage::Release(int finger) { app.input.Release(finger); }

void Stage::At(double second, std::function<void()> act) { plans.push_back({second, std::move(act)}); }

void Stage::SavePicture(const std::filesystem::path& file) {
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
    WritePng(app.renderer.TakePicture(game), file);
}

}
