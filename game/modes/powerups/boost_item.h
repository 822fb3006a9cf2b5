#pragma once
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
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
    bool IsAvailable() const;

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
    std::shared_ptr<Template> boosts; // the panel with all kinds of help
    Ref<Object> gTaken;               // some help is taken already

    void OnClickBoosts();
    void OnClickListBoyfriends() { OpenWardrobe(""); }
    void OnClickListNotes() { OpenWardrobe("NOTE-"); }
    void OnClickListMaps() { OpenWardrobe("MAP-"); }
    void OnClickListSongs() { OpenWardrobe("SONG-"); }
    void OnClickListHealthBars() { OpenWardrobe("healthbar-"); }
    void OnClickTouchEffectButton() { OpenWardrobe("toucheffect-"); }
    void OnClickComboTextButton() { OpenWardrobe("combotext-"); }
    void OnClickCountDownButton() { OpenWardrobe("countdown-"); }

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
