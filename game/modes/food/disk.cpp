#include "game/modes/food/disk.h"
#include "engine/base/register.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

void Disk::OpenAnim() {
    diskUp->SetActive(false);
    AudioManager2::Instance().PlaySFX("confirmMenu");
}

void Disk::ShowFood() {
    if (food) sprFood->picture = food->foodImage;
    sprFood->object->SetActive(true);
    foodLocalPosition = sprFood->object->position;
}

void Disk::Close() {
    diskUp->SetActive(true);
    if (!HasFood()) return;
    sprFood->object->SetActive(false);
    sprFood->object->position = foodLocalPosition;
}

REGISTER(Disk)

}
