#pragma once
#include "game/cosmetics/skill_container_controller.h"

namespace turnsong {

// Shows buttons for those skills of the player's singer that can be activated with a tap, once the song is loaded.
class SongSkills : public Component {
public:
    Ref<SkillContainerController> skillContainer; // set in the template

protected:
    void Enable() override;

private:
    Routine ShowWhenLoaded();
    bool isShown = false;

    FIELDS(SongSkills, Component, skillContainer)
};

}
