#pragma once
#include "engine/motion/animator.h"

// Small components that scenes use to place and scale their objects.
namespace turnsong {
using namespace engine;

// Scales its object so that a marker at the object's edge is at the edge of the screen.
class FitLeftPointToScreen : public Component {
public:
    Ref<Object> leftPoint;
    float padding = 0; // units between the marker and the edge

protected:
    void Start() override;

    FIELDS(FitLeftPointToScreen, Component, leftPoint, padding)
};

// Draws its object above or below others.
class AutoSetSortingOrderLayer : public Component {
public:
    int sortingOrder = 0;

protected:
    void Start() override;

    FIELDS(AutoSetSortingOrderLayer, Component, sortingOrder)
};

// Belongs to an object on a singer, such as a hand. Contains the scale and the offset of items that are attached there.
class PlayerProperty : public Component {
public:
    float scale = 1;
    Vec3 offsetPosition;

    FIELDS(PlayerProperty, Component, scale, offsetPosition)
};

// Uses another position while the device is in landscape, where the screen is less high.
class PlaceAcross : public Component {
public:
    Vec2 anchoredPosition;

protected:
    void Enable() override { Follow(); }
    void Step() override { Follow(); }

private:
    void Follow();

    bool isLandscape = false;
    Vec2 usualPosition;

    FIELDS(PlaceAcross, Component, anchoredPosition)
};

// Closes a menu that covers a game, and shows the game's UI again.
class UIManager : public Component {
public:
    Ref<Animator> menuAnim;
    Ref<Object> gameUI;

    void CloseMenu();

private:
    FIELDS(UIManager, Component, menuAnim, gameUI)
    OPERATIONS(CloseMenu)
};

}
