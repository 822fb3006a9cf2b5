#pragma once
#include "engine/draw/picture.h"
#include "engine/scene/template.h"
#include "game/assets/cloud_asset.h"
#include "game/core/stored.h"
#include "game/cosmetics/character_gif_data.h"
#include "game/cosmetics/skills.h"

namespace turnsong {

// Something to wear: a singer, a note skin, a health bar and so on. What it is made of lies in a template, which ships
// with the game or comes from a server; a singer can be a set of GIFs, too.
//
// Whether the player owns it, and which one he wears, is stored by the prefix of its kind and its id; see wardrobe.h.
class CharacterResource : public Asset, public ICloudAsset {
public:
    std::string id;
    std::string title, description;      // in English
    std::shared_ptr<Picture> iconSprite; // in lists
    std::string prefabFolder = "chars";  // its template lies there, under its id
    std::string assetBundleFilePath;     // a packed file with the template, for those who try one
    std::string cloudAssetUrl;           // the template comes from there
    std::shared_ptr<CharacterGifData> gifCharacterData;
    Skills skills;
    bool canUnlockByAds = true;    // or won; else it comes from an event
    std::string avaiableInEventId; // only while that goes on

    std::string Id() const override { return id; }
    std::string Title() const override { return title; }
    std::string CloudAssetUrl() const override { return cloudAssetUrl; }
    bool IsGifCharacter() const { return gifCharacterData && !gifCharacterData->id.empty(); }
    bool IsAvaiable() const;

    Skills UsableSkills() const; // none while skills are switched off
    int CoinMultiplier() const;  // of a song's coins

    static constexpr Stored<bool, std::string> IsVoiceEnabled{"CharacterVoice{}", true}; // of a singer's id

    virtual bool IsDownloaded() const; // it can be put on at once
    Routine LoadModel(Ref<Component> host) override;
    void DeleteDownloadedFiles() const;

    static std::shared_ptr<CharacterResource> FromGifData(std::shared_ptr<CharacterGifData>);

private:
    std::string ModelPath() const { return prefabFolder + "/" + id; }

    FIELDS(CharacterResource, Asset, id, title, description, iconSprite, prefabFolder, assetBundleFilePath,
           cloudAssetUrl, gifCharacterData, skills, canUnlockByAds, avaiableInEventId)
};
using ResourcePtr = std::shared_ptr<CharacterResource>;

// All things of one kind, in the order in which they are shown. The first one is what everybody wears at the start.
class CharacterResourceCollection : public Asset {
public:
    std::vector<ResourcePtr> collection;
    std::string cloudAssetUrl; // of a newer one

    ResourcePtr Find(const std::string& id) const; // whatever the case of its letters; or none

    FIELDS(CharacterResourceCollection, Asset, collection, cloudAssetUrl)
};
using ResourceCollectionPtr = std::shared_ptr<CharacterResourceCollection>;

// The singers of all three places, as a server offers them.
class ResourceManager : public Asset {
public:
    ResourceCollectionPtr boyfriends, girlfriends, opponents;

    FIELDS(ResourceManager, Asset, boyfriends, girlfriends, opponents)
};

}
