#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace turnsong {

// Creates an audio or video file with the ffmpeg program, which has to be installed. Its messages go to this program's
// standard output and error. Throws if ffmpeg fails or the file is missing or empty afterwards.
void RunFfmpeg(std::vector<std::string> arguments, const std::filesystem::path& output);

}
