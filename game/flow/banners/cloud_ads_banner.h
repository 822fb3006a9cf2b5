#pragma once
#include "game/core/ads_banner_storage.h"

namespace turnsong {

// The places that banners are made for, as their service names them.
namespace BannerKind {
inline constexpr const char* HOME = "home-banner";
inline constexpr const char* FULLSCREEN = "home-fullscreen";
inline constexpr const char* SUPPORT = "support";
inline constexpr const char* FORCE_UPDATE = "force-update";
inline constexpr const char* LOCAL = "local"; // on the hub's notice board, for content of this game
}

// A banner, ready to be shown. RawCloudAdsBanner is what the service sends.
struct CloudAdsBanner {
    std::string Id, AdsId; // AdsId is its BannerKind
    std::string Content, Description;
    std::string GameUrl;
    std::string BackgroundUrl, IconUrl;
    std::string screenId, screenType; // the week, mod or event, and the page of the hub, that a click opens

    // For banners that ask for an update: the newest version, and the game that it is for
    std::string GameVersion, PackageId;

    // Returns nullopt if the kind is unknown, or if the id can't be the name of the folder for its pictures.
    static std::optional<CloudAdsBanner> From(const RawCloudAdsBanner&);

    void OnClick() const; // counts the click; a banner that asks for an update also backs up the player's progress
    bool IsNotClicked() const { return !AdsBannerStorage::IsBannerClicked(Id); }
    std::string GetGamePackageId() const; // id of the game that the link leads to; empty if there is none
    bool IsCurrentGame() const;
    bool NeedsUpdate() const; // this game has a newer version
};

// Keeps the order of the collection, but moves banners that were clicked before to the end.
std::vector<CloudAdsBanner> GetBannersOfKind(const CloudAdsBannerCollection&, const char* kind);

// Replaces escapes like "\n" and "\u2026", as in regular expressions. Returns nullopt if one of them is invalid.
std::optional<std::string> ResolveEscapes(std::string_view text);

}
