#pragma once
#include "engine/ui/controls.h"
#include "game/cosmetics/skills.h"
#include "game/gameplay/rules/health.h"
#include "game/gameplay/stage/map_data.h"

namespace turnsong {

// The player's health in a run, shown as a bar in the colours of both singers, with their faces where the colours meet.
// At 0, the run is lost.
class HealthBar : public Component, public Health, public IHealingSkillObject {
public:
    // ---- set in the template
    Ref<Image> fillImage;   // the opponent's share
    Ref<Slider> iconSlider; // moves the faces
    Ref<Image> myIcon, opIcon;
    Ref<ImageAnimate> myIconAnimate, opIconAnimate; // animate the faces; if null, an ImageAnimate on the icon does
    Ref<Image> myHealthImage, opHealthImage;        // take the singers' own colours
    Ref<Label> txtHealth;
    Ref<RectArea> timeBarTransformPosition; // where the time bar belongs; null for its default place
    EventList onDie;

    HealthBar();

    static float UsualMaximum();               // maximum health for stages that don't set one
    void Reset(const MapData&, float maximum); // starts a run; a maximum of 0 stands for the stage's own
    void Init();                               // starts a bar that is shown outside a run
    virtual void Increase(int count);
    virtual void Decrease(float amount);
    virtual void Decrease(float amount, int minimum);
    void SetPlayerHealth(float health);
    void SetMaxHealth(float maximum);
    void RefillHealth(int percent) override;
    void RefillFull();
    void Copy(const HealthBar&);
    void ChangeHealthIncreaseRatio(float ratio) { healthIncreaseRatio = ratio; }
    void ResetHealthIncreaseRatio();
    virtual void UpdateBar();

protected:
    void Start() override;

    void ShowShare(float share); // the player's share of the bar, 0 to 1; in a duel, that of the lower player
    static void ShowSinger(const Character*, float share, const Ref<Image>& face, const Ref<ImageAnimate>& animation,
                           const Ref<Image>& part = {});

private:
    void AfterChange();
    void AfterLoss();
    void TellGame();

    FIELDS(HealthBar, Component, fillImage, iconSlider, myIcon, opIcon, myIconAnimate, opIconAnimate, myHealthImage,
           opHealthImage, txtHealth, timeBarTransformPosition, onDie)
    OPERATIONS(SetPlayerHealth, SetMaxHealth, RefillFull, ChangeHealthIncreaseRatio, ResetHealthIncreaseRatio)
};

}
