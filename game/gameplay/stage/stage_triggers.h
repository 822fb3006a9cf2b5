#pragma once
#include "engine/sound/sound.h"
#include "engine/store/text_asset.h"
#include "game/ui/widgets/logic_trigger.h"
#include <optional>

namespace engine {
class Animator;
class Label;
}

// Small components for stages and other screens.
namespace turnsong {

// Fires triggers when a key is pressed.
class ButtonTrigger : public Component {
public:
    // set in the scene
    std::vector<Ref<DoTrigger>> listTrigger;
    int key = 'a'; // character code of the lower-case letter

protected:
    void Step() override;

    FIELDS(ButtonTrigger, Component, listTrigger, key)
};

enum class QualityLevel { VeryLow, Low, Normal, High };
NAMED_VALUES(QualityLevel, VeryLow, Low, Normal, High)

// Fires at the start if the player has chosen one of its quality levels.
class QualityTrigger : public LogicTrigger {
public:
    std::vector<QualityLevel> qualityLevels;

protected:
    void Start() override;

    FIELDS(QualityTrigger, LogicTrigger, qualityLevels)
};

// Plays animations from their beginning: all, or some that are chosen at random each time. Inactive objects are
// activated.
class AnimationClipTrigger : public DoTrigger {
public:
    std::vector<Ref<Animator>> animations;
    int numAnimationRandom = 0; // 0 for all

    void Trigger() override;

    FIELDS(AnimationClipTrigger, DoTrigger, animations, numAnimationRandom)
};

class PlaySoundTrigger : public DoTrigger {
public:
    std::vector<std::shared_ptr<Sound>> listAudioClip; // all are played at the same time

    void Trigger() override;

    FIELDS(PlaySoundTrigger, DoTrigger, listAudioClip)
};

// Shows a text piece by piece, to a beat. Each "--" in the file begins a new line of the text. If it is at the
// beginning of a line of the file, it begins a new block, which replaces the text so far. "++" separates variants of a
// block, of which one is chosen at random. At the end the object is destroyed.
class SetUITextFromFile : public Component {
public:
    // set in the template
    Ref<Label> uiText;
    std::shared_ptr<TextAsset> textFile; // in English; each line is translated by itself
    std::vector<float> textDisplayBeat{3, 1, 2, 1, 1, 2, 1, 1, 1, 1, 1, 1}; // beats until the next line; used in turn
    float bpm = 103;

    void OnClick(); // shows the next block

    std::vector<std::string> blocks;
    int blockIndex = 0;

protected:
    void Start() override;

private:
    Routine ShowBlocksRoutine();
    std::vector<std::string> LinesOf(const std::string& block) const;

    FIELDS(SetUITextFromFile, Component, uiText, textFile, textDisplayBeat, bpm)
    OPERATIONS(OnClick)
};

enum class ScreenAnchor {
    TOP_LEFT,
    TOP_CENTER,
    TOP_RIGHT,
    MIDDLE_LEFT,
    MIDDLE_CENTER,
    MIDDLE_RIGHT,
    BOTTOM_LEFT,
    BOTTOM_CENTER,
    BOTTOM_RIGHT
};
NAMED_VALUES(ScreenAnchor, TOP_LEFT, TOP_CENTER, TOP_RIGHT, MIDDLE_LEFT, MIDDLE_CENTER, MIDDLE_RIGHT, BOTTOM_LEFT,
             BOTTOM_CENTER, BOTTOM_RIGHT)

// Keeps a part of the stage at an edge or a corner of the stage camera's view. The running game updates it when it has
// fitted its cameras to the screen.
class WorldObjectPositionController : public Component {
public:
    // set in the template
    ScreenAnchor anchor = ScreenAnchor::MIDDLE_CENTER;
    Vec3 offsetPosition; // how far the object is to the left of the edge, and below it

    // Called for all parts of a new stage, before it is scaled to fit the screen. This can't be done in Wake, which comes
    // too late for parts that are inactive at first.
    void RememberStart();
    void OnUpdatePosition();
    void SetOffsetPosition(Vec3 offset) { offsetPosition = offset; }

private:
    std::optional<Vec3> startPosition; // in the world

    FIELDS(WorldObjectPositionController, Component, anchor, offsetPosition)
    OPERATIONS(OnUpdatePosition)
};

}
