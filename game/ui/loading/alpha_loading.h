#pragma once
#include "engine/ui/controls.h"
#include "game/ui/loading/loading_percent.h"

namespace turnsong {
using namespace engine;

// Dims the screen during short waits, for example around a full-screen advert. An instance exists only while the screen
// is dimmed.
class AlphaLoading : public Component {
public:
    static void StartLoading(float seconds);                    // fades in for `seconds`
    static void ShowCustomLoadingText(const std::string& text); // replaces the percentage
    static void EndLoading(float seconds);
    static bool IsShown() { return bool(instance); }

    // set in the template
    Ref<Label> loadingText;
    Ref<Image> bg;
    int maxTimeDestroy = 999999; // seconds after which the overlay disappears by itself

protected:
    void Step() override;

private:
    static AlphaLoading& Instance();
    void FadeOutAndDestroy(float seconds);

    static inline Ref<AlphaLoading> instance;

    LoadingPercent progress;
    bool isCustomText = false;
    float shownTime = 0; // seconds

    FIELDS(AlphaLoading, Component, loadingText, bg, maxTimeDestroy)
};

}
