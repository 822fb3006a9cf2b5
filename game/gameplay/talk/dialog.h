#pragma once
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/sound/sound.h"
#include "engine/store/text_asset.h"
#include "engine/ui/controls.h"
#include "game/gameplay/talk/dialog_script.h"

namespace turnsong {

// Singers who talk, in a box that turns to whoever speaks and types his words. The player reads on with a touch: the
// first one completes a line that is still typed, except the last, which it ends.
//
// A box plays one script. When it is over the box switches itself off, and then tells who opened it; so it does when it
// is closed from outside, or there is nothing to say.
class Dialog : public Component {
public:
    using Clip = std::shared_ptr<Sound>;

    // ---- set in the template
    Ref<Object> opPlayer, myPlayer; // portraits of the two sides; without them the first of the list
    bool isUseCustomCharacter = false;
    std::vector<Ref<Object>> listCustomPlayer;       // portraits named like the speakers, for that case
    std::vector<Ref<Object>> listCustomPlayerBefore; // portraits beside the line before
    Ref<Label> dialogText, dialogTextBefore;
    std::string dialogTextId;                                    // its script, below maps/
    std::shared_ptr<TextAsset> dialogTextAsset;                  // or this one
    std::vector<std::shared_ptr<TextAsset>> listDialogTextAsset; // or one for each language
    bool isRandomText = false;                                   // says only one line of it
    std::vector<Clip> listCustomSound;                           // voices that a script can name
    Clip opPlayerSound, myPlayerSound, defaultPlayerSound;
    Clip dialogCloseSound;      // when somebody else begins to speak
    bool autoRun = false;       // goes on by itself
    Ref<Animator> animBoxState; // of the box: "-open" when it turns, "center--open" to one in the middle
    Ref<Object> touchToGoOn;    // shown to who doesn't know that the talk waits for him

    void Load(const std::string& textId, Callback<> then = {}); // the script's path, if the box has none of its own
    void Advance();
    void End();
    void OnSkip();   // a touch
    void SayAgain(); // the whole line, with a nod

    Clip GetSound(const std::string& name) const;
    void AddSound(Clip);
    Object* GetCurrentPlayer(); // the portrait of who speaks

protected:
    void Step() override;
    void Disable() override { End(); }

private:
    std::shared_ptr<TextAsset> FindScript(const std::string& textId) const;
    const DialogLine& Line() const { return lines[std::size_t(lineIndex)]; }
    bool IsPlayerSpeaking() const { return Line().portrait == "bf"; }
    void ShowPrevious();
    void ShowLine(bool isNewSpeaker, bool isNewState);
    void ShowPortrait();
    void Type();
    void StartVoice();
    void TurnBox(bool isNewSpeaker, bool isNewState);
    void OnTypingComplete();

    std::vector<DialogLine> lines;
    int lineIndex = -1;
    std::string shownText; // of this line, in the player's language
    Callback<> onEnd;
    Tween typing, voice;
    Routine goingOn; // by itself, once the line was read, or to a plainer hint

    FIELDS(Dialog, Component, opPlayer, myPlayer, isUseCustomCharacter, listCustomPlayer, listCustomPlayerBefore,
           dialogText, dialogTextBefore, dialogTextId, dialogTextAsset, listDialogTextAsset, isRandomText,
           listCustomSound, opPlayerSound, myPlayerSound, defaultPlayerSound, dialogCloseSound, autoRun, animBoxState,
           touchToGoOn)
    OPERATIONS(Advance, End, OnSkip)
};

}
