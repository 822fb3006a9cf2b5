#pragma once
#include "game/cosmetics/skill_container_controller.h"

namespace turnsong {

// Offers the skills of the player's singer in a song, as soon as the stage is there.
class SongSkills : public Component {
public:
    Ref<SkillContainerController> skillContainer; // set in the scene

protected:
    void Enable() override;

private:
    Routine ShowWhenLoaded();
    bool isShown = false;

    FIELDS(SongSkills, Component, skillContainer)
};

}
