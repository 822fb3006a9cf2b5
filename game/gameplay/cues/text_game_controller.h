#pragma once
#include "game/core/objects/image_animate.h"
#include "game/core/singleton.h"
#include "game/gameplay/run/on_tap_sprite.h"
#include "game/ui/widgets/time_count_down.h"

namespace engine {
class Label;
}

namespace turnsong {

// Words that can be asked for, and how long the player has.
struct TextGameTextList {
    float time = 0;    // seconds
    float percent = 0; // how often, compared with the other lists
    std::vector<std::string> listText;

    FIELDS(TextGameTextList, NoBase, time, percent, listText)
};

// Asks for a word over a running song: its letters lie there in disorder, and are to be tapped in order before the time is
// over. One wrong letter ends it. What follows from it is up to the stage, which listens to the events.
//
// The panel is the first child. It waits while the song is paused, and goes when the song is lost or left.
class TextGameController : public TheOne<TextGameController> {
public:
    // ---- set in the stage
    std::vector<TextGameTextList> dataConfig;
    Ref<TimeCountDown> timeCountDown;                      // lies on the panel, so that it ends with it
    std::vector<std::shared_ptr<Picture>> missingAlphaBet; // a letter's pictures begin with it, those of ? with 1QUESTION
    std::vector<Ref<ImageAnimate>> missingTextList;        // where the word stands; the first child covers a letter
    std::vector<Ref<Label>> textList;                      // the letters to tap, each with an OnTapSprite
    EventList onTrueText, onWrongText, onCompleteText, onOutOfTime, onClose;

    void Play(int maxTime); // seconds: a word that has no more time than that
    void Close();
    void OnTapSpriteDown(Ref<Object> letter); // one of them was touched

    std::string currentText = "TEST";
    int letterIndex = 0; // of the next letter to tap
    int timeLimit = 0;   // seconds

protected:
    void Start() override;
    void Step() override;

private:
    std::string RandomText(float maxTime);
    Pictures PicturesOf(char letter) const;
    void ShowLetters();
    void CountDown(float seconds);
    Object* Panel() const { return object->children.empty() ? nullptr : object->children[0].get(); }

    bool isWaiting = false; // for the song to go on

    FIELDS(TextGameController, Component, dataConfig, timeCountDown, missingAlphaBet, missingTextList, textList,
           onTrueText, onWrongText, onCompleteText, onOutOfTime, onClose)
    OPERATIONS(Play, Close, OnTapSpriteDown)
};

}
