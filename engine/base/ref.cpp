#include "engine/base/ref.h"
#include <cstdlib>
#include <cxxabi.h>
#include <string>

namespace engine {

namespace detail {
[[clang::no_destroy]] constinit std::vector<Slot> slots;
}

namespace {
[[clang::no_destroy]] constinit std::vector<std::uint32_t> freeSlots;
const bool hasSlotZero = [] {
    if (detail::slots.empty()) detail::slots.emplace_back();
    return true;
}();
}

Thing::Thing() {
    if (detail::slots.empty()) detail::slots.emplace_back(); // for a static Thing that is created before `hasSlotZero`
    if (freeSlots.empty()) {
        thingId.slot = std::uint32_t(detail::slots.size());
        detail::slots.emplace_back();
    } else {
        thingId.slot = freeSlots.back();
        freeSlots.pop_back();
    }
    thingId.generation = ++detail::slots[thingId.slot].generation;
    detail::slots[thingId.slot].thing = this;
}

Thing::~Thing() {
    Vanish();
    freeSlots.push_back(thingId.slot);
}

void Thing::Vanish() { detail::slots[thingId.slot].thing = nullptr; }

std::string NameOfClass(const std::type_info& type) {
    int status = 0;
    char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    const std::string name = readable ? readable : type.name();
    std::free(readable);
    return name.substr(name.rfind(':') + 1);
}

void ThrowMissing(const std::type_info& what, bool wasSet) {
    throw Missing("a " + NameOfClass(what) + (wasSet ? " was used after it was destroyed" : " was used but never set"));
}

}
