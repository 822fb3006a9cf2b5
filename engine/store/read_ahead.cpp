#include "engine/store/read_ahead.h"
#include "engine/base/background.h"
#include "engine/base/json_tree.h"
#include "engine/base/service.h"
#include <algorithm>

namespace engine {

// Skips assets that are already loaded, because everything that they refer to was loaded with them.
ReadAhead::ReadAhead(std::string path) : resources(The<Resources>()) {
    for (const auto& [entry, asset] : resources.known) seen.insert(entry.first);
    if (seen.contains(path)) return;
    const auto run = std::make_shared<std::packaged_task<void()>>([this, path = std::move(path)] { Read(path, true); });
    done = run->get_future();
    task = AddBackgroundTask([run] { (*run)(); });
    MoveTaskToFront(task);
    resources.ahead.push_back(this);
}

ReadAhead::~ReadAhead() {
    std::erase(resources.ahead, this);
    isGivenUp = true;
    if (!WasLoaded() && !CancelTask(task)) done.wait();
}

bool ReadAhead::IsDone() const { return WasLoaded() || HasEnded(done); }

float ReadAhead::Progress() const { return WasLoaded() ? 1 : progress.load(); }

std::optional<AssetFile> ReadAhead::TakeFile(const std::string& file) {
    if (!IsDone()) return {};
    const auto found = files.extract(file);
    return found ? std::optional(std::move(found.mapped())) : std::nullopt;
}

AssetMaker ReadAhead::TakeMaker(const std::string& file) {
    if (!IsDone()) return {};
    const auto found = makers.extract(file);
    return found ? std::move(found.mapped()) : AssetMaker();
}

// ---- on the worker thread

// Called for every string in a file, since each may be an asset's path. Reads the file with this name, and all files in
// a folder with this name, such as a singer's poses, unless it is a top-level folder.
void ReadAhead::Read(const std::string& path, bool isTemplate) {
    if (isGivenUp || !seen.insert(path).second) return;
    const std::size_t slash = path.rfind('/');
    const std::string parent = slash == path.npos ? "" : path.substr(0, slash + 1), own = path.substr(parent.size());
    for (const auto& folder : resources.folders)
        for (const std::string& name : NamesIn(*folder, parent)) {
            if (name.starts_with(own + ".")) ReadFile(*folder, parent + name);
            if (name != own || parent.empty()) continue;
            for (const std::string& within : NamesIn(*folder, path))
                Read(path + "/" + within.substr(0, within.rfind('.')), false);
        }
    if (isTemplate && files.contains(path + ".json")) templates.push_back(path);
}

static void ForEachText(const Json& json, const std::function<void(const std::string&, bool isTemplate)>& tell) {
    for (const auto& [key, part] : json.items())
        if (part.is_string()) tell(part.get_ref<const std::string&>(), key == "template");
        else if (part.is_structured()) ForEachText(part, tell);
}

// Ignores errors, because code that needs the file reads it again, and reports them then.
void ReadAhead::ReadFile(const AssetFolder& folder, const std::string& name) {
    if (files.contains(name) || makers.contains(name)) return; // the same file in an earlier folder has priority
    try {
        const AssetFile file = folder.Open(name);
        if (file.Ending() == ".json") {
            const AssetFile& parsed = files.emplace(name, AssetFile(name, file.Read())).first->second;
            float texts = 0, read = 0;
            if (files.size() == 1) ForEachText(*parsed.Tree(), [&](const std::string&, bool) { ++texts; });
            ForEachText(*parsed.Tree(), [&](const std::string& text, bool isTemplate) {
                Read(text, isTemplate);
                // Counts only the strings in the first file, because the total isn't known in advance.
                if (texts > 0) progress = ++read / texts;
            });
        } else if (const AssetReader::Read read = ReaderOf(file.Ending())) {
            AssetMaker& maker = makers[name]; // stays empty if the file can't be read
            maker = read(file);
        }
    } catch (const std::exception&) {
    }
}

const std::vector<std::string>& ReadAhead::NamesIn(const AssetFolder& folder, const std::string& path) {
    const auto [entry, isNew] = names.try_emplace({&folder, path});
    if (isNew) entry->second = folder.List(path);
    return entry->second;
}

}
