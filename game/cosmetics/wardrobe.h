#pragma once
#include "game/cosmetics/skills.h"
#include <functional>
#include <map>

namespace turnsong {

// What others need to know of the things that can be worn. The wardrobe provides it; until then there are none.
struct Wearable {
    std::string id;
    std::shared_ptr<Picture> icon;
};

struct Wardrobe {
    virtual ~Wardrobe() = default;

    // By the prefix of their stored keys ("GF-", "NOTE-"); see resource_families.h.
    virtual bool HasCollection(const std::string& prefix) const = 0;
    virtual std::vector<Wearable> GetUnlockableCharacters(const std::string& prefix) const = 0; // that can still be won
    virtual std::optional<Wearable> Find(const std::string& prefix, const std::string& id) const = 0;

    virtual bool HasNewerCollections() const = 0; // that could be fetched
    virtual Routine DownloadCollections() = 0;

    static inline Wardrobe* ins = nullptr;
};

// The page on which things are put on.
struct WardrobePage {
    virtual ~WardrobePage() = default;
    virtual void OpenList(const std::string& prefix) = 0;
};

}
