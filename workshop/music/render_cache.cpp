#include "workshop/music/render_cache.h"

#include "engine/base/json.h"
#include "engine/store/files.h"

#include <algorithm>
#include <cstdio>
#include <unistd.h>

namespace music {

namespace fs = std::filesystem;

namespace {

// Two 64-bit hashes (FNV-1a) with different starting values, so that no two pieces get the same name.
std::string Fingerprint(std::string_view text) {
    std::string name;
    for (uint64_t number : {14695981039346656037u, 1099511628211u * 31}) {
        for (const char c : text) number = (number ^ uint8_t(c)) * 1099511628211u;
        char digits[17];
        std::snprintf(digits, sizeof digits, "%016llx", static_cast<unsigned long long>(number));
        name += digits;
    }
    return name;
}

void ShareFile(const fs::path& from, const fs::path& to) {
    fs::remove(to);
    std::error_code isOnAnotherDisk;
    fs::create_hard_link(from, to, isOnAnotherDisk);
    if (isOnAnotherDisk) fs::copy_file(from, to);
}

} // namespace

RenderCache::RenderCache(fs::path folder, const fs::path& sources) : folder(std::move(folder)) {
    fs::create_directories(this->folder);
    std::vector<fs::path> files;
    for (const fs::directory_entry& entry : fs::directory_iterator(sources)) {
        if (entry.is_regular_file()) files.push_back(entry.path());
    }
    std::ranges::sort(files);
    for (const fs::path& file : files) code += engine::ReadFile(file);
    code = Fingerprint(code);
}

std::string RenderCache::KeyOf(const Piece& piece, const Choir& choir) const {
    std::string all = code + piece.text;
    for (const char* part : {"opponent", "player", "guests"}) {
        for (const std::string& name : SingersOf(piece, part)) {
            if (!name.empty()) all += engine::WriteJson(engine::TypeOf<Singer>(), &choir.Find(name));
        }
    }
    return Fingerprint(all);
}

std::string RenderCache::KeyOf(const Singer& singer) const {
    return Fingerprint(code + engine::WriteJson(engine::TypeOf<Singer>(), &singer));
}

void RenderCache::Provide(const Files& files, const std::string& key,
                          const std::function<void(const Files&)>& make) const {
    if (folder.empty()) return make(files);
    Files kept, fresh;
    for (size_t i = 0; i < files.size(); ++i) {
        kept.push_back(folder / (key + "-" + std::to_string(i)));
        fresh.push_back(kept[i].string() + "." + std::to_string(getpid())); // another build may write the same file
    }
    if (!std::ranges::all_of(kept, [](const fs::path& file) { return fs::exists(file); })) {
        make(fresh);
        for (size_t i = 0; i < files.size(); ++i) fs::rename(fresh[i], kept[i]);
    }
    for (size_t i = 0; i < files.size(); ++i) ShareFile(kept[i], files[i]);
}

void RenderCache::Tidy() const {
    if (folder.empty()) return;
    const auto longAgo = fs::file_time_type::clock::now() - std::chrono::hours(1);
    for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
        std::error_code isGone; // another build may delete files at the same time
        if (entry.hard_link_count(isGone) == 1 && entry.last_write_time(isGone) < longAgo && !isGone) {
            fs::remove(entry.path(), isGone);
        }
    }
}

} // namespace music
