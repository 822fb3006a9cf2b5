#include "engine/device/placeholder/placeholder_ads.h"
#include "engine/base/service.h"
#include "engine/scene/game.h"
#include "engine/scene/template.h"
#include "engine/ui/controls.h"

namespace engine {

namespace {

constexpr char SCREEN[] = R"({"name": "ad", "Canvas": {"sortingOrder": 30000}, "children": [
    {"name": "cover", "RectArea": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]},
     "Image": {"color": "#20242c"}, "TouchArea": {}},
    {"name": "text", "RectArea": {"anchoredPosition": [0, 200], "sizeDelta": [560, 200]},
     "Label": {"text": "An ad would be here.\nHow does it end?"}}]})";

constexpr char BUTTON[] = R"({"name": "button", "RectArea": {"sizeDelta": [360, 90]},
    "Image": {"color": "#3d6fd9"}, "Button": {}, "children": [
        {"name": "text", "RectArea": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]}, "Label": {}}]})";

// As high as BANNER_HEIGHT.
constexpr char BANNER[] = R"({"name": "ad banner", "Canvas": {"sortingOrder": 29000}, "children": [
    {"name": "strip", "RectArea": {"anchorMin": [0, 0], "anchorMax": [1, 0], "pivot": [0.5, 0], "sizeDelta": [0, 90]},
     "Image": {"color": "#20242c"}, "TouchArea": {}, "children": [
        {"name": "text", "RectArea": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]},
         "Label": {"text": "An ad would be here"}}]}]})";

Object& Put(const char* json, Object& parent) { return *parent.Add(ReadObject(json, "the place of an ad")); }

struct Choice {
    AdEnd end;
    const char* text;
};

std::vector<Choice> ChoicesOf(AdKind kind) {
    if (kind == AdKind::Rewarded || kind == AdKind::RewardedInterstitial)
        return {{AdEnd::Earned, "Watched to the end"}, {AdEnd::Skipped, "Left early"}, {AdEnd::Failed, "It fails"}};
    return {{AdEnd::Closed, "Closed"}, {AdEnd::Failed, "It fails"}};
}

}

void PlaceholderAds::Show(AdKind kind, Callback<AdEnd> onEnd) {
    Object& root = The<Game>().root;
    if (kind == AdKind::Banner) {
        if (!banner) banner = &Put(BANNER, root);
        The<Game>().StartRoutine([](Callback<AdEnd> told) -> Routine {
            co_yield NextFrame();
            told(AdEnd::Closed);
        }(std::move(onEnd)));
        return;
    }
    Object& screen = Put(SCREEN, root);
    float y = 0;
    for (const Choice& choice : ChoicesOf(kind)) {
        Object& button = Put(BUTTON, screen);
        button.name = choice.text;
        button.Get<RectArea>()->anchoredPosition.y = y -= 110;
        button.Child("text")->Get<Label>()->text = choice.text;
        button.Get<Button>()->onClick.Add(nullptr, [&screen, onEnd, end = choice.end] {
            screen.Destroy();
            onEnd(end);
        });
    }
}

void PlaceholderAds::HideBanner() {
    if (banner) banner->Destroy();
}

float PlaceholderAds::BannerHeight() const { return banner ? BANNER_HEIGHT : 0; }

}
