#pragma once
#include "engine/motion/animator.h"
#include "engine/scene/template.h"
#include "game/catalogue/note_mapping_data.h"
#include "game/gameplay/stage/character.h"
#include "game/progression/activity/action_event.h"

namespace turnsong {

// What a stage can do to the run that is played on it. Its events and the events of its animation clips call these
// actions by name, with one argument at most. Where there is no run, those that need one do nothing.
//
// A text holds several values: "1.5:0.5". What can't be read does nothing, and the log says so. Where a whole number does
// something else than a number, 2 is a whole one, and 2.0 isn't.
class AnimationTool : public Component {
public:
    // ---- the view; see StageView
    void SetMainCamZoom46(Argument); // "size:seconds"; or an object: its place, its turn, its scale's y and z are these two
    void SetCameraZoom(std::string); // "zoom:seconds"
    void SetMapZoom(std::string);
    void FocusCharacter(int who); // 0 the companion, 1 who stands at the player's place, 2 at the opponent's
    void LockFocusCharacter();
    void UnlockFocusCharacter();
    void FocusSceneObject(Ref<Object>);
    void UnFocusSceneObjectIn(float seconds);
    void ScreenShakePosition(std::string); // "seconds,strength:seconds,strength", of the stage and of the lanes
    void ScreenShakeRotation(std::string);
    void ScreenShakeScale(std::string);

    // ---- how fast notes travel
    void AddScrollSpeed(std::string);    // "more:seconds"
    void ChangeScrollSpeed(std::string); // "times the song's own:seconds"

    // ---- health. "Bf" is who stands at the player's place, also when the player sings the opponent's part. A shield takes
    // a change that heals, too; SetPlayerHealth and the percent of the player pass it by.
    void ChangeBfHealth(float amount) { ChangeBf(amount, true, false); }
    void ChangeBfHealthHasMinHp(float amount) { ChangeBf(amount, true, true); }
    void ChangeBfHealthPercent(float factor);
    void ChangeBfHealthPercentHasMinHp(float factor);
    void ChangeMainPlayerHealth(Argument amount); // a whole number takes whole points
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
    void ChangeMyPlayer(std::shared_ptr<AnimationController>); // who stands at the player's place moves so from now on
    void ChangeOpponentPlayer(std::shared_ptr<AnimationController>);
    void ChangeGirlfriendPlayer(std::shared_ptr<AnimationController>);
    void ChangeTextScoreBonusEffect_48(std::shared_ptr<Template>);
    void ChangeCustomGameOver(Ref<Object> animated);
    void ChangeTapArea(std::shared_ptr<Template>);
    void MappingNote(std::shared_ptr<NoteMappingData>);

    // ---- score and story
    void AddGameScore(Argument); // a whole number is added; another one is a factor
    void NextLevel();
    void GoToHome();
    void UnlockWeekStoryMode(std::string weekId);
    void UnlockWeekStoryModeNoteUp(std::string weekId);
    void ChangeListSongWeekStoryMode(std::string weekAndSongs); // "week:song,song"

    // ---- sound, achievements, letters
    void PlaySound(std::shared_ptr<Sound>);
    void PlayBGMusic(std::shared_ptr<Sound>); // none: silence
    void FireActionEvent(std::shared_ptr<ActionEvent>);
    void ShowTextGameController(int mostSeconds);

    // ---- the tool's own object: between two corners, "x,y,z:x,y,z"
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
