#include "game/cosmetics/character_resource.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/draw/drawable.h"
#include "engine/store/resources.h"
#include "game/assets/asset_bundle_resource_loader.h"
#include "game/assets/asset_source_chain.h"
#include "game/assets/cloud_collection_loader.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"

namespace turnsong {

REGISTER(CharacterResource)
REGISTER(CharacterResourceCollection)
REGISTER(ResourceManager)

std::shared_ptr<Picture> CharacterResource::Icon() const {
    return iconSprite || !iconRenderer ? iconSprite : iconRenderer->object->Need<Sprite>().picture;
}

bool CharacterResource::IsAvaiable() const {
    return avaiableInEventId.empty() || TheLevel().eventService.FindActiveEvent(avaiableInEventId);
}

Skills CharacterResource::UsableSkills() const {
    auto usable = GameConfig::ENABLE_CHARACTER_SKILL > 0 ? skills : turnsong::Skills();
    std::erase(usable, nullptr); // a file may name a skill that doesn't exist
    return usable;
}

int CharacterResource::CoinMultiplier() const {
    for (const auto& skill : UsableSkills())
        if (const auto more = std::dynamic_pointer_cast<IncreaseCoinSkill>(skill)) return more->xTimes;
    return 1;
}

// ---- loading the model

static AssetBundleResourceLoader FromServer(const CharacterResource& item) {
    return {item.cloudAssetUrl, item.id, false, true, GameConfig::NUM_HOUR_EXPIRE_DOWNLOAD_DATA};
}

bool CharacterResource::IsDownloaded() const {
    if (IsGifCharacter()) return gifCharacterData->IsDownloaded();
    if (!cloudAssetUrl.empty()) return FromServer(*this).IsDownloaded();
    return PlayerDataStore::IsDebugMode || The<Resources>().FindFile(ModelPath() + ".json");
}

static Routine LoadGifSinger(std::shared_ptr<CharacterGifData> data) {
    const auto anybody = The<Resources>().Find<Template>("templates/Prefabs/bf-gif-prefab");
    const auto singer = std::make_shared<Template>();
    if (anybody) singer->object = Clone(*anybody->object);
    PlaysGifs* player = anybody ? singer->object->Get<PlaysGifs>() : nullptr;
    if (!player) {
        co_yield AssetLoadFailed{};
        co_return;
    }
    player->SetCharacterData(std::move(data));
    co_yield AssetLoadResult{singer};
}

Routine CharacterResource::LoadModel(Ref<Component> host) {
    LogInfo("is gif character : {} id: {}", IsGifCharacter() ? "True" : "False",
            IsGifCharacter() ? gifCharacterData->id : "");
    if (IsGifCharacter()) {
        DebugLog::Log("Load gif character: {}", id);
        return LoadGifSinger(gifCharacterData);
    }
    if (!cloudAssetUrl.empty()) return FromServer(*this).Load<Template>();
    AssetSourceChain sources = AssetSourceChain::Create(*host);
    if (PlayerDataStore::IsDebugMode && !assetBundleFilePath.empty())
        sources.Add(PackedFileBundleSource::FromAssetPath(assetBundleFilePath, id));
    sources.Add(std::make_shared<AssetDeliveryBundleSource>(assetBundleFilePath, id));
    sources.Add(std::make_shared<ResourcesAssetSource>(ModelPath()));
    return sources.LoadObject();
}

void CharacterResource::DeleteDownloadedFiles() const {
    if (IsGifCharacter()) gifCharacterData->DeleteDownloadedFiles();
    else if (!cloudAssetUrl.empty()) CloudCollectionLoader::DeleteDownloadedFile(*this);
}

std::shared_ptr<CharacterResource> CharacterResource::FromGifData(std::shared_ptr<CharacterGifData> data) {
    const auto singer = std::make_shared<CharacterResource>();
    singer->id = singer->title = data->id;
    singer->gifCharacterData = std::move(data);
    return singer;
}

// ---- collections

ResourcePtr CharacterResourceCollection::Find(const std::string& id) const {
    const auto found = std::ranges::find_if(
        collection, [wanted = ToLower(id)](const ResourcePtr& one) { return one && ToLower(one->id) == wanted; });
    return found == collection.end() ? nullptr : *found;
}

}
