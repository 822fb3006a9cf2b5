#pragma once
#include "engine/motion/animator.h"

// Small parts that scenes fit to the screen with.
namespace turnsong {
using namespace engine;

// Makes its object as large as the screen allows: a marker at its edge comes to lie at the screen's edge.
class FitLeftPointToScreen : public Component {
public:
    Ref<Object> leftPoint;
    float padding = 0; // units between the marker and the edge

protected:
    void Start() override;

    FIELDS(FitLeftPointToScreen, Component, leftPoint, padding)
};

// Lays what its object shows over, or under, what is drawn around it.
class AutoSetSortingOrderLayer : public Component {
public:
    int sortingOrder = 0;

protected:
    void Start() override;

    FIELDS(AutoSetSortingOrderLayer, Component, sortingOrder)
};

// A place for things on a character: how large they are there, and where they belong.
class PlayerProperty : public Component {
public:
    float scale = 1;
    Vec3 offsetPosition;

    FIELDS(PlayerProperty, Component, scale, offsetPosition)
};

// Lies elsewhere while the device is held across, where a screen is less high.
class PlaceAcross : public Component {
public:
    Vec2 anchoredPosition;

protected:
    void Enable() override { Follow(); }
    void Step() override { Follow(); }

private:
    void Follow();

    bool isAcross = false;
    Vec2 usualPosition;

    FIELDS(PlaceAcross, Component, anchoredPosition)
};

// Closes a menu over a game, and shows the game's own parts.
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
