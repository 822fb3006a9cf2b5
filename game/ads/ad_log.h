#pragma once
#include "engine/device/ads.h"

// Log messages about ads, for testers. They are only written in debug mode.
namespace turnsong::AdLog {

void TellLoaded(engine::AdKind, bool isLoaded);
void TellNone(engine::AdKind);              // an ad was requested, but none is loaded
void Tell(engine::AdKind, engine::AdEvent); // logs only Opened, Closed and Failed

}
