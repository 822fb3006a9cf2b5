#pragma once
#include "engine/ui/controls.h"
#include "game/core/singleton.h"

namespace turnsong {
using namespace engine;

// A row whose song starts once the player has chosen how to hold the device.
class SongWithControls {
public:
    virtual ~SongWithControls() = default;
    virtual void StartPlaySong() = 0;
};

// Where the lanes of a song that lies on its side are touched: three ways to choose from before it starts. It waits for
// the list of such songs.
class SelectTapAreaControlMode : public TheOne<SelectTapAreaControlMode> {
public:
    // set in the scene
    Ref<Object> container;
    Ref<Object> tapAreaControl1, tapAreaControl2, tapAreaControl3;            // what each way looks like
    Ref<Image> imageButtonControl1, imageButtonControl2, imageButtonControl3; // by which it is chosen

    void Show(Component* row); // a SongWithControls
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

// Buttons beside the lanes of such a song, for both thumbs. Hidden until a way of playing wants them.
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
