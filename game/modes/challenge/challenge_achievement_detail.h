#pragma once
#include "engine/ui/controls.h"
#include "game/progression/achievements/challenge.h"

namespace turnsong {

class TabHeader;

// The panel for a task of a challenge. It describes the task, lets the player choose a game mode for it, and starts it.
class ChallengeAchievementDetail : public Component {
public:
    // set in the template
    Ref<Label> txtTitle, txtDescription;
    // On the play button if the player skipped the task with an advert: playing it then costs another advert
    Ref<Object> adsIcon;
    Ref<Button> playButton;
    Ref<Image> imgIcon;
    Ref<TabHeader> noteDownButton, noteUpButton, plinkaroButton, shootingGameButton;
    Ref<Object> gameDificultModeEasy, gameDificultModeNormal, gameDificultModeHard, gameDificultModeHell;

    void Show(ChallengePtr, std::shared_ptr<ChallengeAchievement>);
    void Hide() { object->SetActive(false); }

    void SelectNoteDownMode() { Select(GameMode::FreePlay); }
    void SelectNoteUpMode() { Select(GameMode::FreePlayNoteUp); }
    void SelectPlinkaroMode() { Select(GameMode::PlinkaroFreePlay); }
    void SelectShootingGameMode() { Select(GameMode::FreePlayShottingGame); }

    void OnPlayButtonClicked();

private:
    struct Tab {
        GameMode mode;
        Ref<TabHeader> header;
    };
    std::array<Tab, 4> Tabs() const;
    bool IsSolvedByAd() const { return achievement->HasStoredMarkIn(challenge->id); }
    void Select(GameMode);
    void PlayChallenge();

    ChallengePtr challenge;
    CheckedPtr<ChallengeAchievement> achievement;
    GameMode chosenMode = GameMode::FreePlay;

    FIELDS(ChallengeAchievementDetail, Component, txtTitle, txtDescription, adsIcon, playButton, imgIcon,
           noteDownButton, noteUpButton, plinkaroButton, shootingGameButton, gameDificultModeEasy,
           gameDificultModeNormal, gameDificultModeHard, gameDificultModeHell)
    OPERATIONS(Hide, SelectNoteDownMode, SelectNoteUpMode, SelectPlinkaroMode, SelectShootingGameMode,
               OnPlayButtonClicked)
};

}
