#pragma once
#include "engine/base/record.h"

namespace engine {

// Data that is read from a file, such as a song list, a reward or a filter. Assets are shared, even if the component
// that refers to them is copied. A field can also be given an asset of a derived class.
class Asset : public Thing {
public:
    std::string name;

    FIELDS(Asset, NoBase, name)
};

// A shared_ptr to an asset that throws if it is used while null, as a Ref does. If a content file leaves out an asset,
// only the function that needs it fails, and the game continues.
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
