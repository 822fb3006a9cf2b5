#pragma once
#include "engine/base/signal.h"
#include "game/assets/asset_source.h"
#include "game/core/singleton.h"
#include "game/cosmetics/character_resource.h"
#include <map>
#include <set>

namespace turnsong {

// What there is to wear, and what the player wears. Kinds are told apart by the prefix of their stored keys ("GF-",
// "NOTE-"); see resource_families.h. Stages and music are songs, and not kept here.
//
//     Wardrobe::Instance().InUse("")                    the player's singer
//     for (Routine load = Wardrobe::Instance().LoadInUse("healthbar-", this); load.Step();) ...
class Wardrobe : public Singleton<Wardrobe> {
public:
    ResourceCollectionPtr Collection(const std::string& prefix);                 // none: there is no such kind
    ResourcePtr Find(const std::string& prefix, const std::string& id);          // or none
    std::vector<ResourcePtr> GetUnlockableCharacters(const std::string& prefix); // that can still be won

    static std::string IdInUse(const std::string& prefix);
    static bool HasChosen(const std::string& prefix); // something else than the usual
    ResourcePtr InUse(const std::string& prefix);     // the usual one, too; none: it isn't there any more

    // Hands on what it waits for, and at the end the thing that was chosen, or an AssetLoadFailed. Without a choice it
    // ends at once.
    Routine LoadInUse(const std::string& prefix, Ref<Component> host);

    void PutOn(const std::string& prefix, const std::string& id);
    Signal<> onPutOn;

    // For testers: puts on the one with that index, or any but the first. False: there is only one.
    bool PutOnAnother(const std::string& prefix, int index = -1);

    bool HasNewerCollections(); // that could be fetched
    Routine DownloadCollections();
    void DeleteAllDownloadedAssetFiles();

private:
    struct Kind;
    static const Kind kinds[];
    static const Kind* KindOf(const std::string& prefix);
    std::string AddressOf(const Kind&);
    Routine Fetch(const Kind&, bool isFromServer);
    void Take(const Kind&, const AssetLoadResult&);

    std::map<std::string, ResourceCollectionPtr> collections; // by prefix; those that were asked for
    std::set<std::string> addresses;                          // whose copies on the device were looked for

    FIELDS(Wardrobe, Component)
};

// The page on which things are put on.
struct WardrobePage {
    virtual ~WardrobePage() = default;
    virtual void OpenList(const std::string& prefix) = 0;
};

}
