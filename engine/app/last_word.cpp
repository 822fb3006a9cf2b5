#include "engine/app/last_word.h"
#include "engine/base/memory.h"
#include "engine/base/text.h"
#include <SDL.h>
#include <csignal>
#include <cstdio>
#include <new>
#include <unistd.h>

namespace engine {

static std::terminate_handler usualEnd;
static struct sigaction usualSegfault, usualAbort;

static void Say(const std::string& text) {
    std::fprintf(stderr, "%s\n", text.c_str());
    if (lastWord.isShown) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Turnsong", text.c_str(), nullptr);
}

void SayLast(const std::exception& error) {
    const bool isMemoryFull = IsMemoryFull() || dynamic_cast<const std::bad_alloc*>(&error);
    Say(isMemoryFull ? lastWord.ofFullMemory : Format("Turnsong can't go on: {}", error.what()));
}

// The terminate handler, for a thread that throws std::bad_alloc.
static void EndThread() {
    if (!IsMemoryFull()) usualEnd();
    Say(lastWord.ofFullMemory);
    std::_Exit(1);
}

// A signal handler, for a library that crashes because the memory is full: a graphics driver, for example. Only the
// simplest calls still work here.
static void SayInHaste(int signal) {
    const auto say = [](std::string_view text) { return write(STDERR_FILENO, text.data(), text.size()) >= 0; };
    if (IsMemoryFull() && say(lastWord.ofFullMemory)) say("\n");
    sigaction(signal, signal == SIGABRT ? &usualAbort : &usualSegfault, nullptr); // the program then ends as usual
}

// Some parts of SDL crash if they get no memory. So this frees some, and tries again.
template<class Allocate> static void* Insist(std::size_t bytes, Allocate allocate) {
    void* got = allocate();
    return got || bytes == 0 || !MakeRoom(bytes) ? got : allocate();
}

static void GuardLibrary() {
    SDL_SetMemoryFunctions(
        [](std::size_t size) { return Insist(size, [=] { return std::malloc(size); }); },
        [](std::size_t count, std::size_t size) {
            return Insist(count * size, [=] { return std::calloc(count, size); });
        },
        [](void* old, std::size_t size) { return Insist(size, [=] { return std::realloc(old, size); }); }, std::free);
}

void MindFullMemory() {
    ReserveMemory();
    GuardLibrary();
    usualEnd = std::set_terminate(EndThread);
    struct sigaction last{};
    last.sa_handler = SayInHaste;
    sigaction(SIGABRT, &last, &usualAbort);
    sigaction(SIGSEGV, &last, &usualSegfault);
}

}
