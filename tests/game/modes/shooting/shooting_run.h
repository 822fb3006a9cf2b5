#pragma once
#include "game/modes/shooting/shotting_game_controller.h"
#include "tests/support/song/song_run.h"

namespace turnsong {

inline std::shared_ptr<Template> MakeGun(const char* id) {
    auto made = std::make_shared<Template>();
    made->object = std::make_unique<Object>(id);
    auto* gun = made->object->Add<GunController>();
    gun->gunID = id;
    gun->gunSightTrans = made->object->AddNew("sight");
    gun->gunTrans = made->object->AddNew("body");
    gun->gunShotEff = gun->gunSightTrans->Add<Particles>();
    gun->audioSource = gun->gunSightTrans->Add<SoundSource>();
    gun->audioSource->clip = std::make_shared<Sound>();
    return made;
}

// Pass this as `addMode` to a SongRun to play it with a slingshot.
inline GameController* AddShooting(Object& scene) {
    auto* shooting = scene.Add<ShottingGameController>();
    shooting->gunsConfig = std::make_shared<GunsConfig>();
    shooting->gunsConfig->listGuns = {MakeGun("gun-1"), MakeGun("gun-2")};
    shooting->gunContainerTrans = scene.AddNew("gun");
    return shooting;
}

}
