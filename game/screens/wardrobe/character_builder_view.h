#pragma once
#include "engine/ui/long_text_field.h"
#include "game/core/stored.h"
#include "game/gameplay/music/bpm_tick.h"
#include "game/gameplay/stage/character_gif.h"

namespace turnsong {

// A workbench for singers that are made of GIFs: their data are written as JSON, and the singer dances above. What can't
// be read is told, and not saved; what can is saved as it was written, also while its pictures can't be had.
class CharacterBuilderView : public BPMTick {
public:
    // set in the scene
    Ref<TextField> inputFieldId;
    Ref<LongTextField> inputFieldData;
    Ref<Label> statusText; // the pose that is shown, or what is wrong
    Ref<CharacterGif> character;
    Ref<Object> tFloor;

    static constexpr Stored<std::string> GifBoyfriends{"GifBoyfriends"}; // ids of all that were saved here

    void OnLoadButtonClick();
    void OnUpdateButtonClick();
    void OnSaveButtonClick();
    void OnLeftButtonClick() { ShowPose(animationIndex - 1); }
    void OnRightButtonClick() { ShowPose(animationIndex + 1); }
    void UseThisCharacter();

protected:
    void Start() override;

private:
    static std::optional<std::string> RecordOf(const std::string& id);
    std::shared_ptr<CharacterGifData> Read();
    Routine Show(std::shared_ptr<CharacterGifData>, std::string news);
    bool Save(const CharacterGifData&);
    void ShowPose(int index);

    Routine showing;
    int animationIndex = 0;

    FIELDS(CharacterBuilderView, BPMTick, inputFieldId, inputFieldData, statusText, character, tFloor)
    OPERATIONS(OnLoadButtonClick, OnUpdateButtonClick, OnSaveButtonClick, OnLeftButtonClick, OnRightButtonClick,
               UseThisCharacter)
};

}
