#include "game/core/mode_table.h"

namespace turnsong {

Mode ModeOf(GameMode mode) {
    switch (mode) {
    case GameMode::FreePlay:
        return {.title = "Free Play",
                .challengeScene = "GameChallenge",
                .songList = "LevelSelect2",
                .isListInHub = true,
                .isSongSold = true,
                .isRanked = true,
                .hasSongOptions = true,
                .recommendsSongs = true};
    case GameMode::StoryMode:
        return {.title = "Story Mode",
                .challengeScene = "GameChallenge",
                .songs = SongChoice::Story,
                .freePlay = GameMode::FreePlay,
                .isStory = true,
                .isRanked = true,
                .mayChangeMusic = false};
    case GameMode::EventMode: return {.title = "Event Mode", .songList = "EventRegular", .songs = SongChoice::OfEvent};
    case GameMode::Challenge: return {.title = "Challenge", .scene = "GameChallenge", .mayChangeMusic = false};
    case GameMode::PlinkaroFreePlay:
        return {.title = "Plinkaro",
                .scene = "PlinkaroGame",
                .challengeScene = "GameChallengePlinkaro",
                .songList = "LevelSelectPlinkaro",
                .oldSongKey = "-2zorbel{}",
                .oldScoreKey = "-2zorbel{}",
                .isOnLanes = false,
                .isSongSold = true,
                .hasLuckyStars = false,
                .ignoresHealthEvents = true};
    case GameMode::FreePlayShottingGame:
        return {.title = "Shooting Game",
                .scene = "ShottingGame",
                .challengeScene = "GameChallengeShooting",
                .songList = "LevelSelectShottingGame",
                .oldSongKey = "shotting-{}",
                .oldScoreKey = "shotting-{}",
                .isOnLanes = false,
                .isSongSold = true,
                .ignoresHealthEvents = true,
                .recommendsSongs = true};
    case GameMode::CharacterTest:
        return {.title = "Character Test",
                .scene = "GameCharTestSimulator",
                .songList = "CharacterSelect",
                .isListInHub = true,
                .songs = SongChoice::OfCharacterTest,
                .oldSongKey = "ctest--{}",
                .oldScoreKey = "ctest-{}",
                .isCharacterTest = true,
                .ignoresHealthEvents = true};
    case GameMode::FreePlayNoteUp:
        return {.title = "Free Play Note Up",
                .scene = SCENE_GAME_NOTE_UP,
                .challengeScene = "GameChallengeDownToUp",
                .songList = "LevelSelect2",
                .isListInHub = true,
                .songs = SongChoice::NoteUp,
                .isSongSold = true,
                .hasSongOptions = true,
                .recommendsSongs = true};
    case GameMode::StoryModeNoteUp:
        return {.title = "Story Mode Note Up",
                .scene = SCENE_GAME_NOTE_UP,
                .songs = SongChoice::StoryNoteUp,
                .oldScoreKey = "note-up{}",
                .freePlay = GameMode::FreePlayNoteUp,
                .isStory = true,
                .mayChangeMusic = false};
    case GameMode::TwoZorbel:
        return {.title = "Two Zorbel",
                .scene = "GameTwoZorbel",
                .songList = "LevelSelectTwoZorbel",
                .isListInHub = true,
                .oldSongKey = "{}-2zorbel",
                .oldScoreKey = "-2zorbel{}", // unlike the song's own
                .hasBannerRewards = false,
                .ignoresHealthEvents = true};
    case GameMode::Food:
        return {.title = "Food", .scene = "GameFood", .hasBannerRewards = false, .ignoresHealthEvents = true};
    case GameMode::CharacterTestV2:
        return {.title = "Character Test 2",
                .scene = "GameCharTestSimulatorV2",
                .songList = "LevelSelectCharTestSimulatorV2",
                .isCharacterTest = true,
                .ignoresHealthEvents = true};
    case GameMode::FreePlayLandscape:
        return {.title = "Free Play Landscape",
                .scene = SCENE_GAME_LANDSCAPE,
                .isLandscape = true,
                .isSongSold = true,
                .recommendsSongs = true};
    case GameMode::FreePlayNoteUpLandscape:
        return {.title = "Free Play Note Up Landscape",
                .scene = "GameDownToUpLandscape",
                .isLandscape = true,
                .isSongSold = true};
    case GameMode::PracticeFreePlay: return {.title = "Practice", .isPractice = true};
    }
    return {}; // a number from outside that stands for no mode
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
