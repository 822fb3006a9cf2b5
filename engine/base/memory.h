#pragma once
#include <cstddef>

namespace engine {

// If memory runs out, the game ends in an orderly way: a reserve is freed so that the frame can finish, and then App
// throws std::bad_alloc. Only large allocations for assets and on worker threads are refused instead: they fail like a
// file that can't be read, and the game continues.
void ReserveMemory();    // call once, when the program starts
bool HasMemoryRunOut();  // true once the reserve has been freed; then start nothing new
bool IsMemoryFull();     // also true if the system has hardly any left; called once a frame and by signal handlers
bool WasMemoryRefused(); // true if an allocation was refused since the last call

// For libraries that don't check their allocations, or only return null. Both throw std::bad_alloc.
void NeedRoom(std::size_t bytes = 0); // throws unless this much is free, and at least 4 MB
template<class T> T* Made(T* thing);  // returns its argument, and throws if that is null

// Call this when malloc has failed in a library. If it returns true, memory was freed, so try again.
bool MakeRoom(std::size_t bytes);

// While one exists, large allocations of this thread can be refused.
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
