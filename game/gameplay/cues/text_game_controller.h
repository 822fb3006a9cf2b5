#pragma once
#include "game/core/objects/image_animate.h"
#include "game/core/singleton.h"
#include "game/gameplay/run/on_tap_sprite.h"
#include "game/ui/widgets/time_count_down.h"

namespace engine {
class Label;
}

namespace turnsong {

// Possible words, and the time that the player has for one of them.
struct TextGameTextList {
    float time = 0;    // seconds
    float percent = 0; // how often it is chosen, compared with the other lists
    std::vector<std::string> listText;

    FIELDS(TextGameTextList, NoBase, time, percent, listText)
};

// A word game during a song: the letters of a word appear in random order, and the player has to tap them in the right
// order before time runs out. One wrong letter ends the game. The stage's events decide what follows.
//
// The first child is the panel with the letters. The word game pauses with the song, and ends with it at the latest.
class TextGameController : public TheOne<TextGameController> {
public:
    // ---- set in the stage
    std::vector<TextGameTextList> dataConfig;
    Ref<TimeCountDown> timeCountDown; // inside the panel, so that it stops when the panel closes
    // Pictures of the letters. Their names begin with the letter, or with 1QUESTION for "?".
    std::vector<std::shared_ptr<Picture>> missingAlphaBet;
    std::vector<Ref<ImageAnimate>> missingTextList; // show the word; the first child of each covers its letter
    std::vector<Ref<Label>> textList; // the letters to tap, each with an OnTapSprite that calls OnTapSpriteDown
    EventList onTrueText, onWrongText, onCompleteText, onOutOfTime, onClose;

    void Play(int maxTime); // chooses a word with a time limit of up to `maxTime` seconds
    void Close();
    void OnTapSpriteDown(Ref<Object> letter);

    std::string currentText = "TEST";
    int letterIndex = 0; // index of the next letter to tap
    int timeLimit = 0;   // seconds

protected:
    void Start() override;
    void Step() override;

private:
    std::string RandomText(float maxTime);
    Pictures PicturesOf(char32_t letter) const;
    void ShowLetters();
    void CountDown(float seconds);
    Object* Panel() const { return object->children.empty() ? nullptr : object->children[0].get(); }

    bool isWaiting = false; // the countdown is stopped until the song continues

    FIELDS(TextGameController, Component, dataConfig, timeCountDown, missingAlphaBet, missingTextList, textList,
           onTrueText, onWrongText, onCompleteText, onOutOfTime, onClose)
    OPERATIONS(Play, Close, OnTapSpriteDown)
};

}
