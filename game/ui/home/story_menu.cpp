#include "game/ui/home/story_menu.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

void StoryMenu::Start() {
    SceneController::Start();
    ChooseDifficulty(int(TheLevel().gameDifficultMode));
    AudioManager2::Instance().PlayBGMusic(music);
    if (litLamp) litLamp->SetActive(TheLevel().IsWeekCompleted(GameMode::StoryMode, TheLevel().weeksInfo.back().week));
}

void StoryMenu::ChooseDifficulty(int difficulty) {
    TheLevel().gameDifficultMode = DifficultMode(difficulty);
    for (int i = 0; i < int(marks.size()); ++i) marks[std::size_t(i)]->SetActive(i == difficulty);
}

// The first one that isn't cleared; when all are, the last again.
int StoryMenu::WeekToPlay() {
    const auto& weeks = TheLevel().weeksInfo;
    const auto isOpen = [](const WeekInfo& info) { return !TheLevel().IsWeekCompleted(GameMode::StoryMode, info.week); };
    const auto open = std::ranges::find_if(weeks, isOpen);
    return open != weeks.end() ? open->week : weeks.back().week;
}

void StoryMenu::Play() {
    const int week = WeekToPlay();
    TheLevel().currentWeek = week;
    StartRoutine(LoadSongSceneRoutine({.song = TheLevel().GetWeekSong(week).front(),
                                       .mode = GameMode::StoryMode,
                                       .difficulty = TheLevel().gameDifficultMode}));
}

REGISTER(StoryMenu)

}
