#pragma once
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/sound/sound.h"
#include "engine/store/text_asset.h"
#include "engine/ui/controls.h"
#include "game/gameplay/talk/dialog_script.h"

namespace turnsong {

// A dialogue between singers, in a speech box that turns to the speaker and types out the text. A touch shows the next
// line, or completes the current one if it is still being typed. On the last line every touch ends the dialogue.
//
// Each box plays one script. At the end it deactivates itself, and then calls onEnd once. This also happens if the box
// is deactivated from outside, or if the script is empty.
class Dialog : public Component {
public:
    using Clip = std::shared_ptr<Sound>;

    // ---- set in the template
    Ref<Object> opPlayer, myPlayer; // portraits of the two sides; if null, the first of listCustomPlayer
    bool isUseCustomCharacter = false;
    std::vector<Ref<Object>> listCustomPlayer;       // for isUseCustomCharacter: portraits, named after their speakers
    std::vector<Ref<Object>> listCustomPlayerBefore; // the same for dialogTextBefore, which shows the previous line
    Ref<Label> dialogText, dialogTextBefore;
    std::string dialogTextId;                   // path of its script, below maps/
    std::shared_ptr<TextAsset> dialogTextAsset; // used if there is no script for the player's language
    // A script for each language, in the order of LANGUAGES_CODE. Preferred to dialogTextId and dialogTextAsset.
    std::vector<std::shared_ptr<TextAsset>> listDialogTextAsset;
    bool isRandomText = false;         // shows only one line of the script, chosen at random
    std::vector<Clip> listCustomSound; // voices that a line of the script can choose by name
    Clip opPlayerSound, myPlayerSound, defaultPlayerSound;
    Clip dialogCloseSound; // played when the speaker changes
    bool autoRun = false;  // shows the next line without a touch, after a while
    // Animates the box. Its triggers are the names of box states, followed by "-open" when the speaker changes, and
    // preceded by "center-" if the speaker stands in the middle.
    Ref<Animator> animBoxState;
    Ref<Object> touchToGoOn; // a hint that is shown if the player doesn't touch the screen for a while

    Callback<> onEnd;

    void Load(const std::string& textId); // `textId` is the script's path, unless dialogTextId is set
    void Advance();
    void End();
    void OnSkip();   // called on a touch
    void SayAgain(); // immediately shows the whole line, and repeats the box's opening animation

    Clip GetSound(const std::string& name) const;
    void AddSound(Clip);
    Object* GetCurrentPlayer(); // the speaker's portrait

protected:
    void Step() override;
    void Disable() override { End(); }

private:
    std::shared_ptr<TextAsset> FindScript(const std::string& path) const;
    void LogUnknown(const char* field, const std::string& value) const;
    const DialogLine& Line() const { return lines[std::size_t(lineIndex)]; }
    bool IsPlayerSpeaking() const { return Line().portrait == "bf"; }
    void ShowPrevious();
    void ShowLine(bool isNewSpeaker, bool isNewState);
    void ShowPortrait();
    void Type();
    void StartVoice();
    void TurnBox(bool isNewSpeaker, bool isNewState);
    void OnTypingComplete();

    std::shared_ptr<TextAsset> script;
    std::vector<DialogLine> lines;
    int lineIndex = -1;
    std::string shownText; // the current line in the player's language
    Tween typing, voice;
    Routine goingOn; // timer that shows the next line if autoRun is set, and otherwise touchToGoOn

    FIELDS(Dialog, Component, opPlayer, myPlayer, isUseCustomCharacter, listCustomPlayer, listCustomPlayerBefore,
           dialogText, dialogTextBefore, dialogTextId, dialogTextAsset, listDialogTextAsset, isRandomText,
           listCustomSound, opPlayerSound, myPlayerSound, defaultPlayerSound, dialogCloseSound, autoRun, animBoxState,
           touchToGoOn)
    OPERATIONS(Load, Advance, End, OnSkip)
};

}
