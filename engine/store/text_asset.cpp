#include "engine/store/text_asset.h"
#include "engine/store/resources.h"

namespace engine {

namespace {

AssetPtr ReadTextAsset(const std::filesystem::path& file, const std::string& path) {
    auto asset = std::make_shared<TextAsset>();
    asset->name = path;
    asset->text = ReadFile(file);
    return asset;
}

}

REGISTER(TextAsset)
READER(TextAsset, ReadTextAsset, ".json", ".txt")

}
