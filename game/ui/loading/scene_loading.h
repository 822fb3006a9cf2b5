#pragma once
#include "engine/ui/controls.h"
#include "game/ui/loading/loading_percent.h"
#include "game/ui/loading/stuck_loading_detector.h"

namespace turnsong {
using namespace engine;

// Covers the screen while scenes are loaded and songs are prepared. The code that starts it has to end it, maybe in the
// next scene.
class SceneLoading : public Component {
public:
    static SceneLoading& Instance();

    // ---- set in the template
    Ref<Label> loadingText;
    Ref<Object> bg, content;
    Ref<Image> loadingImage; // shows a random one of `loadingSprites`
    std::vector<std::shared_ptr<Picture>> loadingSprites;
    Ref<Object> btnSkip, btnLeave;
    EventList onHide;
    float animTime = 0.2f; // seconds from `onHide` until the screen is uncovered

    void StartLoading();
    void ShowCustomLoadingText(const std::string& text); // replaces the percentage
    void EndCustomLoadingText() { isCustomText = false; }
    void ShowCustomLoadingTextWithSkipButton(const std::string& text, Callback<> onSkip, bool endOnSkip);
    void OfferToSkipDownload(const std::string& text, Callback<> then); // warns the player before it calls `then`
    void OnClickSkip();
    // Shows a button for players who don't want to wait for a server any longer. The Back key has the same effect.
    void OfferToLeave(Callback<> then);
    void EndOfferToLeave();
    void OnClickLeave();
    void EndLoading();

protected:
    void Wake() override;
    void Step() override;

private:
    Routine EndRoutine();
    void Switch(bool isShown);

    LoadingPercent progress;
    StuckLoadingDetector watch;
    bool isCustomText = false;
    std::string defaultFont;
    Callback<> OnSkip, onLeave;
    bool endOnSkip = true;
    std::string skipQuestion; // asked by OfferToSkipDownload, in a dialog that closes when loading ends
    Routine ending;

    FIELDS(SceneLoading, Component, loadingText, bg, content, loadingImage, loadingSprites, btnSkip, btnLeave, onHide,
           animTime)
    OPERATIONS(OnClickSkip, OnClickLeave, EndLoading)
};

}
