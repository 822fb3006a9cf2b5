#pragma once
#include "game/ui/flow/scene_controller.h"

namespace engine {
class Sound;
}

namespace turnsong {

// A plain menu: one button that begins the story or goes on with it, at a difficulty that the player can change.
class StoryMenu : public SceneController {
public:
    // set in the scene
    std::vector<Ref<Object>> marks; // of the difficulties, from easy on; the chosen one's is shown
    std::shared_ptr<Sound> music;
    Ref<Object> litLamp; // shown once the story's last week is cleared

    void ChooseDifficulty(int difficulty);
    void Play();

protected:
    void Start() override;

private:
    static int WeekToPlay();

    FIELDS(StoryMenu, SceneController, marks, music, litLamp)
    OPERATIONS(ChooseDifficulty, Play)
};

}
