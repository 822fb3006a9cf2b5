#pragma once
#include "engine/draw/camera.h"
#include "engine/motion/tween.h"
#include "game/gameplay/stage/map_data.h"

namespace turnsong {

// The view of the stage: it follows the singers, zooms and shakes. To focus on somebody, it moves the stage, not the
// camera.
class StageView {
public:
    virtual ~StageView() = default;

    // set in the scene
    Ref<Object> background;            // parent of the stage
    Ref<Camera> mainCamera, mapCamera; // cameras of the lanes, and of the stage behind them

    Ref<MapData> mapData;
    Ref<Character> focusedCharacter;
    float focusTimer = 0;       // seconds since the focus changed, or a note was hit
    float focusInterval = 0;    // seconds after which the focus changes by itself
    bool isFocusLocked = false; // the view stays in the middle
    bool isFocusOnOpponent = true;
    float mapCameraSize = 0, mapBaseScale = 1; // without zoom: size of mapCamera, scale of the stage

    virtual void FocusCharacter(Character*);                             // null for the middle of the stage
    void CheckFocusCharacterChange(const BoxBaseData&, bool isOpponent); // call it when a note reaches its line
    // Moves the focus to the other singer after focusInterval. Call it in every frame while the song plays.
    void SwingFocus(float seconds);
    void LockFocusCharacter();
    void UnlockFocusCharacter() { isFocusLocked = false; }

    // Follows any object of the stage, for the time that is set with SetTimeCameraFocusObject, or without end.
    virtual void FocusObject(Object*);
    void SetTimeCameraFocusObject(float seconds) { focusObjectDuration = seconds; }
    void FollowFocusObject(float seconds); // call it once a frame, after objects have moved

    // Zooms take `seconds`. A new zoom of the same camera, or of the stage, cancels the previous one.
    void SetCameraZoom(float zoom, float seconds);                    // `zoom` is a factor; 1 is the normal view
    void AddCameraZoom(float zoom, float seconds, float secondsBack); // zooms in by the share `zoom`, and then back
    void SetMapZoom(float zoom, float seconds);                       // scales the stage itself by 1 + `zoom`
    void SetMainCamZoom46(float size, float seconds);                 // changes the size of the lanes' camera

    // Texts are "seconds,strength", for the stage and for the lanes' camera.
    void ScreenShake(const std::string& stage, const std::string& camera, bool position, bool rotation, bool scale);

protected:
    void MoveBackground(Vec3 to, std::function<void()> onDone = nullptr);
    float FocusX(const Character&) const; // x of the point to focus on: beside the singer, towards the other one

    float lastFocusChangeTime = 0; // in game time
    bool isFocusingObject = false;

private:
    void Shake(Object&, int place, const std::string& text, bool position, bool rotation, bool scale);

    bool isFocusObjectReached = false;
    Ref<Object> focusObject;
    float focusObjectDuration = -1, focusObjectElapsed = 0; // seconds; -1 for no end
    Vec3 focusBackgroundAnchor, focusObjectStart;
    Tween shakes[2][3]; // of the stage and the camera: position, rotation, scale
};

}
