#pragma once
#include "engine/ui/controls.h"
#include "game/ui/loading/loading_percent.h"
#include "game/ui/loading/loading_watch.h"

namespace turnsong {
using namespace engine;

// Covers the screen while scenes change and songs are made ready. Who starts it ends it, maybe in the next scene.
class SceneLoading : public Component {
public:
    static SceneLoading& Instance();

    // ---- set in the template
    Ref<Label> loadingText;
    Ref<Object> bg, content;
    Ref<Image> loadingImage; // shows one of the pictures each time
    std::vector<std::shared_ptr<Picture>> loadingSprites;
    Ref<Object> btnSkip, btnLeave;
    EventList onHide;
    float animTime = 0.2f; // seconds from then until it is hidden

    void StartLoading();
    void ShowCustomLoadingText(const std::string& text); // instead of the percentage
    void EndCustomLoadingText() { isCustomText = false; }
    void ShowCustomLoadingTextWithSkipButton(const std::string& text, Callback<> onSkip, bool endOnSkip);
    void OfferToSkipDownload(const std::string& text, Callback<> then); // once he has read what he would miss
    void OnClickSkip();
    void OfferToLeave(Callback<> then); // while the player waits for a server; the Back key leaves, too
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
    LoadingWatch watch;
    bool isCustomText = false;
    std::string defaultFont;
    Callback<> OnSkip, onLeave;
    bool endOnSkip = true;
    std::string skipQuestion; // that is or was asked
    Routine ending;

    FIELDS(SceneLoading, Component, loadingText, bg, content, loadingImage, loadingSprites, btnSkip, btnLeave, onHide,
           animTime)
    OPERATIONS(OnClickSkip, OnClickLeave, EndLoading)
};

}
