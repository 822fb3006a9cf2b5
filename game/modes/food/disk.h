#pragma once
#include "engine/base/signal.h"
#include "engine/draw/drawable.h"
#include "game/catalogue/song.h"
#include "game/gameplay/stage/food.h"

namespace turnsong {

// A covered dish. Below the cover waits a song, and later the food that was won with it. What a tap does is up to the
// game.
class Disk : public Component {
public:
    // ---- set in the scene
    Ref<Object> diskUp; // the cover
    Ref<Sprite> sprFood;

    SongPtr song;
    std::shared_ptr<Food> food; // of the last course; none: nobody knows yet
    int health = 0;             // that it gives
    Callback<Disk&> onClick;

    bool IsOpen() const { return !diskUp->IsActive(); }
    bool HasFood() const { return sprFood->object->IsActive(); }
    bool CanOpen() const { return !IsOpen() && !HasFood(); }

    void OnClick() { onClick(*this); }
    void OpenAnim();
    void ShowFood();
    void Close();

private:
    Vec3 foodLocalPosition; // it flies away when it is eaten

    FIELDS(Disk, Component, diskUp, sprFood)
    OPERATIONS(OnClick)
};

}
