#include "game/tools/modscript/mod_script_event_converter.h"
#include <benchmark/benchmark.h>

namespace turnsong {
namespace {

void ConvertScriptOfOneMegabyte(benchmark::State& state) {
    std::string script = "function onStepHit()\n";
    for (int beat = 0; script.size() < 1 << 20; ++beat) {
        script += Format("    if curBeat % {} == 0 then\n        cameraShake('camGame', '0.01', '0.2')\n    end\n",
                         beat % 100 == 0 ? 4 : 999);
        script +=
            Format("    if curStep == {} or curStep == {} then\n        triggerEvent('Flash', '{}', 'white')\n"
                   "        setProperty('camGame.angle', {})\n        doTweenAlpha('a', 'hero', 0.5, 1, 'linear')\n"
                   "    end\n",
                   beat * 4, beat * 4 + 8, beat, beat % 7);
    }
    std::size_t events = 0;
    for (auto _ : state) events = ModScriptEventConverter::Convert(script).size();
    state.counters["events"] = double(events);
}
BENCHMARK(ConvertScriptOfOneMegabyte)->Unit(benchmark::kMillisecond);

}
}
