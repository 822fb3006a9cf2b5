#include "engine/base/signal.h"
#include "engine/base/log.h"

namespace engine {

const Thing* ForEver() {
    [[clang::no_destroy]] static const Thing lasting;
    return &lasting;
}

void LogFault(const Thing* owner, const std::exception& error) {
    LogError("{}, called back: {}", owner && owner != ForEver() ? NameOfClass(typeid(*owner)) : "a listener",
             error.what());
}

}
