#include "game/ui/widgets/dances_to_music.h"
#include "engine/base/register.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

void DancesToMusic::Step() {
    Animator& dancer = object->Need<Animator>();
    const std::string state = dancer.StateName();
    const double length = dancer.ClipLength(state);
    if (length > 0) dancer.PlayAt(state, float(std::fmod(AudioManager2::Instance().GetBgmTime() / length, 1)));
}

REGISTER(DancesToMusic)

}
