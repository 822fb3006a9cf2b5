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

// The places on a stage: the player's, the opponent's and the companion's.
enum class CharacterType { Boyfriend, Opponent, Girlfriend };
NAMED_VALUES(CharacterType, Boyfriend, Opponent, Girlfriend)

// A singer on the stage: dances to the beat, sings the notes that are hit, holds the long ones and shows the misses.
//
// Its animator defines how this looks. States have the names of the triggers that lead to them: "Sing0",
// "SingLongStart0", "MissNote0" and so on. 0 to 3 are the lanes. A chart can have numbers up to 7; a singer without
// poses for 4 to 7 uses those for 0 to 3. After "Sing" the animator returns to "idle" by itself.
class Character : public Component, public ITickListener, public LoadsFromArchive {
public:
    // ---- set in the template
    Ref<Animator> animator;
    std::string posesFolder;                                  // folder of the pictures that its animations show by name
    std::vector<std::shared_ptr<Picture>> poses;              // the pictures in posesFolder
    std::shared_ptr<Picture> icon, iconDie, iconFull;         // icons for the health bar: normal, losing, winning
    Pictures iconAnimated, iconDieAnimated, iconFullAnimated; // the same for health bars with animated icons
    std::string tag;                                          // it sings the notes with this tag
    std::vector<std::string> tags;                            // it sings the notes with these tags, too
    std::shared_ptr<VeskColor> color;                         // tint; null for white
    Color colorChangeWhenMiss{85 / 255.0f, 40 / 255.0f, 193 / 255.0f};
    int danceEveryNumBeats = 2;
    float idleSpeedScale = 1;
    // The speed of its animations is chosen so that these clips fit the beat: the dance, and the held notes in each
    // direction. Without them, the clips of the states "idle", "SingLongStart0" and so on are used.
    std::shared_ptr<AnimationClip> idleClip;
    std::vector<std::shared_ptr<AnimationClip>> singLongClip;
    std::string idleSuffix;            // added to the triggers "Idle", "danceLeft" and "danceRight"
    std::string curAnim;               // the last trigger; in a template, "idle_stop" lets a dancer begin with steps
    float singDuration = 4;            // in quarter beats; a held note repeats its animation after a third of this
    Ref<Object> footTranform;          // its feet: the point that is placed on the stage
    Ref<Object> focusCameraTranform;   // the point that the camera focuses on
    float offsetShowCam = 1;           // without focusCameraTranform: units from its middle to where the camera looks
    bool isBoyfriendTemplate = false;  // drawn to stand on the player's side
    float characterSelectionScale = 1; // its size relative to other characters
    bool isCustomHealthBarColor = false;
    Color healthBarColor;
    std::shared_ptr<Sound> SoundFontClip;          // a recording with the tones of its own voice
    std::shared_ptr<TextAsset> SoundFontTextAsset; // where each tone is in the recording
    int soundFontSampleRate = 0;                   // samples a second in SoundFontTextAsset; 0 for the recording's rate

    std::shared_ptr<turnsong::SoundFontData> SoundFontData; // made from these by InitSoundFont; null before

    ResourcePtr characterResource; // the item that the player chose in the wardrobe; null for a stage's own singers

    // ---- the song
    virtual void Sing(int direction);
    virtual void SingLongStart(int direction);
    virtual void SingLongEnd(int direction);
    virtual void MissNote(int direction);
    void LetGo(); // ends the long note that it is singing
    virtual void Idle(int bpm);
    void Tick(int bpm) override;
    virtual void PlayAnimationByName(const std::string& name); // plays a state; nothing else is shown until it ends
    virtual void ShowPose(const std::string& name); // called by its animations; does nothing if it lacks this pose

    // ---- its place and looks
    Vec3 GetCenterPosition() const;
    Vec3 GetTopPosition() const;
    Object* GetFocusTransform() const { return focusCameraTranform.Get(); }
    Vec3 GetFootPosition() const;
    void SetPosition(Vec3 foot);
    void ChangeAnimator(std::shared_ptr<AnimationController>);
    void SetSwapDirection(CharacterType side); // swaps its poses for left and right if it was drawn for the other side
    float GetAlpha() const;
    void SetAlpha(float alpha);
    int GetSortingOrder() const;     // the order of its lowest sprite
    void SetSortingOrder(int order); // changes the order of all its sprites, so that the lowest has this one
    void ResetSpritePosition();      // moves its body back into place, in case an animation has moved it
    void Prepare();                  // call it after changing its sprites, or a field that templates set

    void LoadMore(Archive&) override;              // loads its poses, if it was downloaded
    virtual Routine LoadCharacterResource();       // for singers made of GIFs: downloads and decodes them
    virtual bool IsLoaded() const;                 // if false, it can't be shown, and another singer has to replace it
    virtual bool HasGhost() const { return true; } // whether a ghost sings the second note of a chord; see SubCharacter
    bool HasVoiceData() const { return SoundFontClip && SoundFontTextAsset; }
    bool IsVoiceEnabled() const; // whether it sings with a voice of its own
    // If forced, it uses its own voice even if the player has switched that off.
    void InitSoundFont(const LevelData& sung, bool isVoiceForced);
    void SingTone(const BoxBaseData&); // plays the tone without any animation

    bool Answers(const std::string& noteTag) const;
    static CharacterType GetCharacterType(const std::string& text);
    static std::string GetCharacterName(const std::string& text);

protected:
    void Wake() override { Prepare(); }
    void Step() override;
    void Disable() override;

    // A derived class can override these to show poses without an animator. The poses have the names of triggers.
    virtual bool HasTrigger(const std::string& name) const;
    virtual void SetTrigger(const std::string& name); // does nothing if there is no such pose

    bool IsIdle() const; // also true while it dances
    bool IsPlayingSpecialAnim() const;
    void BeginSpecialAnim(float seconds); // ignores notes and beats for this many seconds
    int GetAnimDirection(int direction) const;
    float SingTime() const; // seconds until a held note repeats its animation
    void PrepareCharacterIcon();
    void Tint(Color);

    std::vector<Ref<Sprite>> spriteRenderers; // the first is its body

private:
    friend class SubCharacter;

    bool IsInIdleState() const;
    bool IsDancer() const; // it has animations of a step to each side
    bool IsStepping() const;
    int BeatsPerDance() const;
    void UpdateAnimationSpeed(int bpm);
    void SetPose(const std::string& pose, int direction);
    void ResetPoses(std::initializer_list<const char*> names);

    Ref<Character> subCharacter;  // its ghost; null until it is needed
    bool isSwapCharacter = false; // its poses for left and right are swapped
    bool isVoiceForced = false;
    bool danced = false; // the last step was to the right
    int curBpm = 0;      // the tempo of its animations
    bool isSingingLong = false;
    int singLongDirection = 0;
    float singLongTimer = 0, cachedSingTime = 0; // seconds
    double specialAnimationEnd = 0;              // in game time

    FIELDS(Character, Component, animator, posesFolder, poses, icon, iconDie, iconFull, iconAnimated, iconDieAnimated,
           iconFullAnimated, tag, tags, color, colorChangeWhenMiss, danceEveryNumBeats, idleSpeedScale, idleClip,
           singLongClip, idleSuffix, curAnim, singDuration, footTranform, focusCameraTranform, offsetShowCam,
           isBoyfriendTemplate, characterSelectionScale, isCustomHealthBarColor, healthBarColor, SoundFontClip,
           SoundFontTextAsset, soundFontSampleRate, isSwapCharacter)
    OPERATIONS(PlayAnimationByName, ShowPose)
};

}
