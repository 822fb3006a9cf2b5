#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include "game/core/resource_families.h"
#include "game/gameplay/rules/boost_state.h"

namespace turnsong {
using namespace engine;

// A button that activates a boost for the next song, once the player has watched an advert.
class BoostItem : public Component {
public:
    // set in the scene
    BoostState::BoostType boostType = BoostState::Health;
    Ref<Object> gInUse;
    Ref<Label> txtInfo; // strength of the boost, e.g. "x2"
    EventList onActive;

    void OnBtnClick();
    void OnActive(); // called after the advert: activates the boost

protected:
    void Enable() override;

private:
    bool isAdRunning = false;

    FIELDS(BoostItem, Component, boostType, gInUse, txtInfo, onActive)
    OPERATIONS(OnBtnClick, OnActive)
};

// Shows during a song which boosts are active.
class BoostSigns : public Component {
public:
    std::vector<Ref<Object>> signs; // set in the template, in the order of BoostState::BoostType

protected:
    void Step() override;

    FIELDS(BoostSigns, Component, signs)
};

// The buttons with which the player chooses boosts, or opens the wardrobe, before starting a song.
class BoostItemUI : public Component {
public:
    TemplateWith<"ObjectDisplayController"> boosts; // set in the template: the panel with all boosts

    void OnClickBoosts();
    void OnClickListBoyfriends() { OpenWardrobe(""); }
    void OnClickListNotes() { OpenWardrobe(ItemKind::NOTES); }
    void OnClickListMaps() { OpenWardrobe(ItemKind::STAGE); }
    void OnClickListSongs() { OpenWardrobe(ItemKind::MUSIC); }
    void OnClickListHealthBars() { OpenWardrobe(ItemKind::HEALTH_BAR); }
    void OnClickTouchEffectButton() { OpenWardrobe(ItemKind::TOUCH_EFFECT); }
    void OnClickComboTextButton() { OpenWardrobe(ItemKind::COMBO_TEXT); }
    void OnClickCountDownButton() { OpenWardrobe(ItemKind::COUNT_DOWN); }

protected:
    void Start() override;

private:
    static void OpenWardrobe(const std::string& prefix);

    Ref<Object> panel;

    FIELDS(BoostItemUI, Component, boosts)
    OPERATIONS(OnClickBoosts, OnClickListBoyfriends, OnClickListNotes, OnClickListMaps, OnClickListSongs,
               OnClickListHealthBars, OnClickTouchEffectButton, OnClickComboTextButton, OnClickCountDownButton)
};

}
