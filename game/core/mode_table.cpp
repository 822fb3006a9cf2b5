#include "game/core/mode_table.h"
#include "game/core/game_config.h"

namespace turnsong {

Mode ModeOf(GameMode mode) {
    switch (mode) {
    case GameMode::FreePlay:
        return {.title = "Free Play",
                .challengeScene = "GameChallenge",
                .songList = "LevelSelect2",
                .mustUnlockSongs = true,
                .isRanked = true,
                .hasSongOptions = true,
                .recommendsSongs = true};
    case GameMode::StoryMode:
        return {.title = "Story Mode",
                .challengeScene = "GameChallenge",
                .songs = SongChoice::Story,
                .highScoreMode = GameMode::FreePlay,
                .isStory = true,
                .isRanked = true,
                .mayChangeMusic = false};
    case GameMode::EventMode: return {.title = "Event Mode", .home = "EventRegular", .songs = SongChoice::OfEvent};
    case GameMode::Challenge:
        return {.title = "Challenge",
                .scene = "GameChallenge",
                .songList = "Challenge",
                .remoteKey = "OCHALLEGE",
                .weekToClear = &GameConfig::CHALLENGE_UNLOCK_WEEK,
                .invitation = "Hard mode with multi target, dare you to play.",
                .unlockNoticeId = "ChallengeAchievement",
                .unlockNoticeName = "Challenge",
                .unlockNoticeOrder = 4,
                .mayChangeMusic = false};
    case GameMode::PlinkaroFreePlay:
        return {.title = "Plinkaro",
                .scene = "PlinkaroGame",
                .challengeScene = "GameChallengePlinkaro",
                .songList = "LevelSelectPlinkaro",
                .home = "LevelSelectPlinkaro",
                .remoteKey = "OPLINKARO",
                .analyticsName = "Plinkaro",
                .weekToClear = &GameConfig::PLINKARO_MODE_UNLOCK_WEEK,
                .invitation = "Hop the ball follow the music.",
                .unlockNoticeId = "PlinkaroModeAchievement",
                .unlockNoticeName = "Plinkaro",
                .unlockNoticeOrder = 3,
                .oldSongKey = "-2zorbel{}",
                .oldScoreKey = "-2zorbel{}",
                .isOnLanes = false,
                .mustUnlockSongs = true,
                .hasLuckyStars = false,
                .ignoresHealthEvents = true};
    case GameMode::FreePlayShottingGame:
        return {.title = "Shooting Game",
                .scene = "ShottingGame",
                .challengeScene = "GameChallengeShooting",
                .songList = "LevelSelectShottingGame",
                .remoteKey = "OSHOOTINGG",
                .analyticsName = "Shotting",
                .weekToClear = &GameConfig::SHOTTING_GAME_MODE_UNLOCK_WEEK,
                .invitation = "Hold and drag the Gun follow the rhythm (music)",
                .unlockNoticeId = "ShottingModeAchievement",
                .unlockNoticeName = "Shooting",
                .unlockNoticeOrder = 2,
                .oldSongKey = "shotting-{}",
                .oldScoreKey = "shotting-{}",
                .playEvent = "ShootingGameFreePlay",
                .adEvent = "ShottingGameFreePlay",
                .isOnLanes = false,
                .mustUnlockSongs = true,
                .ignoresHealthEvents = true,
                .recommendsSongs = true};
    case GameMode::CharacterTest:
        return {.title = "Character Test",
                .scene = "GameCharTestSimulator",
                .songList = "CharacterSelect",
                .songs = SongChoice::OfCharacterTest,
                .remoteKey = "OCHARTEST",
                .analyticsName = "Character test",
                .weekToClear = &GameConfig::CHARACTER_TEST_MODE_UNLOCK_WEEK,
                .invitation = "Play test your character",
                .oldSongKey = "ctest--{}",
                .oldScoreKey = "ctest-{}",
                .playEvent = "CharacterTestFreePlay",
                .isCharacterTest = true,
                .hasHealth = false,
                .ignoresHealthEvents = true};
    case GameMode::FreePlayNoteUp:
        return {.title = "Free Play Note Up",
                .scene = SCENE_GAME_NOTE_UP,
                .challengeScene = "GameChallengeDownToUp",
                .songList = "LevelSelect2",
                .songs = SongChoice::NoteUp,
                .remoteKey = "ONOTEUP",
                .weekToClear = &GameConfig::NODE_UP_MODE_UNLOCK_WEEk,
                .invitation = "Music note will move from bottom to top.",
                .unlockNoticeId = "NodeUpModeAchievement",
                .unlockNoticeName = "Note Up",
                .unlockNoticeOrder = 5,
                .mustUnlockSongs = true,
                .hasSongOptions = true,
                .recommendsSongs = true};
    case GameMode::StoryModeNoteUp:
        return {.title = "Story Mode Note Up",
                .scene = SCENE_GAME_NOTE_UP,
                .songs = SongChoice::StoryNoteUp,
                .remoteKey = "ONOTEUP",
                .page = "StoryMode",
                .analyticsName = "NoteUp",
                .weekToClear = &GameConfig::NODE_UP_MODE_UNLOCK_WEEk,
                .invitation = "Music note will move from bottom to top.",
                .oldScoreKey = "note-up{}",
                .highScoreMode = GameMode::FreePlayNoteUp,
                .isStory = true,
                .mayChangeMusic = false};
    case GameMode::TwoZorbel:
        return {.title = "Two Zorbel",
                .scene = "GameTwoZorbel",
                .songList = "LevelSelectTwoZorbel",
                .remoteKey = "OTWOZB",
                .weekToClear = &GameConfig::TWO_ZORBEL_MODE_UNLOCK_WEEK,
                .invitation = "2 Player vs offline in single screen.",
                .unlockNoticeId = "TwoZorbelModeAchievement",
                .unlockNoticeName = "Two Zorbel",
                .unlockNoticeOrder = 1,
                .oldSongKey = "{}-2zorbel",
                .oldScoreKey = "-2zorbel{}", // not a mistake: "-2zorbel" is at the other end in oldSongKey
                .playEvent = "TwoZorbelFreePlay",
                .adEvent = "TwoZorbelFreePlay",
                .hasHealth = false,
                .hasBannerRewards = false,
                .ignoresHealthEvents = true};
    case GameMode::Food:
        return {.title = "Food",
                .scene = "GameFood",
                .remoteKey = "FOOD_MODE",
                .analyticsName = "Food Mode",
                .hasBannerRewards = false,
                .ignoresHealthEvents = true};
    case GameMode::CharacterTestV2:
        return {.title = "Character Test 2",
                .scene = "GameCharTestSimulatorV2",
                .songList = "LevelSelectCharTestSimulatorV2",
                .home = "LevelSelectCharTestSimulatorV2",
                .remoteKey = "OCHARTEST2",
                .analyticsName = "Character test V2",
                .weekToClear = &GameConfig::CHARACTER_TEST_MODE_UNLOCK_WEEK,
                .invitation = "Your opponents, without a band. You only hear what you hit.",
                .isCharacterTest = true,
                .hasHealth = false,
                .ignoresHealthEvents = true};
    case GameMode::FreePlayLandscape:
        return {.title = "Free Play Landscape",
                .scene = SCENE_GAME_LANDSCAPE,
                .songList = "LevelSelectLandscape",
                .remoteKey = "OFPLMODE",
                .adEvent = "FreePlay",
                .isLandscape = true,
                .mustUnlockSongs = true,
                .recommendsSongs = true};
    case GameMode::FreePlayNoteUpLandscape:
        return {.title = "Free Play Note Up Landscape",
                .scene = "GameDownToUpLandscape",
                .isLandscape = true,
                .mustUnlockSongs = true};
    case GameMode::PracticeFreePlay:
        return {.title = "Practice",
                .songList = "LevelSelect2",
                .remoteKey = "PRACMODEE",
                .adEvent = "FreePlay",
                .isPractice = true};
    }
    return {}; // not a mode, but a wrong number from a file
}

std::string EventNameOf(GameMode mode, std::string_view Mode::* olderName) {
    const std::string_view older = ModeOf(mode).*olderName;
    return older.empty() ? NameOf(mode) : std::string(older);
}

std::vector<GameMode> AllModes() {
    std::vector<GameMode> modes;
    for (std::size_t i = 0; i < NamesOf(GameMode()).size(); ++i) modes.push_back(GameMode(i));
    return modes;
}

bool IsSongScene(std::string_view name) {
    return !name.empty() && std::ranges::any_of(AllModes(), [&](GameMode one) {
        const Mode mode = ModeOf(one);
        return mode.scene == name || mode.challengeScene == name;
    });
}

}
