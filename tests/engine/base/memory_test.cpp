#include "engine/base/memory.h"
#include <cstdlib>
#include <gtest/gtest.h>
#include <new>

using namespace engine;

constexpr std::size_t SMALL = 100, LARGE = 100 << 20; // bytes

static bool Throws() {
    try {
        ThrowNoMemory();
    } catch (const std::bad_alloc&) {
        return true;
    }
}

// Runs in a process of its own, because nothing resets the state "out of memory".
TEST(FullMemory, RefusesLargeAllocationsAndReleasesItsReserveOnce) {
    const auto run = [] {
        ReserveMemory();
        bool isRight = !IsMemoryFull();
        {
            const Refusable asset;
            isRight &= !MakeRoom(LARGE) && WasMemoryRefused() && !WasMemoryRefused() && !IsMemoryFull();
            isRight &= Throws() && WasMemoryRefused() && !IsMemoryFull();
            isRight &= MakeRoom(SMALL) && IsMemoryFull();
        }
        isRight &= !MakeRoom(SMALL) && Throws();
        std::_Exit(isRight ? 0 : 1);
    };
    EXPECT_EXIT(run(), testing::ExitedWithCode(0), "");
}
