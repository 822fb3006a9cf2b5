#pragma once
#include "engine/draw/font.h"

namespace engine {

// Rasterises all pictures and letters that a scene can show, at the sizes that they will have, before they are first
// drawn. Finds them by itself, even on inactive objects, and in all templates and other assets to which the fields of
// components refer.
class PicturePreloader {
public:
    void Find(const Object& tree);      // finds everything, at the sizes at which the cameras show it now
    void FindShown(const Object& tree); // finds only what is already visible
    bool Continue();                    // rasterises as many as a frame has time for; returns true once all are ready

    std::vector<PictureSize> pictures;

private:
    class Finder;
    struct Text {
        TextLayout letters;
        float pixels; // screen pixels per unit
    };
    std::vector<Text> texts;
};

}
