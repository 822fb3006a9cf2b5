#pragma once
#include "engine/base/clock.h"
#include "engine/base/json.h"
#include "game/core/compare_mode.h"
#include "game/core/game_mode.h"
#include <string>
#include <vector>

// Small helpers that the whole game shares. Those for scene objects are in objects/scene_object_extensions.h.
namespace turnsong::CommonExtensions {

bool Compare(CompareMode, int a, int b);
bool Compare(CompareMode, float a, float b);                             // without a tolerance
std::string GetOperatorText(CompareMode, const std::string& color = ""); // "<", in a colour if one is given
std::string GetOperatorWords(CompareMode);                               // "less than"

std::string ToOrdinal(int n);                 // 1 is "1st"; throws below 1
std::string GetDescription(GameMode);         // the name that is shown to players
std::string GetDifficultyName(DifficultMode); // suffix of stage files: "-hard"; "" for normal
std::string DateToText(Date);
std::string FormatCountdown(Date::duration); // "01d - 02:03:04", or "02:03:04" for less than a day

template<class T> std::string ToJson(const T& record) { return WriteJson(record, true); }

// SplitIds splits a text at its commas and leaves out empty parts. JoinIds does the reverse.
std::vector<std::string> SplitIds(std::string_view ids);
std::string JoinIds(const std::vector<std::string>& ids);

std::string RemoveInvalidFileChars(const std::string& text); // keeps only letters, digits, "_" and "."

// Where a download is cached, below the player's data folder: folder/host/path. Empty if `url` isn't a web address.
std::string GetCachePathForUrl(const std::string& url, const std::string& folder);

}
