#include "engine/store/archive.h"
#include "engine/base/background.h"
#include "engine/base/log.h"
#include "engine/base/service.h"
#include "engine/store/decoded_bytes.h"
#include <algorithm>
#include <unordered_map>
#include <zip.h>

namespace engine {

namespace {

// Limits for downloaded archives. Without them, a small file could unpack to any size (a zip bomb).
constexpr std::size_t MAX_ITEMS = 10'000;
constexpr std::uint64_t LARGEST_ITEM = 256 << 20;  // bytes, unpacked
constexpr std::uint64_t LARGEST_ARCHIVE = 1 << 30; // bytes, unpacked, of all items together
constexpr std::uint64_t DECODED_AHEAD = 512 << 20; // bytes of memory; the rest is decoded when it is needed
constexpr std::time_t PACKED_AT = 1'767'225'600; // date of all items: fixed, so that the same items give the same file

struct CloseZip {
    void operator()(zip_t* zip) const { zip_discard(zip); }
};
struct CloseItem {
    void operator()(zip_file_t* item) const { zip_fclose(item); }
};
using Zip = std::unique_ptr<zip_t, CloseZip>;

Zip OpenZip(const std::filesystem::path& file, int flags) {
    int code = 0;
    Zip zip(zip_open(file.c_str(), flags, &code));
    if (zip) return zip;
    zip_error_t error;
    zip_error_init_with_code(&error, code);
    const std::string what = zip_error_strerror(&error);
    zip_error_fini(&error);
    throw std::runtime_error(what);
}

}

// The items in the file. Only one thread at a time may use them.
class Archive::Items : public AssetFolder {
public:
    explicit Items(const std::filesystem::path& file) : zip(OpenZip(file, ZIP_RDONLY)) {
        const auto count = std::size_t(std::max<zip_int64_t>(zip_get_num_entries(zip.get(), 0), 0));
        if (count == 0) throw std::runtime_error("there is nothing in it");
        if (count > MAX_ITEMS) throw std::runtime_error("it has too many files");
        for (std::size_t i = 0; i < count; ++i) {
            zip_stat_t about;
            zip_stat_init(&about);
            constexpr zip_uint64_t needed = ZIP_STAT_NAME | ZIP_STAT_SIZE;
            if (zip_stat_index(zip.get(), i, 0, &about) != 0 || (about.valid & needed) != needed)
                throw std::runtime_error("its list is damaged");
            const std::string name = about.name;
            if (name.ends_with('/')) continue; // a folder
            size += about.size;
            if (about.size > LARGEST_ITEM || size > LARGEST_ARCHIVE) throw std::runtime_error("it is too large");
            if (places.emplace(name, Place{i, std::size_t(about.size)}).second) names.push_back(name);
        }
    }

    bool Has(const std::string& file) const override { return places.contains(file); }
    AssetFile Open(const std::string& file) const override { return {file, Unpack(places.at(file))}; }
    AssetMaker Read(const std::string& file, AssetReader::Read read) override {
        const auto ahead = decoded.find(file);
        if (ahead == decoded.end()) return read(Open(file));
        AssetMaker maker = std::move(ahead->second);
        decoded.erase(ahead);
        return maker;
    }
    std::vector<std::string> List(std::string_view folder) const override {
        std::vector<std::string> within;
        for (const std::string& name : names) {
            const std::size_t slash = name.rfind('/');
            if (slash != name.npos && std::string_view(name).substr(0, slash) == folder)
                within.push_back(name.substr(slash + 1));
        }
        return within;
    }

    // Decodes pictures, sounds and other items in advance, which is the slow part of reading them. Leaves out JSON
    // files, because their extension doesn't show which type of asset they contain.
    void DecodeAhead(std::atomic<float>& progress, const std::atomic<bool>& isGivenUp) {
        std::uint64_t done = 0; // unpacked bytes of the items so far
        const std::uint64_t before = decodedBytes;
        isWorkerThread = true;
        for (const std::string& name : names) {
            if (isGivenUp || std::max(done, decodedBytes - before) > DECODED_AHEAD) return;
            const AssetReader::Read read = ReaderOf(std::filesystem::path(name).extension());
            try {
                if (read) decoded[name] = read(Open(name));
            } catch (const std::exception& error) { // keep the error; it is thrown again when the asset is needed
                decoded[name] = [what = std::string(error.what())](const std::string&) -> AssetPtr {
                    throw std::runtime_error(what);
                };
            }
            done += places.at(name).size;
            progress = float(double(done) / double(std::max<std::uint64_t>(size, 1)));
        }
    }

    std::vector<std::string> names;

private:
    struct Place {
        std::size_t index, size;
    };

    std::string Unpack(Place place) const {
        const std::unique_ptr<zip_file_t, CloseItem> item(zip_fopen_index(zip.get(), place.index, 0));
        if (!item) throw std::runtime_error(zip_strerror(zip.get()));
        std::string bytes;
        char block[64 << 10]; // read in blocks, so that a false size in the archive can't make it allocate too much
        for (zip_int64_t got; (got = zip_fread(item.get(), block, sizeof block)) != 0;) {
            if (got < 0 || bytes.size() + std::size_t(got) > place.size) throw std::runtime_error("it is damaged");
            bytes.append(block, std::size_t(got));
        }
        if (bytes.size() != place.size) throw std::runtime_error("it is damaged");
        return bytes;
    }

    Zip zip;
    std::uint64_t size = 0; // bytes, unpacked, of all items together
    std::unordered_map<std::string, Place> places;
    std::unordered_map<std::string, AssetMaker> decoded;
};

// ---- opening

Archive::Archive(std::unique_ptr<Items> items)
    : names(items->names), assets(std::make_unique<Resources>(std::move(items), &The<Resources>())) {}

std::shared_ptr<Archive> Archive::Open(const std::filesystem::path& file) {
    try {
        return std::shared_ptr<Archive>(new Archive(std::make_unique<Items>(file)));
    } catch (const std::exception& error) {
        LogError("{} is no archive: {}", file.string(), error.what());
        return nullptr;
    }
}

ArchiveLoading::ArchiveLoading(std::filesystem::path place)
    : file(std::move(place)), coming(std::async(std::launch::async, [this] {
          auto items = std::make_unique<Archive::Items>(file);
          items->DecodeAhead(progress, isGivenUp);
          return items;
      })) {}

std::shared_ptr<Archive> ArchiveLoading::Open() {
    try {
        return std::shared_ptr<Archive>(new Archive(coming.get()));
    } catch (const std::exception& error) {
        LogError("{} is no archive: {}", file.string(), error.what());
        return nullptr;
    }
}

// ---- taking

AssetPtr Archive::Find(const std::string& path, const Type& wanted) {
    return assets ? assets->FindWithoutFallback(path, wanted) : nullptr;
}

void Archive::Close() {
    assets = nullptr;
    Vanish();
}

// ---- packing

static bool IsSmallAlready(std::string_view name) {
    constexpr std::string_view endings[] = {".png", ".jpg", ".gif", ".ogg", ".mp3", ".flac", ".mp4", ".webm"};
    return std::ranges::any_of(endings, [name](std::string_view ending) { return name.ends_with(ending); });
}

void Archive::Write(const std::filesystem::path& file, std::span<const Entry> entries) {
    Zip zip = OpenZip(file, ZIP_CREATE | ZIP_TRUNCATE);
    const auto check = [&](bool isFine, const std::string& name) {
        if (!isFine) throw std::runtime_error(name + " can't be packed: " + zip_strerror(zip.get()));
    };
    for (const Entry& entry : entries) {
        zip_source_t* source = zip_source_file(zip.get(), entry.file.c_str(), 0, -1);
        const zip_int64_t index = source ? zip_file_add(zip.get(), entry.name.c_str(), source, ZIP_FL_ENC_UTF_8) : -1;
        if (index < 0) zip_source_free(source);
        check(index >= 0, entry.name);
        const int method = IsSmallAlready(entry.name) ? ZIP_CM_STORE : ZIP_CM_DEFLATE;
        check(zip_set_file_compression(zip.get(), zip_uint64_t(index), method, 0) == 0 &&
                  zip_file_set_mtime(zip.get(), zip_uint64_t(index), PACKED_AT, 0) == 0,
              entry.name);
    }
    check(zip_close(zip.get()) == 0, file.string());
    zip.release();
}

}
