#pragma once
#include "engine/scene/template.h"
#include "game/core/objects/image_animate.h"

namespace turnsong {

// A note skin: receptors and notes that belong together.
class NoteThemeData : public Component {
public:
    TemplateWith<"TapAreaController"> tapArea;
    TemplateWith<"BoxBase"> shortNote, longNote;

    bool IsWhole() const { return tapArea && shortNote && longNote; }

    FIELDS(NoteThemeData, Component, tapArea, shortNote, longNote)
};

// The colours that the player has chosen for the lanes of a note skin.
std::vector<Color> LaneColors(const std::string& skin);

struct SpriteListData {
    Pictures sprites;

    FIELDS(SpriteListData, NoBase, sprites)
};

// Animated pictures for a BoxBase on the same object, one list for each lane. The note's parts that have an
// ImageAnimate show these instead of the still pictures in the BoxBase's list of the same name.
class NoteSpriteList : public Component {
public:
    std::vector<SpriteListData> iconSpriteList, iconSpriteListOpponent;
    std::vector<SpriteListData> lineSpriteList, lineSpriteListOpponent;
    std::vector<SpriteListData> lineEndSpriteList, lineEndSpriteListOpponent;

    FIELDS(NoteSpriteList, Component, iconSpriteList, iconSpriteListOpponent, lineSpriteList, lineSpriteListOpponent,
           lineEndSpriteList, lineEndSpriteListOpponent)
};

}
