#pragma once
#include "engine/sound/sound.h"
#include "engine/store/text_asset.h"
#include "game/ui/widgets/logic_trigger.h"

namespace engine {
class Animator;
class Label;
}

// Small parts that make things happen on a stage, or on any screen.
namespace turnsong {

// Sets triggers off when a key goes down.
class ButtonTrigger : public Component {
public:
    // set in the scene
    std::vector<Ref<DoTrigger>> listTrigger;
    int key = 'a'; // as its letter is numbered; small ones for both

protected:
    void Step() override;

    FIELDS(ButtonTrigger, Component, listTrigger, key)
};

enum class QualityLevel { VeryLow, Low, Normal, High };
NAMED_VALUES(QualityLevel, VeryLow, Low, Normal, High)

// Sets itself off at the start, where the player has chosen one of its levels.
class QualityTrigger : public LogicTrigger {
public:
    std::vector<QualityLevel> qualityLevels;

protected:
    void Start() override;

    FIELDS(QualityTrigger, LogicTrigger, qualityLevels)
};

// Plays animations from their beginning: all, or some that are drawn anew each time. They may wait switched off.
class AnimationClipTrigger : public DoTrigger {
public:
    std::vector<Ref<Animator>> animations;
    int numAnimationRandom = 0; // 0: all

    void Trigger() override;

    FIELDS(AnimationClipTrigger, DoTrigger, animations, numAnimationRandom)
};

class PlaySoundTrigger : public DoTrigger {
public:
    std::vector<std::shared_ptr<Sound>> listAudioClip; // all at once

    void Trigger() override;

    FIELDS(PlaySoundTrigger, DoTrigger, listAudioClip)
};

// Shows a text line by line, in the rhythm of a beat. Lines begin with "--"; one that does so in the file itself begins a new
// block, which clears the text. Of what "++" parts within a block, one is drawn. At the end its object goes.
class SetUITextFromFile : public Component {
public:
    // set in the scene
    Ref<Label> uiText;
    std::shared_ptr<TextAsset> textFile;                                    // English, line by line
    std::vector<float> textDisplayBeat{3, 1, 2, 1, 1, 2, 1, 1, 1, 1, 1, 1}; // that each line stays alone, in turn
    float bpm = 103;

    void OnClick(); // on to the next block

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

// Keeps a part of the stage at an edge or a corner of what the stage's camera sees. The run places it when its cameras fit
// the screen.
class WorldObjectPositionController : public Component {
public:
    // set in the scene
    ScreenAnchor anchor = ScreenAnchor::MIDDLE_CENTER;
    Vec3 offsetPosition; // to the left of that point, and below it

    void OnUpdatePosition();
    void SetOffsetPosition(Vec3 offset) { offsetPosition = offset; }

protected:
    void Wake() override { startPosition = object->WorldPosition(); }

private:
    Vec3 startPosition;

    FIELDS(WorldObjectPositionController, Component, anchor, offsetPosition)
    OPERATIONS(OnUpdatePosition)
};

}
