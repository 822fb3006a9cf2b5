#pragma once
#include "engine/ui/controls.h"
#include "game/core/singleton.h"

namespace turnsong {
using namespace engine;

// A song's row that lets the player choose the touch controls before the song starts.
class SongWithControls {
public:
    virtual ~SongWithControls() = default;
    virtual void StartPlaySong() = 0;
};

// Before a song in landscape, lets the player choose one of three layouts for the touch areas of the lanes. Opened by
// the rows of such songs.
class SelectTapAreaControlMode : public TheOne<SelectTapAreaControlMode> {
public:
    // set in the template
    Ref<Object> container;
    Ref<Object> tapAreaControl1, tapAreaControl2, tapAreaControl3;            // previews of the layouts
    Ref<Image> imageButtonControl1, imageButtonControl2, imageButtonControl3; // buttons that select them

    void Show(Component* row); // has to be a SongWithControls
    void Hide();
    void OnSelectControlMode1() { Select(1); }
    void OnSelectControlMode2() { Select(2); }
    void OnSelectControlMode3() { Select(3); }
    void OnPlaySong();

protected:
    void Start() override;

private:
    void Select(int mode);
    void UpdateControlModeView(int mode);

    Ref<Component> songUI;

    FIELDS(SelectTapAreaControlMode, Component, container, tapAreaControl1, tapAreaControl2, tapAreaControl3,
           imageButtonControl1, imageButtonControl2, imageButtonControl3)
    OPERATIONS(Hide, OnSelectControlMode1, OnSelectControlMode2, OnSelectControlMode3, OnPlaySong)
};

// Pictures that mark the player's lanes in landscape, if the selected layout puts them at both edges of the screen.
// Otherwise hidden.
class TapAreaGroupButton : public TheOne<TapAreaGroupButton> {
public:
    Ref<Object> groupButtonLeft, groupButtonRight; // set in the scene

    void SetGroupLeftActive(bool isActive) { groupButtonLeft->SetActive(isActive); }
    void SetGroupRightActive(bool isActive) { groupButtonRight->SetActive(isActive); }

protected:
    void Wake() override;

private:
    FIELDS(TapAreaGroupButton, Component, groupButtonLeft, groupButtonRight)
};

}
