#pragma once
#include <exception>
#include <string>

namespace engine {

// The message that the player gets when the program can't continue. If the memory is full, it appears even if a thread
// or a library crashes because of that.
struct LastWord {
    std::string ofFullMemory;
    bool isShown = false; // shown in a message box, too, not only on standard error
};
inline LastWord lastWord;

void MindFullMemory(); // call once, when the program starts
void SayLast(const std::exception&);

}
