#pragma once
#include "game/cosmetics/gif_poses.h"
#include "game/gameplay/stage/character.h"

namespace turnsong {

// A singer whose poses are GIFs, named like the triggers of other singers' animators: "Sing0". A single sprite shows
// one pose at a time: the pose of a note is shown for a moment, regardless of the beat, and then "Idle" again.
class CharacterGif : public Character, public PlaysGifs {
public:
    CheckedPtr<CharacterGifData> characterData;

    void SetCharacterData(std::shared_ptr<CharacterGifData> data) override { characterData = std::move(data); }
    Routine LoadCharacterResource() override;
    Routine RefreshGif(); // call it after characterData has changed
    bool IsLoaded() const override;
    std::string GetFault() const { return poses ? poses->fault : ""; } // which GIF can't be used, and why; or ""
    bool HasGhost() const override { return false; }

    void Sing(int direction) override;
    void SingLongStart(int direction) override;
    void SingLongEnd(int direction) override;
    void MissNote(int direction) override;
    void Idle(int bpm) override;
    void PlayAnimationByName(const std::string& name) override;
    void ShowPose(const std::string& name) override; // until another pose is wanted

protected:
    void Wake() override;
    bool HasTrigger(const std::string& name) const override;
    void SetTrigger(const std::string& name) override;

private:
    static Routine Load(Ref<CharacterGif>, std::shared_ptr<CharacterGifData>);
    void TakePoses(GifPosesPtr);
    void TakeIcons();
    void ApplyData();
    void IdleAfter(float seconds);
    void StopSinging();

    GifPosesPtr poses; // null until they are loaded

    FIELDS(CharacterGif, Character, characterData)
};

}
