#pragma once
#include "engine/base/ref.h"
#include <typeinfo>
#include <utility>

namespace engine {

namespace detail {
template<class T> inline T* provided = nullptr;
}

// What there is one of at a time: the clock, the settings store, the sound device.
// The<Clock>().game reads the one that was provided last.
template<class T> T& The() {
    if (T* service = detail::provided<T>) return *service;
    throw Missing("nobody provides a " + NameOfClass(typeid(T)));
}
template<class T> bool IsProvided() { return detail::provided<T> != nullptr; }

// Puts a service in place for as long as this object lives. Tests and headless runs provide their own.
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
