#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

std::string ReadFile(const std::filesystem::path& file); // whole; throws if it can't be read

// A new, empty folder, which is deleted with its content when this object is destroyed.
struct TemporaryFolder : std::filesystem::path {
    TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder();
};

// Locks a folder for one running game. Throws if another one has locked it. A read-only folder needs no lock.
class FolderLock {
public:
    explicit FolderLock(const std::filesystem::path& folder);
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;
    ~FolderLock();

private:
    int file = -1;
};

// Files below one folder, such as the player's data folder. Paths can come from catalogues, servers and players. So a
// path that leads out of the folder counts as missing, and can't be written.
class Files {
public:
    explicit Files(std::filesystem::path folder);

    bool Has(std::string_view path) const;
    std::optional<std::string> Read(std::string_view path) const;
    bool Write(std::string_view path, std::string_view bytes) const; // atomic, with a temporary file; creates folders
    bool Delete(std::string_view path) const;                        // true if the path doesn't exist afterwards
    std::vector<std::string> List(std::string_view path) const;      // names in this folder, sorted

    // The full path; empty if it leads out of the folder.
    std::optional<std::filesystem::path> Find(std::string_view path) const;
    const std::filesystem::path& Folder() const { return folder; }

private:
    std::filesystem::path folder;
};

// True for a plain file name: no folder, no drive, not hidden, and no characters that are special in any file system.
bool IsPlainName(std::string_view name);

}
