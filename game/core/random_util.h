#pragma once
#include "engine/base/random.h"
#include "engine/base/service.h"
#include <algorithm>
#include <utility>
#include <vector>

// Random selection. Uses the game's random generator unless another one is given.
namespace turnsong::RandomUtil {

template<class T> void Shuffle(std::vector<T>& list, engine::Random& random = engine::The<engine::Random>()) {
    for (int n = int(list.size()); n > 1;) {
        const int k = random.Range(0, n);
        std::swap(list[std::size_t(--n)], list[std::size_t(k)]);
    }
}

// Returns `count` elements, or all if there are fewer, in random order.
template<class T>
std::vector<T> TakeRandom(std::vector<T> list, int count, engine::Random& random = engine::The<engine::Random>()) {
    Shuffle(list, random);
    list.resize(std::min(list.size(), std::size_t(std::max(count, 0))));
    return list;
}

template<class T>
const T& PickRandom(const std::vector<T>& list, engine::Random& random = engine::The<engine::Random>()) {
    return list.at(std::size_t(random.Range(0, int(list.size()))));
}

}
