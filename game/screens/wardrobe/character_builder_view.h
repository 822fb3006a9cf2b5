#pragma once
#include "engine/ui/long_text_field.h"
#include "game/core/stored.h"
#include "game/gameplay/music/bpm_tick.h"
#include "game/gameplay/stage/character_gif.h"

namespace turnsong {

// An editor for singers that are made of GIFs. The player writes their data as JSON, and the singer dances above it.
// Text that isn't valid is reported, and not saved. Valid data are saved even if their images can't be loaded.
class CharacterBuilderView : public BPMTick {
public:
    // set in the scene
    Ref<TextField> inputFieldId;
    Ref<LongTextField> inputFieldData;
    Ref<Label> statusText; // the current pose, or what is wrong
    Ref<CharacterGif> character;
    Ref<Object> tFloor;
    std::shared_ptr<TextAsset> sampleData; // JSON that is shown if the player has chosen no singer; may be null

    static constexpr Stored<std::string> GifBoyfriends{"GifBoyfriends"}; // ids of all singers that were saved here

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

    FIELDS(CharacterBuilderView, BPMTick, inputFieldId, inputFieldData, statusText, character, tFloor, sampleData)
    OPERATIONS(OnLoadButtonClick, OnUpdateButtonClick, OnSaveButtonClick, OnLeftButtonClick, OnRightButtonClick,
               UseThisCharacter)
};

}
