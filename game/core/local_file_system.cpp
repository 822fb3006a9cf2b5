#include "game/core/local_file_system.h"
#include "engine/base/background.h"
#include "engine/base/service.h"
#include "engine/store/files.h"
#include "game/core/debug_log.h"
#include <future>
#include <thread>

namespace turnsong {

namespace {

// Runs `work` on a thread of its own. Unlike with std::async, destroying the future doesn't wait for it.
template<class F> auto RunAside(F work) {
    std::packaged_task<decltype(work())()> task(std::move(work));
    auto result = task.get_future();
    std::thread(std::move(task)).detach();
    return result;
}

}

void LocalFileSystem::LogWrite(const std::string& path) {
    DebugLog::Log("{}", path);
    const std::string folder = std::filesystem::path(path).parent_path().string();
    const auto place = The<Files>().Find(folder);
    std::error_code error;
    if (place && !std::filesystem::exists(*place, error)) DebugLog::Log("Create directory: {}", folder);
}

bool LocalFileSystem::FileExists(const std::string& path) const { return The<Files>().Has(path); }

void LocalFileSystem::DeleteFile(const std::string& path) {
    if (FileExists(path) && !The<Files>().Delete(path)) throw std::runtime_error("can't delete " + path);
}

void LocalFileSystem::DeleteDirectory(const std::string& path) {
    if (!The<Files>().Delete(path)) throw std::runtime_error("can't delete " + path);
}

std::string LocalFileSystem::ReadText(const std::string& path) const {
    auto text = The<Files>().Read(path);
    if (!text) throw std::runtime_error("can't read " + path);
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    return text->starts_with(byteOrderMark) ? text->substr(byteOrderMark.size()) : *text;
}

std::string LocalFileSystem::WriteText(const std::string& path, const std::string& content) {
    LogWrite(path);
    if (The<Files>().Write(path, content)) return path;
    LogError("Can't write {}", path);
    return "";
}

Routine LocalFileSystem::ReadBytesAsync(std::string path) {
    auto reading = RunAside([files = The<Files>(), path] { return files.Read(path); });
    while (!HasEnded(reading)) co_yield NextFrame();
    auto bytes = reading.get();
    if (!bytes) throw std::runtime_error("can't read " + path);
    co_yield std::move(*bytes);
}

Routine LocalFileSystem::WriteBytesAsync(std::string path, std::string content) {
    LogWrite(path);
    auto writing =
        RunAside([files = The<Files>(), path, content = std::move(content)] { return files.Write(path, content); });
    while (!HasEnded(writing)) co_yield NextFrame();
    const bool isWritten = writing.get();
    if (!isWritten) LogError("Can't write {}", path);
    co_yield isWritten;
}

}
