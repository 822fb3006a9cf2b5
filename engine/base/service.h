#pragma once
#include "engine/base/ref.h"
#include <typeinfo>
#include <utility>

namespace engine {

namespace detail {
template<class T> inline T* provided = nullptr;
}

// Service locator for everything that exists once, such as the clock, the settings or the sound device. The<Clock>()
// returns the clock that was provided last, and throws if there is none.
template<class T> T& The() {
    if (T* service = detail::provided<T>) return *service;
    throw Missing("nobody provides a " + NameOfClass(typeid(T)));
}
template<class T> bool IsProvided() { return detail::provided<T> != nullptr; }

// Registers a service as long as this object exists, and restores the previous one afterwards. Tests and headless runs
// provide their own.
template<class T> class Provide {
public:
    explicit Provide(T& service) : before(std::exchange(detail::provided<T>, &service)) {}
    Provide(const Provide&) = delete;
    Provide& operator=(const Provide&) = delete;
    ~Provide() { detail::provided<T> = before; }

private:
    T* before;
};

}
