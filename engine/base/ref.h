#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <vector>

namespace engine {

class Thing;

// Identifies a Thing, even after it was destroyed: its slot in a table, and a number that changes when the slot is
// reused. Slot 0 means no Thing.
struct ThingId {
    std::uint32_t slot = 0, generation = 0;

    bool operator==(const ThingId&) const = default;
    Thing* Find() const;
};

// Base class of everything that a Ref can refer to: objects, components, assets, archives. Use Things only on the main
// thread.
class Thing {
public:
    Thing();
    Thing(const Thing&) = delete;
    Thing& operator=(const Thing&) = delete;
    virtual ~Thing();

    void Vanish(); // makes all Refs to this Thing test false
    bool IsGone() const { return thingId.Find() == nullptr; }

    ThingId thingId;
};

struct Missing : std::runtime_error {
    using runtime_error::runtime_error;
};

[[noreturn]] void ThrowMissing(const std::type_info& what, bool wasSet);
std::string NameOfClass(const std::type_info&); // for messages

// A Ref without its type.
struct Link {
    ThingId thingId;

    bool IsSet() const { return thingId.slot != 0; } // true even if its target is gone
    explicit operator bool() const { return thingId.Find() != nullptr; }
};

// A weak reference. It tests false once its target was destroyed, and throws if it is used without a target. T can also
// be an interface that Things implement.
template<class T> class Ref : public Link {
public:
    using Target = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(const T* target) {
        if (target) thingId = ThingOf(target)->thingId;
    }
    template<class Other>
        requires(std::is_convertible_v<Other*, T*> && !std::is_same_v<Other, T>)
    Ref(const Ref<Other>& other) {
        thingId = other.thingId;
    }

    T* Get() const {
        if constexpr (std::is_base_of_v<Thing, T>) return static_cast<T*>(thingId.Find());
        else return dynamic_cast<T*>(thingId.Find());
    }
    T* operator->() const {
        if (T* target = Get()) return target;
        ThrowMissing(typeid(T), IsSet());
    }
    T& operator*() const { return *operator->(); }
    bool operator==(const Ref& other) const { return thingId == other.thingId; }
    bool operator==(const T* other) const { return *this == Ref(other); }

private:
    static const Thing* ThingOf(const T* target) {
        if constexpr (std::is_base_of_v<Thing, T>) return target;
        else return dynamic_cast<const Thing*>(target);
    }
};

namespace detail {
struct Slot {
    Thing* thing = nullptr;
    std::uint32_t generation = 0;
    std::uint32_t copy = 0; // while a tree is being cloned: the slot of this thing's copy
};
extern std::vector<Slot> slots;
}

inline Thing* ThingId::Find() const {
    const detail::Slot& s = detail::slots[slot];
    return s.generation == generation ? s.thing : nullptr;
}

}
