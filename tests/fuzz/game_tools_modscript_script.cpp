#include "engine/base/log.h"
#include "game/tools/modscript/mod_script_event_converter.h"

extern "C" int LLVMFuzzerTestOneInput(const char* bytes, std::size_t size) {
    engine::Log log;
    engine::Provide provide(log);
    turnsong::ModScriptEventConverter::Convert({bytes, size});
    return 0;
}
