#pragma once
#include "engine/draw/polygon.h"
#include <functional>

namespace engine {

constexpr int CELL = 32; // pixels, of the grid that a picture is cut along

// Cells side by side in which something is seen, and where they lie now.
struct InkRun {
    int top, left, right; // within the picture, in cells
    int x = 0, y = 0;     // pixels, of the first cell
    bool isPlain = false; // the same from left to right: a single column of pixels stands for all
};

// How a picture was packed. Without runs it is whole.
struct Packing {
    std::vector<InkRun> runs; // row by row
    Vec2 cells;               // of the picture; the last ones may be cut off
    Vec2 size;                // of what was packed, in pixels
};

// Keeps what is seen of a picture, side by side and each run with the pixels around it, so that the rest takes no memory.
// What is given may be given back: little would be saved then.
SDL_Surface* Pack(SDL_Surface* picture, Packing&);

// Hands on all parts of a shape that have ink, with their places in what was packed.
void ForEachInked(const Packing&, std::span<const SDL_Vertex> shape,
                  const std::function<void(std::span<const SDL_Vertex>)>& take);

}
