#include "engine/store/files.h"
#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdlib>
#include <fcntl.h>
#include <fstream>
#include <stdexcept>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace engine {

namespace fs = std::filesystem;

constexpr std::chrono::seconds LOCK_PATIENCE(3);

TemporaryFolder::TemporaryFolder() {
    std::string name = std::filesystem::temp_directory_path() / "turnsong-XXXXXX";
    if (!mkdtemp(name.data())) throw std::runtime_error("no folder can be made in " + name);
    assign(name);
}

TemporaryFolder::~TemporaryFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(*this, ignored);
}

std::string ReadFile(const fs::path& file) {
    std::ifstream in(file, std::ios::binary);
    std::string bytes(fs::file_size(file), '\0');
    if (!in.read(bytes.data(), std::streamsize(bytes.size()))) throw std::runtime_error("it can't be read");
    return bytes;
}

// The system removes the lock when the process ends, even if it crashes. On a slow device, that can be seconds after the
// window has closed, and the player may already have started the game again.
FolderLock::FolderLock(const fs::path& folder) {
    std::error_code ignored;
    fs::create_directories(folder, ignored);
    file = open((folder / ".open").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644);
    const auto isTaken = [this] { return flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; };
    const auto end = std::chrono::steady_clock::now() + LOCK_PATIENCE;
    while (file >= 0 && isTaken()) {
        if (std::chrono::steady_clock::now() >= end) {
            close(file);
            throw std::runtime_error("it is open already, with the player's files in " + folder.string());
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
}

FolderLock::~FolderLock() {
    if (file >= 0) close(file);
}

Files::Files(fs::path folder) : folder(std::move(folder)) {}

std::optional<fs::path> Files::Find(std::string_view path) const {
    const fs::path inside = fs::path(path).lexically_normal();
    const bool leadsOut = inside.is_absolute() || (!inside.empty() && *inside.begin() == "..");
    if (leadsOut || path.find('\0') != path.npos) return {};
    return folder / inside;
}

bool Files::Has(std::string_view path) const {
    const auto file = Find(path);
    std::error_code none;
    return file && fs::is_regular_file(*file, none);
}

std::optional<std::string> Files::Read(std::string_view path) const {
    if (!Has(path)) return {};
    try {
        return ReadFile(*Find(path));
    } catch (const std::runtime_error&) {
        return {};
    }
}

// A temporary name for a file that is being written. It differs for each write, even between processes.
static fs::path PlaceAside(const fs::path& file) {
    static std::atomic<int> last;
    return file.parent_path() /
           ("." + file.filename().string() + "." + std::to_string(getpid()) + "-" + std::to_string(++last) + ".part");
}

bool Files::Write(std::string_view path, std::string_view bytes) const {
    const auto file = Find(path);
    if (!file || !file->has_filename()) return false;
    std::error_code error;
    fs::create_directories(file->parent_path(), error);
    if (fs::is_directory(*file, error)) return false;

    const fs::path aside = PlaceAside(*file);
    std::ofstream out(aside, std::ios::binary | std::ios::trunc);
    out.write(bytes.data(), std::streamsize(bytes.size()));
    out.close();
    if (out) fs::rename(aside, *file, error);
    if (out && !error) return true;
    fs::remove(aside, error);
    return false;
}

bool Files::Delete(std::string_view path) const {
    const auto file = Find(path);
    std::error_code error;
    if (!file || fs::equivalent(*file, folder, error)) return false;
    fs::remove_all(*file, error);
    return !error;
}

std::vector<std::string> Files::List(std::string_view path) const {
    std::vector<std::string> names;
    std::error_code error;
    const auto inside = Find(path);
    if (!inside) return names;
    for (const auto& entry : fs::directory_iterator(*inside, error)) {
        const std::string name = entry.path().filename().string();
        if (name[0] != '.') names.push_back(name); // hidden files may be half written
    }
    std::ranges::sort(names);
    return names;
}

bool IsPlainName(std::string_view name) {
    constexpr std::size_t LONGEST_NAME = 200; // bytes; leaves room for an extension
    if (name.empty() || name.size() > LONGEST_NAME || name.front() == '.' || name.front() == ' ') return false;
    if (name.back() == '.' || name.back() == ' ') return false;
    return std::ranges::none_of(name, [](unsigned char c) {
        return c < 0x20 || c == 0x7F || std::string_view("/\\:*?\"<>|").find(char(c)) != std::string_view::npos;
    });
}

}
