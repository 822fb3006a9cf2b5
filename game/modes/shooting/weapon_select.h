#pragma once
#include "engine/ui/controls.h"

namespace turnsong {
using namespace engine;

// How an item is placed in the hand of a character.
class WeaponProperty : public Component {
public:
    float scale = 1;
    Vec3 offsetPosition, offsetRotation, offsetScale{1, 1, 1};

    FIELDS(WeaponProperty, Component, scale, offsetPosition, offsetRotation, offsetScale)
};

// The cell of one item in the panel.
class WeaponSelectCell : public Component {
public:
    // ---- set in the template
    Ref<Object> weaponModel; // its name is the item's id
    Ref<Object> gLock, gSelect, gInUse;

    const std::string& GetId() const { return weaponModel->name; }
    void UpdateStatus(bool isLocked, bool isSelected, bool isInUse);
    void OnClick();

private:
    FIELDS(WeaponSelectCell, Component, weaponModel, gLock, gSelect, gInUse)
    OPERATIONS(OnClick)
};

// The panel of items that the singer can hold. The singer shows the item that was tapped last. An advert unlocks an
// item.
class WeaponSelect : public Component {
public:
    // ---- set in the template
    std::vector<std::string> listDefault; // ids of the items that are unlocked from the beginning
    Ref<Object> tParentIcon;              // parent of the cells
    Ref<Object> tWeaponShow;              // the singer, with a PlayerProperty at the hand
    Ref<Object> gButtonUse, gButtonUnlockAds;

    void Open();
    void Close();
    void OnCellClick(WeaponSelectCell&);
    void OnPreviewUse();
    void OnPreviewUnlockWithAds();

private:
    void UpdateState();
    void Use();
    void Unlock(const std::string& id);
    void Hold(const Object& thing);

    Ref<WeaponSelectCell> current; // the cell that was tapped last
    Ref<Object> held;

    FIELDS(WeaponSelect, Component, listDefault, tParentIcon, tWeaponShow, gButtonUse, gButtonUnlockAds)
    OPERATIONS(Open, Close, OnPreviewUse, OnPreviewUnlockWithAds)
};

}
