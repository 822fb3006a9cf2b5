#pragma once
#include "engine/device/ads.h"

// What testers read in the log about ads, in debug mode.
namespace turnsong::AdLog {

void TellLoaded(engine::AdKind, bool isLoaded);
void Tell(engine::AdKind, engine::AdEvent); // what happens to one that is shown

}
