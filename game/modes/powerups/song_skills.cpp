#include "game/modes/powerups/song_skills.h"
#include "engine/base/register.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

REGISTER(SongSkills)

// Hiding the object ends the routine. It starts again when the object is shown, unless the skills are already visible.
void SongSkills::Enable() {
    if (!isShown) StartRoutine(ShowWhenLoaded());
}

Routine SongSkills::ShowWhenLoaded() {
    co_yield Until{[] { return GameController::THIS && GameController::THIS->isLevelLoaded; }};
    GameController& run = *GameController::THIS;
    const ResourcePtr singer = run.GetSinger();
    Skills skills = singer ? singer->UsableSkills() : Skills();
    std::erase_if(skills, [](const auto& skill) { return !std::dynamic_pointer_cast<ActiveSkill>(skill); });
    isShown = true;
    skillContainer->Show(skills, {&run, run.healthBar.Get()});
}

}
