#include "game/cosmetics/wardrobe.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/store/resources.h"
#include "game/assets/cloud_collection_loader.h"
#include "game/assets/file_downloader_client.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/player_storage.h"
#include "game/core/resource_families.h"
#include "game/services/cloud/application_client.h"

namespace turnsong {

REGISTER(Wardrobe)

struct Wardrobe::Kind {
    const char* prefix;
    const char *folder, *name; // path of the collection that ships with the game
    const std::string* url;    // where to download a newer collection
    const char* label;         // names the collection in the log
    bool isSinger = false;     // singers for all three places on the stage share one download
};

// In the order in which newer collections are downloaded.
const Wardrobe::Kind Wardrobe::kinds[] = {
    {"", "characters/collections", "boyfriends", &GameConfig::CHARACTER_CLOUD_URL, "CHARACTER", true},
    {ItemKind::COMPANION, "characters/collections", "girlfriends", &GameConfig::CHARACTER_CLOUD_URL, "CHARACTER", true},
    {ItemKind::OPPONENT, "characters/collections", "opponents", &GameConfig::CHARACTER_CLOUD_URL, "CHARACTER", true},
    {ItemKind::HEALTH_BAR, "healthbars", "HealthBarResourceCollection", &GameConfig::HEALTHBAR_CLOUD_URL, "HEALTH BAR"},
    {ItemKind::NOTES, "notes", "ListNoteResourceCollection", &GameConfig::NOTE_CLOUD_URL, "NOTE THEME COLLECTION"},
    {ItemKind::TOUCH_EFFECT, "toucheffects", "TouchEffectResourceCollection", &GameConfig::TOUCH_EFFECT_CLOUD_URL,
     "TOUCH EFFECT COLLECTION"},
    {ItemKind::COMBO_TEXT, "combotexts", "ComboTextResourceCollection", &GameConfig::COMBO_TEXT_EFFECT_CLOUD_URL,
     "COMBO TEXT COLLECTION"},
    {ItemKind::COUNT_DOWN, "countdownstartgame", "CountDownStartGameResourceCollection",
     &GameConfig::COUNT_DOWN_START_GAME_CLOUD_URL, "COUNT DOWN COLLECTION"},
};

const Wardrobe::Kind* Wardrobe::KindOf(const std::string& prefix) {
    const auto found = std::ranges::find(kinds, prefix, &Kind::prefix);
    return found == std::end(kinds) ? nullptr : found;
}

// ---- available items

ResourceCollectionPtr Wardrobe::Collection(const std::string& prefix) {
    const Kind* kind = KindOf(prefix);
    if (!kind) return nullptr;
    auto& known = collections[prefix];
    if (known) return known;
    known = The<Resources>().Find<CharacterResourceCollection>(std::string(kind->folder) + "/" + kind->name);
    if (!known) known = std::make_shared<CharacterResourceCollection>();
    // One file has the singers for all three places.
    const bool isNew = !kind->isSinger || (GameConfig::IS_CALL_API_REQUEST >= 1 && addresses.insert(*kind->url).second);
    if (isNew) StartRoutine(Fetch(*kind, false));
    return collections[prefix];
}

// A singer that the player has built takes precedence over any other with the same id. Items that a newer collection
// lacks are looked for among those that ship with the game.
ResourcePtr Wardrobe::Find(const std::string& prefix, const std::string& id) {
    const Kind* kind = KindOf(prefix);
    if (!kind || id.empty()) return nullptr;
    if (const auto built = prefix.empty() ? CharacterGifData::Load(id) : nullptr)
        return CharacterResource::FromGifData(built);
    if (const ResourcePtr listed = Collection(prefix)->Find(id)) return listed;
    return The<Resources>().Find<CharacterResource>(std::string(kind->folder) + "/items/" + id);
}

std::vector<ResourcePtr> Wardrobe::GetUnlockableCharacters(const std::string& prefix) {
    std::vector<ResourcePtr> locked;
    const auto known = Collection(prefix);
    if (!known) return locked;
    std::ranges::copy_if(known->collection, std::back_inserter(locked), [&](const ResourcePtr& one) {
        return one && one->canUnlockByAds && one->id.find("default-") == std::string::npos &&
               !PlayerDataStore::IsResourceUnlocked(prefix, one->id);
    });
    return locked;
}

// ---- items in use

std::string Wardrobe::IdInUse(const std::string& prefix) {
    const std::string chosen = PlayerStorage::InUse(prefix);
    return chosen.empty() ? DefaultId(prefix) : chosen;
}

bool Wardrobe::HasChosen(const std::string& prefix) { return IdInUse(prefix) != DefaultId(prefix); }

ResourcePtr Wardrobe::InUse(const std::string& prefix) { return Find(prefix, IdInUse(prefix)); }

static void LogUse(const std::string& prefix, const ResourcePtr& chosen) {
    const std::string id = Wardrobe::IdInUse(prefix);
    if (prefix.empty()) DebugLog::Log("SelectedCharacterResource :: Boyfriend :: inUseCharacter: {}", id);
    if (prefix == ItemKind::NOTES) DebugLog::Log("Use note: {}, {}", id, chosen ? chosen->cloudAssetUrl : "");
    if (prefix == ItemKind::HEALTH_BAR) DebugLog::Log("Use healthbar: {}", id);
    if (prefix == ItemKind::TOUCH_EFFECT) LogInfo("Use touch effect: {}", id);
}

Routine Wardrobe::LoadInUse(const std::string& prefix, Ref<Component> host) {
    if (!HasChosen(prefix)) return {};
    const ResourcePtr chosen = InUse(prefix);
    LogUse(prefix, chosen);
    if (!chosen) {
        LogWarning("There is no {}{} to wear", prefix, IdInUse(prefix));
        return {};
    }
    // Downloaded note skins are renewed more often than other items. The old copy is used until the new one has arrived.
    const std::string& url = chosen->cloudAssetUrl;
    if (prefix == ItemKind::NOTES && !url.empty() && chosen->IsDownloaded())
        StartRoutine(
            ApplicationClient::Get<IFileDownloaderClient>().DownloadBundle(url, GameConfig::NUM_HOUR_EXPIRE_SONGDATA));
    return chosen->LoadModel(host);
}

void Wardrobe::PutOn(const std::string& prefix, const std::string& id) {
    PlayerStorage::InUse.Set(prefix, id);
    onPutOn.Invoke();
}

bool Wardrobe::PutOnAnother(const std::string& prefix, int index) {
    const auto& all = Collection(prefix)->collection;
    const int count = int(all.size());
    if (count < 2) return false;
    const int chosen = index == -1 ? The<Random>().Range(1, count) : index % count;
    PutOn(prefix, all[std::size_t(chosen)]->id);
    return true;
}

// ---- newer collections

std::string Wardrobe::AddressOf(const Kind& kind) {
    if (kind.isSinger || !kind.url->empty()) return *kind.url;
    return Collection(kind.prefix)->cloudAssetUrl;
}

Routine Wardrobe::Fetch(const Kind& kind, bool isFromServer) {
    const std::string url = AddressOf(kind);
    if (kind.isSinger) {
        const char* step = isFromServer ? "DownloadResourceManagerCor" : "LoadResourceManagerCor";
        DebugLog::Log("SelectedCharacterResource :: {}", step);
        if (isFromServer) LogInfo("DOWNLOAD {}: {}", kind.label, url);
    } else {
        const char* pattern = isFromServer ? "START DOWNLOAD {} FROM SERVER: {}" : "START LOAD {} FROM CACHE: {}";
        DebugLog::Log(pattern, kind.label, url);
    }
    const Callback<const AssetLoadResult&> take{this,
                                                [this, &kind](const AssetLoadResult& newer) { Take(kind, newer); }};
    using Loader = CloudCollectionLoader;
    if (kind.isSinger)
        return isFromServer ? Loader::Download<ResourceManager>("resourceManager", url, take, {})
                            : Loader::Load<ResourceManager>("resourceManager", url, take, {});
    return isFromServer ? Loader::Download<CharacterResourceCollection>(kind.name, url, take, {})
                        : Loader::Load<CharacterResourceCollection>(kind.name, url, take, {});
}

void Wardrobe::Take(const Kind& kind, const AssetLoadResult& newer) {
    if (!kind.isSinger) {
        collections[kind.prefix] = std::dynamic_pointer_cast<CharacterResourceCollection>(newer.LoadedObject);
        return;
    }
    const auto& singers = dynamic_cast<const ResourceManager&>(*newer.LoadedObject);
    if (singers.boyfriends) collections[""] = singers.boyfriends;
    if (singers.girlfriends) collections[ItemKind::COMPANION] = singers.girlfriends;
    if (singers.opponents) collections[ItemKind::OPPONENT] = singers.opponents;
}

bool Wardrobe::HasNewerCollections() {
    return GameConfig::IS_CALL_API_REQUEST >= 1 &&
           std::ranges::any_of(kinds, [this](const Kind& kind) { return !AddressOf(kind).empty(); });
}

Routine Wardrobe::DownloadCollections() {
    for (const Kind& kind : kinds) {
        const bool isIncluded = kind.isSinger && &kind != &kinds[0]; // the first download has all singers
        if (!isIncluded && !AddressOf(kind).empty()) co_yield Fetch(kind, true);
    }
}

void Wardrobe::DeleteAllDownloadedAssetFiles() {
    CharacterGifData::DeleteAllDownloads();
    for (const Kind& kind : kinds) {
        for (const ResourcePtr& one : Collection(kind.prefix)->collection)
            if (one) one->DeleteDownloadedFiles();
        const std::string url = AddressOf(kind);
        if (!url.empty()) ApplicationClient::Get<IFileDownloaderClient>().DeleteFile(url);
    }
}

// ---- for backups and testers

static std::vector<std::string> SongIds(bool isForStages) {
    std::vector<std::string> ids;
    for (const SongPtr& song : TheLevel().songData->listSong)
        if (!isForStages || song->isSelectBackground) ids.push_back(song->id);
    return ids;
}

[[maybe_unused]] static const bool areIdsKnown = [] {
    for (const ResourceFamily& family : RESOURCE_FAMILIES) {
        const std::string prefix(family.prefix);
        RegisterResourceList(prefix, [prefix] {
            if (prefix == ItemKind::STAGE || prefix == ItemKind::MUSIC) return SongIds(prefix == ItemKind::STAGE);
            std::vector<std::string> ids;
            for (const ResourcePtr& one : Wardrobe::Instance().Collection(prefix)->collection)
                if (one) ids.push_back(one->id);
            return ids;
        });
    }
    return true;
}();

}
