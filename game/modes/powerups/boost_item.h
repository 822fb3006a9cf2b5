#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/core/resource_families.h"
#include "game/gameplay/rules/boost_state.h"

namespace turnsong {
using namespace engine;

// A button that gives help for the next song, for an advert.
class BoostItem : public Component {
public:
    // set in the scene
    BoostState::BoostType boostType = BoostState::Health;
    Ref<Object> gInUse;
    Ref<Label> txtInfo; // "x2"
    EventList onActive;

    void OnBtnClick();
    void OnActive(); // it was earned

protected:
    void Enable() override;

private:
    bool isAdRunning = false;

    FIELDS(BoostItem, Component, boostType, gInUse, txtInfo, onActive)
    OPERATIONS(OnBtnClick, OnActive)
};

// In a song: the pictures of the help that works in it.
class BoostSigns : public Component {
public:
    std::vector<Ref<Object>> signs; // set in the template, in the order of the kinds

protected:
    void Step() override;

    FIELDS(BoostSigns, Component, signs)
};

// What the player can do before a song: take help, and change what he wears in it.
class BoostItemUI : public Component {
public:
    // set in the scene
    TemplateWith<"ObjectDisplayController"> boosts; // the panel with all kinds of help
    Ref<Object> gTaken;                             // some help is taken already

    void OnClickBoosts();
    void OnClickListBoyfriends() { OpenWardrobe(""); }
    void OnClickListNotes() { OpenWardrobe(ThingKind::NOTES); }
    void OnClickListMaps() { OpenWardrobe(ThingKind::STAGE); }
    void OnClickListSongs() { OpenWardrobe(ThingKind::MUSIC); }
    void OnClickListHealthBars() { OpenWardrobe(ThingKind::HEALTH_BAR); }
    void OnClickTouchEffectButton() { OpenWardrobe(ThingKind::TOUCH_EFFECT); }
    void OnClickComboTextButton() { OpenWardrobe(ThingKind::COMBO_TEXT); }
    void OnClickCountDownButton() { OpenWardrobe(ThingKind::COUNT_DOWN); }

protected:
    void Start() override;
    void Step() override;

private:
    static void OpenWardrobe(const std::string& prefix);

    Ref<Object> panel;

    FIELDS(BoostItemUI, Component, boosts, gTaken)
    OPERATIONS(OnClickBoosts, OnClickListBoyfriends, OnClickListNotes, OnClickListMaps, OnClickListSongs,
               OnClickListHealthBars, OnClickTouchEffectButton, OnClickComboTextButton, OnClickCountDownButton)
};

}
