#pragma once
#include "engine/motion/animator.h"
#include "engine/sound/sound.h"
#include "engine/store/text_asset.h"
#include "game/assets/asset_source.h"
#include "game/core/objects/image_animate.h"
#include "game/cosmetics/character_resource.h"
#include "game/gameplay/music/bpm_tick.h"
#include "game/gameplay/stage/sound_font_data.h"
#include "game/ui/widgets/colors.h"

namespace turnsong {

// The places of a stage: the player's side, the other one, and that of the companion.
enum class CharacterType { Boyfriend, Opponent, Girlfriend };
NAMED_VALUES(CharacterType, Boyfriend, Opponent, Girlfriend)

// A singer on the stage: dances to the beat, sings the notes that are hit, holds the long ones and shows the misses.
//
// Its animator tells how that looks, in states that are named like the triggers that lead to them: "Sing0",
// "SingLongStart0", "MissNote0" and so on. 0 to 3 are the lanes; a chart may go on to 7, and who has no poses for these
// takes those of the lanes. When a song has been sung the animator goes back to "idle" by itself.
class Character : public Component, public ITickListener, public TakesFromArchive {
public:
    // ---- set in the template
    Ref<Animator> animator;
    std::string posesFolder;                                  // of the pictures that its animations show by name
    std::vector<std::shared_ptr<Picture>> poses;              // found there
    std::shared_ptr<Picture> icon, iconDie, iconFull;         // on the health bar: as usual, losing, winning
    Pictures iconAnimated, iconDieAnimated, iconFullAnimated; // for a bar that shows several in turn
    std::string tag;                                          // of the notes that it sings
    std::vector<std::string> tags;
    std::shared_ptr<VeskColor> color; // its tint; none: white
    Color colorChangeWhenMiss{85 / 255.0f, 40 / 255.0f, 193 / 255.0f};
    int danceEveryNumBeats = 2;
    float idleSpeedScale = 1;
    std::string idleSuffix;            // of the triggers "Idle", "danceLeft" and "danceRight"
    std::string curAnim;               // the last trigger. "idle_stop": a dancer begins with its steps
    float singDuration = 4;            // steps; after a third of them a held note moves anew
    Ref<Object> footTranform;          // the point that stands on the stage
    Ref<Object> focusCameraTranform;   // where the camera looks
    float offsetShowCam = 1;           // without such a point: units from its middle
    bool isBoyfriendTemplate = false;  // drawn for the player's side
    float characterSelectionScale = 1; // its size beside other characters
    bool isCustomHealthBarColor = false;
    Color healthBarColor;
    std::shared_ptr<Sound> SoundFontClip;          // notes of its own voice
    std::shared_ptr<TextAsset> SoundFontTextAsset; // where each of them lies

    std::shared_ptr<turnsong::SoundFontData> SoundFontData; // made of both for a song; none until then

    ResourcePtr characterResource; // none: nobody has chosen it, it belongs to the song

    // ---- the song
    virtual void Sing(int direction);
    virtual void SingLongStart(int direction);
    virtual void SingLongEnd(int direction);
    virtual void MissNote(int direction);
    void LetGo(); // of the note that it holds
    virtual void Idle(int bpm);
    void Tick(int bpm) override;
    virtual void PlayAnimationByName(const std::string& name); // a state; until it is over, nothing else is shown
    virtual void ShowPose(const std::string& name);            // for its animations; one that it lacks changes nothing

    // ---- its place and looks
    Vec3 GetCenterPosition() const;
    Vec3 GetTopPosition() const;
    Object* GetFocusTransform() const { return focusCameraTranform.Get(); }
    Vec3 GetFootPosition() const;
    void SetPosition(Vec3 foot);
    void ChangeAnimator(std::shared_ptr<AnimationController>); // it moves in another way from now on
    void SetSwapDirection(CharacterType side);                 // left is right where it wasn't drawn for its side
    float GetAlpha() const;
    void SetAlpha(float alpha);
    int GetSortingOrder() const;     // of its lowest sprite
    void SetSortingOrder(int order); // the others keep their distance to it
    void ResetSpritePosition();      // back to its place, wherever the stage had moved it
    void Prepare();                  // after its sprites or what is set above have changed

    void TakeFrom(Archive&) override;              // its poses, if it was fetched
    virtual Routine LoadCharacterResource();       // what it needs at run time
    virtual bool IsLoaded() const;                 // false: it can't be shown, and another one has to sing
    virtual bool HasGhost() const { return true; } // which sings the second note of a chord
    bool HasVoiceData() const { return SoundFontClip && SoundFontTextAsset; }
    bool IsVoiceEnabled() const;                                   // it sings with a voice of its own
    void InitSoundFont(const LevelData& sung, bool isVoiceForced); // forced: whatever the player has chosen for it
    void SingTone(const BoxBaseData&);                             // is only heard

    bool Answers(const std::string& noteTag) const;
    static CharacterType GetCharacterType(const std::string& text);
    static std::string GetCharacterName(const std::string& text);

protected:
    void Wake() override { Prepare(); }
    void Step() override;
    void Disable() override;

    // How its poses are shown. They have the names of triggers.
    virtual bool HasTrigger(const std::string& name) const;
    virtual void SetTrigger(const std::string& name); // nothing happens without such a pose

    bool IsIdle() const; // or dancing
    bool IsPlayingSpecialAnim() const;
    void BeginSpecialAnim(float seconds); // it doesn't listen for so long
    int GetAnimDirection(int direction) const;
    float SingTime() const; // seconds until a held note moves anew
    void PrepareCharacterIcon();
    void Tint(Color);

    std::vector<Ref<Sprite>> spriteRenderers; // the first is its body

private:
    friend class SubCharacter;

    bool IsInIdleState() const;
    bool IsDancer() const; // it has a step to each side
    bool IsStepping() const;
    int BeatsPerDance() const;
    void UpdateAnimationSpeed(int bpm);
    void SetPose(const std::string& pose, int direction);
    void ResetPoses(std::initializer_list<const char*> names);

    Ref<Character> subCharacter;  // its ghost
    bool isSwapCharacter = false; // left is right
    bool isVoiceForced = false;
    bool danced = false; // to the right, the last time
    int curBpm = 0;      // that its animations follow
    bool isSingingLong = false;
    int singLongDirection = 0;
    float singLongTimer = 0, cachedSingTime = 0; // seconds
    double specialAnimationEnd = 0;              // in game time

    FIELDS(Character, Component, animator, posesFolder, poses, icon, iconDie, iconFull, iconAnimated, iconDieAnimated,
           iconFullAnimated, tag, tags, color, colorChangeWhenMiss, danceEveryNumBeats, idleSpeedScale, idleSuffix,
           curAnim, singDuration, footTranform, focusCameraTranform, offsetShowCam, isBoyfriendTemplate,
           characterSelectionScale, isCustomHealthBarColor, healthBarColor, SoundFontClip, SoundFontTextAsset,
           isSwapCharacter)
    OPERATIONS(PlayAnimationByName, ShowPose)
};

}
