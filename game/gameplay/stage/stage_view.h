#pragma once
#include "engine/draw/camera.h"
#include "engine/motion/tween.h"
#include "game/gameplay/stage/map_data.h"

namespace turnsong {

// How the player looks at the stage. The view glides to whoever sings, zooms and shakes; to look at somebody, the
// stage moves, not the camera.
class StageView {
public:
    virtual ~StageView() = default;

    // set in the scene
    Ref<Object> background;            // carries the stage
    Ref<Camera> mainCamera, mapCamera; // of the lanes, and of the stage behind them

    Ref<MapData> mapData; // the stage
    Ref<Character> focusedCharacter;
    float focusTimer = 0;       // seconds since the view moved, or the player hit a note
    float focusInterval = 0;    // seconds after which it moves on by itself
    bool isFocusLocked = false; // it stays in the middle
    bool isFocusOnOpponent = true;
    float mapCameraSize = 0, mapBaseScale = 1; // as fitted to the screen

    virtual void FocusCharacter(Character*);                             // none: the middle of the stage
    void CheckFocusCharacterChange(const BoxBaseData&, bool isOpponent); // of a note at its line
    void SwingFocus(float seconds);                                      // once a frame
    void LockFocusCharacter();
    void UnlockFocusCharacter() { isFocusLocked = false; }

    // Follows any object of the stage, for some seconds or until told otherwise.
    virtual void FocusObject(Object*);
    void SetTimeCameraFocusObject(float seconds) { focusObjectDuration = seconds; }
    void FollowFocusObject(float seconds); // once a frame, late

    // Zooms are factors; they last some seconds, and a new one ends the last.
    void SetCameraZoom(float zoom, float seconds);
    void AddCameraZoom(float zoom, float seconds, float secondsBack); // and returns
    void SetMapZoom(float zoom, float seconds);                       // of the stage itself; 0 is its own size
    void SetMainCamZoom46(float size, float seconds);                 // no factor: the size of the lanes' camera

    // Texts are "seconds,strength", for the stage and for the lanes' camera.
    void ScreenShake(const std::string& stage, const std::string& camera, bool position, bool rotation, bool scale);

protected:
    void MoveBackground(Vec3 to, std::function<void()> onDone = nullptr);
    float InnerSide(const Character&) const; // of two singers, the side that faces the other

    float lastFocusChangeTime = 0; // in game time
    bool isFocusingObject = false;

private:
    void Shake(Object&, int place, const std::string& text, bool position, bool rotation, bool scale);

    bool isFocusObjectReached = false;
    Ref<Object> focusObject;
    float focusObjectDuration = -1, focusObjectElapsed = 0; // seconds; -1: without end
    Vec3 focusBackgroundAnchor, focusObjectStart;
    Tween shakes[2][3]; // of the stage and the camera: position, rotation, scale
};

}
