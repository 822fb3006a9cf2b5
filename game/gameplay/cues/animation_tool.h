#pragma once
#include "engine/motion/animator.h"
#include "engine/scene/template.h"
#include "game/catalogue/note_mapping_data.h"
#include "game/gameplay/stage/character.h"
#include "game/progression/activity/action_event.h"

namespace turnsong {

// Actions with which a stage controls the run that is played on it. Events of the stage and of its animation clips call
// them by name, with at most one argument. Actions that need a run do nothing if there is none.
//
// Several values are passed as one text, such as "1.5:0.5". A text that can't be read is logged and ignored. Some
// actions treat whole numbers differently: the argument 2 is a whole number, 2.0 isn't.
class AnimationTool : public Component {
public:
    // ---- the view; see StageView
    // The argument is "size:seconds", or an object that gives the camera its position, rotation and size (scale.y), and
    // the seconds to get there (scale.z).
    void SetMainCamZoom46(Argument);
    void SetCameraZoom(std::string); // "zoom:seconds"
    void SetMapZoom(std::string);
    void FocusCharacter(int who); // 0: companion, 1: singer at the player's place, 2: singer at the opponent's place
    void LockFocusCharacter();
    void UnlockFocusCharacter();
    void FocusSceneObject(Ref<Object>);
    void UnFocusSceneObjectIn(float seconds);
    void ScreenShakePosition(std::string); // "seconds,strength:seconds,strength", for the stage and then the lanes
    void ScreenShakeRotation(std::string); // a strength of 1 is a quarter turn
    void ScreenShakeScale(std::string);

    // ---- how fast notes travel
    void AddScrollSpeed(std::string);    // "change in units per second:duration in seconds"
    void ChangeScrollSpeed(std::string); // "factor of the start speed:duration in seconds"

    // ---- health. "Bf" is the singer at the player's place, even if the player sings the opponent's part. While the
    // player is protected from losing health, the "ChangeBf" actions and ChangeMainPlayerHealth do nothing: they don't
    // heal, either. SetPlayerHealth and ChangeMainPlayerHealthPercent still work then, up and down.
    void ChangeBfHealth(float amount) { ChangeBf(amount, true, false); }
    void ChangeBfHealthHasMinHp(float amount) { ChangeBf(amount, true, true); }
    void ChangeBfHealthPercent(float factor);
    void ChangeBfHealthPercentHasMinHp(float factor);
    // A loss is multiplied by the stage's bfDamageReceivedRatio, and truncated if `amount` is a whole number.
    void ChangeMainPlayerHealth(Argument amount);
    void ChangeMainPlayerHealthPercent(float factor);
    void SetPlayerHealth(float health);
    void SetPlayerMaxHealth(float health);
    void SetPlayerHealth2(int health);
    void ChangePlayerHealth2(int amount);

    // ---- what costs health, and what heals
    void ChangeEnemyDamage(float amount);
    void ChangeMinHPRemainWhenEnemyDamage(int health);
    void ChangeHPReduceWhenMissNote(float amount);
    void ResetHPReduceWhenMissNote();
    void ChangeHPReduceWhenPressWrongNote(float amount);
    void ResetHPReduceWhenPressWrongNote();
    void ChangeHpBonusByLongNoteRatio(float ratio);
    void ResetHpBonusByLongNoteRatio();
    void ChangeHealthIncreaseRatio(float ratio);
    void ResetHealthIncreaseRatio();

    // ---- who sings, and with what notes
    void ChangeMyPlayerInMap(Argument singer); // an object, or its path below the stage
    void ChangeOpPlayerInMap(Argument singer);
    void ChangeGirlFriendInMap(Ref<Object> singer);
    void ChangeMyPlayer(std::shared_ptr<AnimationController>); // new animations for the singer at the player's place
    void ChangeOpponentPlayer(std::shared_ptr<AnimationController>);
    void ChangeGirlfriendPlayer(std::shared_ptr<AnimationController>);
    void ChangeTextScoreBonusEffect_48(std::shared_ptr<Template>);
    void ChangeCustomGameOver(Ref<Object> animated);
    void ChangeTapArea(std::shared_ptr<Template>);
    void MappingNote(std::shared_ptr<NoteMappingData>);

    // ---- score and story
    void AddGameScore(Argument); // a whole number is added; any other is a factor
    void NextLevel();
    void GoToHome();
    void UnlockWeekStoryMode(std::string weekId);
    void UnlockWeekStoryModeNoteUp(std::string weekId);
    void ChangeListSongWeekStoryMode(std::string weekAndSongs); // "week:song,song"

    // ---- sound, achievements, letters
    void PlaySound(std::shared_ptr<Sound>);
    void PlayBGMusic(std::shared_ptr<Sound>); // null stops the music
    void FireActionEvent(std::shared_ptr<ActionEvent>);
    void ShowTextGameController(int maxSeconds);

    // ---- give the tool's own object a random position or rotation between two corners, "x,y,z:x,y,z"
    void RandomPosition(std::string);
    void RandomRotation(std::string);

private:
    void Complain(const char* action, const std::string& text) const;
    template<class F> void WithTwo(const char* action, const std::string& text, F run, bool isExactlyTwo = false) const;
    void Shake(const std::string& text, const char* action, bool position, bool rotation, bool scale) const;
    bool DrawBetween(const char* action, const std::string& corners, Vec3& drawn) const;
    void ChangeBf(float amount, bool isScaled, bool hasFloor);
    void ChangeSinger(CharacterType place, const Argument& singer, const char* action);

    FIELDS(AnimationTool, Component)
    OPERATIONS(SetMainCamZoom46, SetCameraZoom, SetMapZoom, FocusCharacter, LockFocusCharacter, UnlockFocusCharacter,
               FocusSceneObject, UnFocusSceneObjectIn, ScreenShakePosition, ScreenShakeRotation, ScreenShakeScale,
               AddScrollSpeed, ChangeScrollSpeed, ChangeBfHealth, ChangeBfHealthHasMinHp, ChangeBfHealthPercent,
               ChangeBfHealthPercentHasMinHp, ChangeMainPlayerHealth, ChangeMainPlayerHealthPercent, SetPlayerHealth,
               SetPlayerMaxHealth, SetPlayerHealth2, ChangePlayerHealth2, ChangeEnemyDamage,
               ChangeMinHPRemainWhenEnemyDamage, ChangeHPReduceWhenMissNote, ResetHPReduceWhenMissNote,
               ChangeHPReduceWhenPressWrongNote, ResetHPReduceWhenPressWrongNote, ChangeHpBonusByLongNoteRatio,
               ResetHpBonusByLongNoteRatio, ChangeHealthIncreaseRatio, ResetHealthIncreaseRatio, ChangeMyPlayerInMap,
               ChangeOpPlayerInMap, ChangeGirlFriendInMap, ChangeMyPlayer, ChangeOpponentPlayer, ChangeGirlfriendPlayer,
               ChangeTextScoreBonusEffect_48, ChangeCustomGameOver, ChangeTapArea, MappingNote, AddGameScore, NextLevel,
               GoToHome, UnlockWeekStoryMode, UnlockWeekStoryModeNoteUp, ChangeListSongWeekStoryMode, PlaySound,
               PlayBGMusic, FireActionEvent, ShowTextGameController, RandomPosition, RandomRotation)
};

}
