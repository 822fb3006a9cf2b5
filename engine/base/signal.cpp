#include "engine/base/signal.h"
#include "engine/base/log.h"

namespace engine {

void LogFault(const Thing* owner, const std::exception& error) {
    LogError("{}, called back: {}", owner ? NameOfClass(typeid(*owner)) : "a listener", error.what());
}

}
