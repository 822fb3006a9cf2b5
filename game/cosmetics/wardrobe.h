#pragma once
#include "engine/base/signal.h"
#include "game/assets/asset_source.h"
#include "game/core/singleton.h"
#include "game/cosmetics/character_resource.h"
#include <map>
#include <set>

namespace turnsong {

// Knows all cosmetic items, and which ones the player uses. Each kind of item is identified by the prefix of its stored
// keys ("GF-", "NOTE-"); see resource_families.h. Stages and music belong to songs, and aren't managed here.
//
//     Wardrobe::Instance().InUse("")                    the player's singer
//     for (Routine load = Wardrobe::Instance().LoadInUse("healthbar-", this); load.Step();) ...
class Wardrobe : public Singleton<Wardrobe> {
public:
    ResourceCollectionPtr Collection(const std::string& prefix);        // null if there is no such kind
    ResourcePtr Find(const std::string& prefix, const std::string& id); // null if there is none
    // Items that the player doesn't have yet, except those that only an event gives.
    std::vector<ResourcePtr> GetUnlockableCharacters(const std::string& prefix);

    static std::string IdInUse(const std::string& prefix);
    static bool HasChosen(const std::string& prefix); // true unless the default is in use
    ResourcePtr InUse(const std::string& prefix);     // can be the default; null if it no longer exists

    // Loads the item in use. Yields what it waits for, and at the end an AssetLoadResult or an AssetLoadFailed. Yields
    // nothing if the player uses the default or the item no longer exists.
    Routine LoadInUse(const std::string& prefix, Ref<Component> host);

    void PutOn(const std::string& prefix, const std::string& id);
    Signal<> onPutOn;

    // For testers: puts on the item with this index, or for -1 a random one other than the first. Returns false if
    // there aren't at least two.
    bool PutOnAnother(const std::string& prefix, int index = -1);

    bool HasNewerCollections(); // cloud requests are on, and there is a URL for at least one
    Routine DownloadCollections();
    void DeleteAllDownloadedAssetFiles();

private:
    struct Kind;
    static const Kind kinds[];
    static const Kind* KindOf(const std::string& prefix);
    std::string AddressOf(const Kind&);
    Routine Fetch(const Kind&, bool isFromServer);
    void Take(const Kind&, const AssetLoadResult&);

    std::map<std::string, ResourceCollectionPtr> collections; // by prefix; filled on first use
    std::set<std::string> addresses;                          // URLs of singers that were looked for on the device

    FIELDS(Wardrobe, Component)
};

// The page on which the player chooses what to wear.
struct WardrobePage {
    virtual ~WardrobePage() = default;
    virtual void OpenList(const std::string& prefix) = 0;
};

}
