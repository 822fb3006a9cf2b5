#pragma once
#include "game/cosmetics/skills.h"
