#pragma once
#include <exception>
#include <string>

namespace engine {

// What the player reads when the program can't go on. When the memory is full, it is said even if a thread or a library
// falls over that.
struct LastWord {
    std::string ofFullMemory;
    bool isShown = false; // in a window, too
};
inline LastWord lastWord;

void MindFullMemory(); // once, when the program begins
void SayLast(const std::exception&);

}
