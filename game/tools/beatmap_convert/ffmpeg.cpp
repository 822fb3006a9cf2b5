#include "game/tools/beatmap_convert/ffmpeg.h"
#include "engine/base/text.h"
#include <cstring>
#include <spawn.h>
#include <stdexcept>
#include <sys/wait.h>

namespace turnsong {
using namespace engine;

void RunFfmpeg(std::vector<std::string> arguments, const std::filesystem::path& output) {
    arguments.insert(arguments.begin(), {"ffmpeg", "-nostdin", "-v", "error", "-y"});
    // An absolute path, because ffmpeg would take "-out" for an option, and "Re:Zero" for a protocol.
    arguments.push_back(std::filesystem::absolute(output));
    std::vector<char*> list;
    for (std::string& argument : arguments) list.push_back(argument.data());
    list.push_back(nullptr);

    pid_t process = 0;
    if (const int error = posix_spawnp(&process, "ffmpeg", nullptr, nullptr, list.data(), environ))
        throw std::runtime_error(Format("ffmpeg can't be started: {}", std::strerror(error)));
    int status = 0;
    while (waitpid(process, &status, 0) < 0 && errno == EINTR) {
    }
    std::error_code none;
    if (status != 0 || std::filesystem::file_size(output, none) == 0 || none)
        throw std::runtime_error(Format("ffmpeg couldn't make {}", output.string()));
}

}
