#include "engine/store/text_asset.h"
#include "engine/store/resources.h"
#include <fstream>
#include <sstream>

namespace engine {

namespace {

AssetPtr ReadTextAsset(const std::filesystem::path& file, const std::string& path) {
    std::ostringstream text;
    text << std::ifstream(file, std::ios::binary).rdbuf();
    auto asset = std::make_shared<TextAsset>();
    asset->name = path;
    asset->text = std::move(text).str();
    return asset;
}

}

REGISTER(TextAsset)
READER(TextAsset, ReadTextAsset, ".json", ".txt")

}
