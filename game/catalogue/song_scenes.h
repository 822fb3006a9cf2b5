#pragma once

// The scenes in which songs are played.
namespace turnsong {

constexpr const char* SCENE_GAME = "Game";
constexpr const char* SCENE_GAME_LANDSCAPE = "GameLandscape";
constexpr const char* SCENE_GAME_NOTE_UP = "GameDownToUp";
constexpr const char* SCENE_GAME_NOTE_UP_LANDSCAPE = "GameDownToUpLandscape";
constexpr const char* SCENE_GAME_TWO_ZORBEL = "GameTwoZorbel";
constexpr const char* SCENE_GAME_PLINKARO = "PlinkaroGame";
constexpr const char* SCENE_GAME_SHOTTING_GAME = "ShottingGame";
constexpr const char* SCENE_GAME_CHARACTER_TEST = "GameCharTestSimulator";
constexpr const char* SCENE_GAME_CHARACTER_TEST_V2 = "GameCharTestSimulatorV2";
constexpr const char* SCENE_GAME_CHALLENGE = "GameChallenge";
constexpr const char* SCENE_GAME_CHALLENGE_NOTE_UP = "GameChallengeDownToUp";
constexpr const char* SCENE_GAME_CHALLENGE_PLINKARO = "GameChallengePlinkaro";
constexpr const char* SCENE_GAME_CHALLENGE_SHOOTING_GAME = "GameChallengeShooting";

}
