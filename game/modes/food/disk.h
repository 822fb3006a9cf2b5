#pragma once
#include "engine/base/signal.h"
#include "engine/draw/drawable.h"
#include "game/catalogue/song.h"
#include "game/gameplay/stage/food.h"

namespace turnsong {

// A covered dish on the table. It contains a song, and after the song has been won, a food. FoodGameController decides
// what a tap does.
class Disk : public Component {
public:
    // ---- set in the template
    Ref<Object> diskUp; // the cover
    Ref<Sprite> sprFood;

    SongPtr song;
    std::shared_ptr<Food> food; // the prize for the song; null until the song is loaded
    int health = 0;             // health that the food restores when it is eaten
    Callback<Disk&> onClick;

    bool IsOpen() const { return !diskUp->IsActive(); }
    bool HasFood() const { return sprFood->object->IsActive(); }
    bool CanOpen() const { return !IsOpen() && !HasFood(); }

    void OnClick() { onClick(*this); }
    void OpenAnim();
    void ShowFood();
    void Close();

private:
    Vec3 foodLocalPosition; // where the food lies; it flies away when it is eaten, and is put back here

    FIELDS(Disk, Component, diskUp, sprFood)
    OPERATIONS(OnClick)
};

}
