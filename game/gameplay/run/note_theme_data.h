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

// A skin's tint on each lane, as the player likes it.
std::vector<Color> LaneColors(const std::string& skin);

struct SpriteListData {
    Pictures sprites;

    FIELDS(SpriteListData, NoBase, sprites)
};

// Beside a BoxBase: what its parts show in turn, for each lane, as far as they have an ImageAnimate. It stands for the
// note's still pictures of the same name.
class NoteSpriteList : public Component {
public:
    std::vector<SpriteListData> iconSpriteList, iconSpriteListOpponent;
    std::vector<SpriteListData> lineSpriteList, lineSpriteListOpponent;
    std::vector<SpriteListData> lineEndSpriteList, lineEndSpriteListOpponent;

    FIELDS(NoteSpriteList, Component, iconSpriteList, iconSpriteListOpponent, lineSpriteList, lineSpriteListOpponent,
           lineEndSpriteList, lineEndSpriteListOpponent)
};

}
