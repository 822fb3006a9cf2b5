#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace turnsong {

// Makes a file of sound or pictures with the ffmpeg program, which has to be installed. Its messages go where ours go.
// Throws when there is no such file afterwards.
void RunFfmpeg(std::vector<std::string> arguments, const std::filesystem::path& output);

}
