#pragma once
#include "engine/draw/polygon.h"
#include <functional>

namespace engine {

constexpr int CELL = 32; // pixels; side of the square cells into which pictures are divided

// Adjacent cells in a row that aren't fully transparent, and their position in the packed picture.
struct InkRun {
    int top, left, right; // in the original picture, in cells; `right` is the first cell after the run
    int x = 0, y = 0;     // upper left corner of the first cell in the packed picture, in pixels
    bool isPlain = false; // all columns of pixels are equal, so only one is stored
};

// How a picture was packed. If there are no runs, it is drawn as a whole.
struct Packing {
    std::vector<InkRun> runs; // row by row
    Vec2 cells;               // size of the original picture, in cells; can be fractional
    Vec2 size;                // size of the packed picture, in pixels
};

// Saves the memory of transparent areas: copies all runs, each with a border of one pixel, to a smaller picture and
// frees the original. Returns the original if that would save little.
SDL_Surface* Pack(SDL_Surface* picture, Packing&);

// Calls `take` for each part of a shape that isn't fully transparent, with texture coordinates of the packed picture.
void ForEachInked(const Packing&, std::span<const SDL_Vertex> shape,
                  const std::function<void(std::span<const SDL_Vertex>)>& take);

}
