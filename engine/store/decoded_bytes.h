#pragma once
#include <cstdint>

namespace engine {

// What readers have made of files, on this thread: a small file can become a large picture. Who reads ahead looks at it.
inline thread_local std::uint64_t decodedBytes = 0;

}
