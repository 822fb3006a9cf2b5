#pragma once
#include "engine/draw/picture.h"
#include "engine/scene/template.h"
#include "game/assets/cloud_asset.h"
#include "game/core/stored.h"
#include "game/cosmetics/character_gif_data.h"
#include "game/cosmetics/skills.h"

namespace turnsong {

// A cosmetic item: a singer, a note skin, a health bar and so on. Its model is a template, which ships with the game or
// is downloaded. A singer can also be a set of GIFs.
//
// Whether the player owns an item, and which one is in use, is stored by kind and id; see wardrobe.h.
class CharacterResource : public Asset, public ICloudAsset {
public:
    std::string id;
    std::string title, description;      // in English
    std::shared_ptr<Picture> iconSprite; // shown in lists
    TemplateWith<"Sprite"> iconRenderer; // its picture is shown if there is no iconSprite; may be null
    std::string prefabFolder = "chars";  // contains the template, under the item's id
    std::string assetBundleFilePath;     // an archive with the template, which is only used in debug mode
    std::string cloudAssetUrl;           // where to download the template; empty if it ships with the game
    std::shared_ptr<CharacterGifData> gifCharacterData;
    Skills skills;
    bool canUnlockByAds = true;    // false if only an event gives the item
    std::string avaiableInEventId; // if set, the item is only available during this event

    std::string Id() const override { return id; }
    std::string Title() const override { return title; }
    std::string CloudAssetUrl() const override { return cloudAssetUrl; }
    std::shared_ptr<Picture> Icon() const; // null if it has none
    bool IsGifCharacter() const { return gifCharacterData && !gifCharacterData->id.empty(); }
    bool IsAvaiable() const;

    Skills UsableSkills() const; // empty while skills are switched off
    int CoinMultiplier() const;  // for the coins that a song gives

    // Whether a singer sings with a voice of its own, by the singer's id.
    static constexpr Stored<bool, std::string> IsVoiceEnabled{"CharacterVoice{}", true};

    virtual bool IsDownloaded() const; // the item can be used without a download
    Routine LoadModel(Ref<Component> host) override;
    void DeleteDownloadedFiles() const;

    static std::shared_ptr<CharacterResource> FromGifData(std::shared_ptr<CharacterGifData>);

private:
    std::string ModelPath() const { return prefabFolder + "/" + id; }

    FIELDS(CharacterResource, Asset, id, title, description, iconSprite, iconRenderer, prefabFolder,
           assetBundleFilePath, cloudAssetUrl, gifCharacterData, skills, canUnlockByAds, avaiableInEventId)
};
using ResourcePtr = CheckedPtr<CharacterResource>;

// All items of one kind, in display order. The first one is the default, with which every player starts.
class CharacterResourceCollection : public Asset {
public:
    std::vector<ResourcePtr> collection;
    std::string cloudAssetUrl; // where to download a newer collection

    ResourcePtr Find(const std::string& id) const; // ignores case; null if there is none

    FIELDS(CharacterResourceCollection, Asset, collection, cloudAssetUrl)
};
using ResourceCollectionPtr = CheckedPtr<CharacterResourceCollection>;

// A download with the singers for all three places on the stage.
class ResourceManager : public Asset {
public:
    ResourceCollectionPtr boyfriends, girlfriends, opponents;

    FIELDS(ResourceManager, Asset, boyfriends, girlfriends, opponents)
};

}
