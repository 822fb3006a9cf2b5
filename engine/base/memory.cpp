#include "engine/base/memory.h"
#include "engine/base/beside.h"
#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <malloc.h>
#include <new>
#include <sys/mman.h>
#include <utility>

namespace engine {

constexpr std::size_t RESERVE = 32 << 20;   // bytes: more than any frame takes
constexpr std::size_t LEAST_ROOM = 4 << 20; // bytes; with less, nothing can continue
// Bytes. Larger blocks return to the system as soon as they are freed, so that songs don't leave gaps in the heap.
constexpr int LARGE_BLOCK = 256 << 10;

static std::atomic<void*> reserve = nullptr;
static std::atomic<bool> isFull = false, wasRefused = false;
static thread_local bool isRefusable = false;

// Asks the system, because malloc may have just failed.
static bool HasRoom(std::size_t bytes) {
    void* room = mmap(nullptr, bytes, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    return room != MAP_FAILED && munmap(room, bytes) == 0;
}

static bool GiveReserve() {
    void* kept = reserve.exchange(nullptr);
    if (!kept) return false;
    isFull = true;
    std::free(kept);
    return true;
}

// Called when operator new fails. It doesn't get the size, but if there is still some room, the request was a large
// one.
static void MakeRoomOrThrow() {
    if ((isBeside || isRefusable) && !isFull && HasRoom(LEAST_ROOM)) wasRefused = true;
    else if (GiveReserve()) return;
    throw std::bad_alloc();
}

void ReserveMemory() {
    mallopt(M_ARENA_MAX, 2); // otherwise each thread claims 64 MB
    mallopt(M_MMAP_THRESHOLD, LARGE_BLOCK);
    reserve = std::malloc(RESERVE);
    std::set_new_handler(MakeRoomOrThrow);
}

bool HasMemoryRunOut() { return isFull; }
bool IsMemoryFull() { return isFull || !HasRoom(LEAST_ROOM); }
bool WasMemoryRefused() { return wasRefused.exchange(false); }

bool MakeRoom(std::size_t bytes) {
    const bool isRefused = (isBeside || isRefusable) && !isFull && bytes >= LEAST_ROOM;
    if (isRefused) wasRefused = true;
    return !isRefused && GiveReserve();
}

void ThrowNoMemory() {
    MakeRoomOrThrow();
    throw std::bad_alloc();
}

void NeedRoom(std::size_t bytes) {
    if (isFull || !HasRoom(std::max(bytes, LEAST_ROOM))) ThrowNoMemory();
}

Refusable::Refusable() : wasRefusable(std::exchange(isRefusable, true)) {}
Refusable::~Refusable() { isRefusable = wasRefusable; }

}
