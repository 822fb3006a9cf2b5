#pragma once
#include "engine/ui/controls.h"
#include "game/cosmetics/skills.h"
#include "game/gameplay/rules/health.h"
#include "game/gameplay/stage/map_data.h"

namespace turnsong {

// The player's health in a run, and how it is shown: a bar in the colours of both singers, with their faces where they
// meet. At 0 the run is over.
class HealthBar : public Component, public Health, public IHealingSkillObject {
public:
    // ---- set in the template
    Ref<Image> fillImage;   // the opponent's share
    Ref<Slider> iconSlider; // moves the faces
    Ref<Image> myIcon, opIcon;
    Ref<Image> myHealthImage, opHealthImage; // take the singers' own colours
    Ref<Label> txtHealth;
    Ref<RectArea> timeBarTransformPosition; // where the song's time belongs; none: in its usual place
    EventList onDie;

    static float UsualMaximum();               // of stages that give none
    void Reset(const MapData&, float maximum); // a run begins; a maximum of 0 leaves it to the stage
    void Init();                               // shown without a run
    virtual void Increase(int count);
    virtual void Decrease(float amount);
    virtual void Decrease(float amount, int minimum);
    void SetPlayerHealth(float health);
    void SetMaxHealth(float maximum);
    void RefillHealth(int percent) override;
    void RefillFull();
    void Copy(const HealthBar&);
    void ResetHealthIncreaseRatio();
    virtual void UpdateBar();

protected:
    void Start() override { ResetHealthIncreaseRatio(); }

    void ShowShare(float share); // of the one who isn't the opponent
    static void ShowSinger(const Character*, float share, const Ref<Image>& face, const Ref<Image>& part = {});

private:
    void Changed();
    void TellGame();

    FIELDS(HealthBar, Component, fillImage, iconSlider, myIcon, opIcon, myHealthImage, opHealthImage, txtHealth,
           timeBarTransformPosition, onDie)
    OPERATIONS(SetPlayerHealth, SetMaxHealth, RefillFull, ResetHealthIncreaseRatio)
};

}
