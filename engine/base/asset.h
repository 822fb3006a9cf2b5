#pragma once
#include "engine/base/record.h"

namespace engine {

// Data that is read from a file and shared by everything that refers to it, such as a song list, a reward or a filter.
// Copies of a component share its assets. A file can choose any derived type.
class Asset : public Thing {
public:
    std::string name;

    FIELDS(Asset, NoBase, name)
};

// A shared_ptr to an asset that, like a Ref, throws if it is used while null. So what a content file lacks ends only the
// current hook, and not the game.
template<class T> class CheckedPtr : public std::shared_ptr<T> {
public:
    using std::shared_ptr<T>::shared_ptr;
    CheckedPtr(std::shared_ptr<T> any) : std::shared_ptr<T>(std::move(any)) {}

    T& operator*() const {
        if (!*this) ThrowMissing(typeid(T), false);
        return *this->get();
    }
    T* operator->() const { return &**this; }
};

}
