#pragma once
#include <cstddef>

namespace engine {

// A full memory ends the game in order: a reserve lets the frame go on to its end, where App throws std::bad_alloc. What is
// large can be refused instead, as a file that can't be read is: assets, and all that is done beside the game.
void ReserveMemory();    // once, when the program begins
bool HasMemoryRunOut();  // the reserve is in use, and nothing else shall begin
bool IsMemoryFull();     // asked once a frame, and by signal handlers
bool WasMemoryRefused(); // since this was last asked

// For libraries that don't look, or only tell: throw std::bad_alloc.
void NeedRoom(std::size_t bytes = 0); // 0: as much as nothing can go on without
template<class T> T* Made(T* thing);  // none: there was no memory for it

// For a library's own allocations: whether to try again.
bool MakeRoom(std::size_t bytes);

// While it lives, what this thread asks for can be refused.
class Refusable {
public:
    Refusable();
    ~Refusable();
    Refusable(const Refusable&) = delete;
    Refusable& operator=(const Refusable&) = delete;

private:
    const bool wasRefusable;
};

[[noreturn]] void ThrowNoMemory();

template<class T> T* Made(T* thing) {
    if (!thing) ThrowNoMemory();
    return thing;
}

}
