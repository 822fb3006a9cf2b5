#include "engine/store/text_asset.h"
#include "engine/store/resources.h"

namespace engine {

namespace {

AssetMaker ReadTextAsset(const AssetFile& file) {
    return [text = file.Read()](const std::string&) {
        auto asset = std::make_shared<TextAsset>();
        asset->text = text;
        return asset;
    };
}

}

REGISTER(TextAsset)
READER(TextAsset, ReadTextAsset, ".json", ".txt", ".xml", ".lua")

}
