#pragma once
#include "engine/ui/controls.h"
#include "game/core/objects/game_object_pool.h"
#include "game/core/singleton.h"

namespace turnsong {

class ToastManager;

// A notice, which rises while it is shown.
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

// Shows short notices to the player. They rise, disappear by themselves, and stay when the scene changes. New notices
// wait while the notes of a song are falling.
class ToastManager : public Singleton<ToastManager> {
public:
    static inline bool areNotesFalling = false; // set by GameUI

    // Callers have to translate the text.
    void showToast(const std::string& text, Callback<> onDone = nullptr);
    void backToCache(Object&); // call this when a notice has ended, so that it can be reused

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
