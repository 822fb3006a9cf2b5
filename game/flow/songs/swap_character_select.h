#pragma once
#include "engine/ui/controls.h"
#include "game/catalogue/song.h"

namespace turnsong {

// Return the face of the singer on each side: the singer whom the player has chosen in the wardrobe, or the song's own.
std::shared_ptr<Picture> FaceOfPlayer(const Song&);
std::shared_ptr<Picture> FaceOfOpponent(const Song&);

// Lets the player choose a side of the song: their own or, once it is unlocked by an advert, the opponent's.
class SwapCharacterSelect : public Component {
public:
    // set in the template
    Ref<Image> char1Image, char2Image;
    Ref<Object> gSelect1, gSelect2; // mark the selected side
    Ref<Object> gLockChar2;

    bool isSwapCharacter = false; // the player sings the opponent's part

    void Init(SongPtr);
    void SelectChar1() { Select(false); }
    void SelectChar2();
    void SwapCharacter();

protected:
    void Wake() override;

private:
    void ShowFaces();
    void Select(bool isSwapped);
    void Unlock(const SongPtr&);

    SongPtr song;

    FIELDS(SwapCharacterSelect, Component, char1Image, char2Image, gSelect1, gSelect2, gLockChar2)
    OPERATIONS(SelectChar1, SelectChar2, SwapCharacter)
};

}
