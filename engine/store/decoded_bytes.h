#pragma once
#include <cstdint>

namespace engine {

// Size of all data that was decoded on this thread. Code that decodes many files in advance uses it to limit the
// memory, because a small file can become a large picture.
inline thread_local std::uint64_t decodedBytes = 0;

}
