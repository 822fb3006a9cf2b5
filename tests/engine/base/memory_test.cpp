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

// In a process of its own: a full memory stays full.
TEST(FullMemory, RefusesWhatIsLargeAndGivesItsReserveOnce) {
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
