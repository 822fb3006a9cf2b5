#pragma once
#include "engine/draw/font.h"

namespace engine {

// Makes all pictures and letters that a scene can show, at the sizes that they will have, before they are seen. Nobody has
// to list them: what is switched off counts as well, and so does whatever the fields of components lead to, through
// templates and other assets.
class PicturesAhead {
public:
    void Find(const Object& tree);      // as large as its cameras show it now
    void FindShown(const Object& tree); // only what is seen already
    bool Make();                        // as many as a frame has time for. True: all are there

    std::vector<PictureSize> pictures;

private:
    class Finder;
    struct Text {
        TextLayout letters;
        float pixels; // of a unit
    };
    std::vector<Text> texts;
};

}
