#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// Effects for a Button on the same object. A click plays a sound and may vibrate and blink; then the button's `onClick`
// is called, and `url` is opened.
class ButtonController : public Component {
public:
    // ---- set in the scene
    std::string soundName = "clickText"; // empty for none
    bool isVibrate = false;

    std::string url;                 // a web address that a click opens
    std::string gameConfigNameUrl;   // name of a text in GameConfig that replaces `url`
    std::string remoteConfigNameUrl; // name of a remote value that replaces both of them

    bool isBlinking = false;
    float timeBlink = 0.1f, totalTimeBlink = 0.5f; // seconds per hidden or visible phase, and of the whole animation
    float delayTimeBlink = 0.25f;                  // seconds between blinking and the effect of the click
    Ref<Object> blinkTransform;                    // its children blink; if null, those of the button

protected:
    void Wake() override;

private:
    void HandleClick();
    void FindUrl();
    static Routine BlinkRoutine(Ref<ButtonController>);
    void Finish();

    EventList onClickEvent; // set in the scene, and added to the button's `onClick`

    FIELDS(ButtonController, Component, soundName, isVibrate, onClickEvent, url, gameConfigNameUrl, remoteConfigNameUrl,
           isBlinking, timeBlink, totalTimeBlink, delayTimeBlink, blinkTransform)
    NEEDS(Button)
};

// A marker for something new. Once it was clicked, it never appears again.
class OneTimeClick : public Component {
public:
    std::string key; // key in the settings; if empty, the object's name

    void Click();
    void ResetClick(); // shows the marker again when the scene is opened next

protected:
    void Start() override;

private:
    FIELDS(OneTimeClick, Component, key)
    OPERATIONS(Click, ResetClick)
};

}
