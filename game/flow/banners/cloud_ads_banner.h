#pragma once
#include "game/core/ads_banner_storage.h"

namespace turnsong {

// The places that banners are made for, as their service names them.
namespace BannerKind {
inline constexpr const char* HOME = "home-banner";
inline constexpr const char* FULLSCREEN = "home-fullscreen";
inline constexpr const char* SUPPORT = "support";
inline constexpr const char* FORCE_UPDATE = "force-update";
inline constexpr const char* LOCAL = "local"; // on the hub's board, for what the game has itself
}

// A banner as it is shown.
struct CloudAdsBanner {
    std::string Id, AdsId; // AdsId: its kind
    std::string Content, Description;
    std::string GameUrl;
    std::string BackgroundUrl, IconUrl;
    std::string screenId, screenType; // where in this game it leads: a week or mod, and a page of the hub

    // Of those that ask for an update: the newest version, and of which game
    std::string GameVersion, PackageId;

    // None: its kind isn't known, or its id is no name for a folder with its pictures.
    static std::optional<CloudAdsBanner> From(const RawCloudAdsBanner&);

    void OnClick() const; // counts the click; before an update it saves the player's progress
    bool IsNotClicked() const { return !AdsBannerStorage::IsBannerClicked(Id); }
    std::string GetGamePackageId() const; // of the game that the link leads to, or ""
    bool IsCurrentGame() const;
    bool NeedsUpdate() const; // this game
};

// In the list's order, those behind that were clicked before.
std::vector<CloudAdsBanner> GetBannersOfKind(const CloudAdsBannerCollection&, const char* kind);

// "\n", "\u2026" and others, written as in regular expressions. None: one of them means nothing.
std::optional<std::string> ResolveEscapes(std::string_view text);

}
