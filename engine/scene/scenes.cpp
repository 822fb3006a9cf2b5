#include "engine/scene/scenes.h"
#include "engine/base/background.h"
#include "engine/base/log.h"
#include "engine/base/service.h"
#include "engine/scene/template.h"
#include "engine/store/read_ahead.h"
#include <mutex>
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace engine {

constexpr float PROGRESS_BEFORE_ACTIVATION = 0.9f;
constexpr std::size_t TEMPLATES_A_FRAME = 20; // most take less than half a millisecond

namespace {

std::unique_ptr<Object> ReadScene(const std::string& name) {
    const auto found = The<Resources>().Find<Template>("scenes/" + name);
    if (!found) throw std::runtime_error("there is no scene " + name);
    auto scene = Clone(*found->object);
    scene->name = name;
    return scene;
}

// Returns free memory to the system. malloc would keep the memory between used blocks, a little more after every song.
// Searching the whole heap takes too long for a frame, so a worker thread does it. Only one at a time: with sanitizers,
// which replace malloc, the first call of malloc_trim creates the heap that it searches, and a second thread would crash.
void GiveMemoryBack() {
#ifdef __GLIBC__
    static std::mutex trimming;
    AddBackgroundTask([] {
        const std::lock_guard lock(trimming);
        malloc_trim(0);
    });
#endif
}

}

void Scenes::Load(const std::string& name) {
    auto scene = ReadScene(name);
    LoadInBackground(name);
    next = std::move(scene);
}

std::shared_ptr<ComingScene> Scenes::LoadInBackground(const std::string& name) {
    if (loading) {
        loading->failure = name + " was asked for instead";
        loading->isDone = true;
    }
    next = nullptr;
    files = nullptr;
    templatesMade = 0;
    loading = std::make_shared<ComingScene>();
    loading->name = name;
    return loading;
}

void Scenes::Step() {
    if (tasksLeft > 0) StepTidying();
    if (!loading) return;
    if (next) {
        if (loading->mayActivate) Change();
        return;
    }
    // This must not begin before StepTidying has freed the last scene's assets, because a ReadAhead skips those that
    // are still loaded.
    if (!files) files = std::make_shared<ReadAhead>("scenes/" + loading->name);
    if (files->IsDone() && !MakeTemplates()) Read();
}

// Loads some of the templates that the scene uses. The last one is the scene itself, which gets a frame of its own.
// Returns false if all were loaded before.
bool Scenes::MakeTemplates() {
    const auto& all = files->Templates();
    if (templatesMade == all.size()) return false;
    const std::size_t placed = all.size() - 1;
    const std::size_t end = templatesMade == placed ? all.size() : std::min(templatesMade + TEMPLATES_A_FRAME, placed);
    while (templatesMade < end) The<Resources>().Find<Template>(all[templatesMade++]);
    return true;
}

void Scenes::Read() {
    try {
        next = ReadScene(loading->name);
        loading->progress = PROGRESS_BEFORE_ACTIVATION; // loaded; it now waits for mayActivate
    } catch (const std::exception& error) {
        LogError("{}", error.what());
        loading->failure = error.what();
        loading->isDone = true;
        loading = nullptr;
        files = nullptr;
    }
}

void Scenes::Change() {
    const auto done = std::exchange(loading, nullptr); // listeners and hooks may load another scene
    auto scene = std::exchange(next, nullptr);
    filesOfNew = std::move(files); // the scene loads more assets when it wakes and starts
    if (root) {
        root->DestroyNow();
        onUnloaded.Invoke(activeName);
    }
    activeName = done->name;
    game.clock.sceneStart = game.clock.game;
    root = scene.get();
    game.root.Add(std::move(scene));
    TidyUp();
    done->progress = 1;
    done->isDone = true;
    onLoaded.Invoke(activeName);
}

void Scenes::TidyUp() { tasksLeft = 2; }

// Each step takes some milliseconds, so they run in two frames.
void Scenes::StepTidying() {
    filesOfNew = nullptr;
    if (--tasksLeft > 0) The<Resources>().ForgetUnused(); // frees above all the last scene's music
    else GiveMemoryBack();
}

void Scenes::Keep(Object& object) { object.SetParent(&game.root); }

}
