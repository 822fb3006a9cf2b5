#pragma once
#include "engine/ui/controls.h"
#include "game/core/objects/game_object_pool.h"
#include "game/core/singleton.h"

namespace turnsong {

class ToastManager;

// One notice on its way up.
class Toast : public Component {
public:
    float startPosition = -400; // canvas units from the middle; set in the template

    void showToast(ToastManager& cache, const std::string& text, Callback<> onDone);

private:
    void OnComplete();

    Ref<ToastManager> cache;
    Callback<> doneAction;

    FIELDS(Toast, Component, startPosition)
};

// Tells the player in a line what has happened. Notices rise, go by themselves, and outlast a change of scene. While notes
// are falling they wait.
class ToastManager : public Singleton<ToastManager> {
public:
    static inline bool areNotesFalling = false; // set by who knows

    // The text is shown as it is: translate it first.
    void showToast(const std::string& text, Callback<> onDone = nullptr);
    void backToCache(Object&); // a notice has ended

protected:
    void Step() override;

private:
    void ShowNow(const std::string& text, Callback<> onDone);

    std::vector<std::pair<std::string, Callback<>>> waiting;
    GameObjectPool toastPool;
    Ref<Object> toastHolder;

    FIELDS(ToastManager, Component)
};

}
