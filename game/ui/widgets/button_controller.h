#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// What the game's buttons do at a click: a sound, a pulse, maybe a blink of what lies on them, then what the button's
// `onClick` lists, and a link. It sits beside the Button.
class ButtonController : public Component {
public:
    // ---- set in the scene
    std::string soundName = "clickText"; // empty: none
    bool isVibrate = false;

    std::string url;                 // a web address; the next two know a newer one, the last first
    std::string gameConfigNameUrl;   // a text of GameConfig
    std::string remoteConfigNameUrl; // a remote value

    bool isBlinking = false;
    float timeBlink = 0.1f, totalTimeBlink = 0.5f; // seconds of one blink, and of all
    float delayTimeBlink = 0.25f;                  // seconds from then to what the click does
    Ref<Object> blinkTransform;                    // its children blink; none: those of the button

protected:
    void Wake() override;

private:
    void HandleClick();
    void FindUrl();
    static Routine BlinkRoutine(Ref<ButtonController>);
    void Finish();

    EventList onClickEvent; // what a scene lists here joins the button's own list

    FIELDS(ButtonController, Component, soundName, isVibrate, onClickEvent, url, gameConfigNameUrl, remoteConfigNameUrl,
           isBlinking, timeBlink, totalTimeBlink, delayTimeBlink, blinkTransform)
    NEEDS(Button)
};

// A marker of something new: gone for good once it was clicked.
class OneTimeClick : public Component {
public:
    std::string key; // of the settings; none: the object's name

    void Click();
    void ResetClick(); // it is there again when the scene is opened next

protected:
    void Start() override;

private:
    FIELDS(OneTimeClick, Component, key)
    OPERATIONS(Click, ResetClick)
};

}
