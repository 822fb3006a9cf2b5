#include "game/flow/banners/cloud_ads_banner.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/net/http.h"
#include "engine/store/files.h"
#include "game/core/debug_log.h"
#include "game/core/storage_registry.h"
#include "game/flow/banners/ads_banner_client.h"
#include "game/services/backup/backup_client.h"
#include "game/services/cloud/application_client.h"
#include <algorithm>

namespace turnsong {

static std::string PageNumbered(int screenType) {
    constexpr const char* pages[] = {"StoryMode",       "FreePlay",  "FreePlayLandscape", "TwoZorbel", "CharacterTest",
                                     "StoryModeNoteUp", "Challenge", "PracticeFreePlay",  "character"};
    return std::size_t(screenType) < std::size(pages) ? pages[screenType] : std::to_string(screenType);
}

std::optional<CloudAdsBanner> CloudAdsBanner::From(const RawCloudAdsBanner& raw) {
    constexpr std::string_view kinds[] = {BannerKind::HOME, BannerKind::FULLSCREEN, BannerKind::SUPPORT,
                                          BannerKind::FORCE_UPDATE, BannerKind::LOCAL};
    if (std::ranges::find(kinds, raw.adsId) == std::end(kinds)) return {};
    const bool needsId = raw.adsId != BannerKind::LOCAL; // for counting clicks and views
    if ((needsId || !raw.id.empty()) && !IsPlainName(raw.id)) return {};
    const bool hasOwnPage = raw.adsId == BannerKind::LOCAL && !raw.screenName.empty();
    return CloudAdsBanner{.Id = raw.id,
                          .AdsId = raw.adsId,
                          .Content = ResolveEscapes(raw.text).value_or(raw.text),
                          .Description = raw.description,
                          .GameUrl = raw.url,
                          .BackgroundUrl = raw.bgUrl,
                          .IconUrl = raw.imageUrl,
                          .screenId = raw.screenId,
                          .screenType = hasOwnPage ? raw.screenName : PageNumbered(raw.screenType),
                          .GameVersion = raw.gameVersion,
                          .PackageId = raw.gamePackageIds.empty() ? "" : raw.gamePackageIds.front()};
}

std::vector<CloudAdsBanner> GetBannersOfKind(const CloudAdsBannerCollection& all, const char* kind) {
    std::vector<CloudAdsBanner> found;
    for (const RawCloudAdsBanner& raw : all.banners)
        if (const auto banner = CloudAdsBanner::From(raw); banner && banner->AdsId == kind) found.push_back(*banner);
    std::ranges::stable_partition(found, &CloudAdsBanner::IsNotClicked);
    return found;
}

// ---- a click

void CloudAdsBanner::OnClick() const {
    StorageRegistry& stored = StorageRegistry::Instance();
    if (AdsId != BannerKind::FORCE_UPDATE) {
        if (!Id.empty()) stored.GetAdsBannerStorage().RecordBannerClick(Id);
        return;
    }
    ApplicationClient::Get<IBackupClient>().Backup(stored.GetPlayerStorage().GetBackupDataId());
    ApplicationClient::Get<AdsBannerClient>().SendBannerClicked({Id});
}

bool CloudAdsBanner::NeedsUpdate() const {
    const Device& device = The<Device>();
    DebugLog::Log("Force update's package id: {}", PackageId);
    DebugLog::Log("Gameversion: {}", device.version);
    return PackageId == device.packageId && GameVersion != device.version;
}

// ---- the link

std::string CloudAdsBanner::GetGamePackageId() const {
    if (GameUrl.empty()) return "";
    if (GameUrl.find("://") == GameUrl.npos) {
        LogError("A banner's link is no address: {}", GameUrl);
        return "";
    }
    const std::string_view address = std::string_view(GameUrl).substr(0, GameUrl.find('#'));
    const std::size_t query = address.find('?');
    if (query == address.npos) return "";
    std::string ids;
    for (const std::string_view pair : Split(address.substr(query + 1), "&")) {
        const std::size_t sign = pair.find('=');
        if (sign == pair.npos || UrlDecode(pair.substr(0, sign)) != "id") continue;
        ids += (ids.empty() ? "" : ",") + UrlDecode(pair.substr(sign + 1));
    }
    return ids;
}

bool CloudAdsBanner::IsCurrentGame() const { return GetGamePackageId() == The<Device>().packageId; }

// ---- the text

// Reads a number of `least` to `most` digits from the start of the text, and removes it there.
static std::optional<char32_t> TakeNumber(std::u32string_view& text, std::size_t base, std::size_t least,
                                          std::size_t most) {
    char32_t number = 0;
    std::size_t count = 0;
    for (; count < std::min(most, text.size()); ++count) {
        const char32_t letter = text[count] >= 'A' && text[count] <= 'F' ? text[count] + 32 : text[count];
        const std::size_t digit = std::u32string_view(U"0123456789abcdef").find(letter);
        if (digit >= base) break;
        number = number * char32_t(base) + char32_t(digit);
    }
    if (count < least) return {};
    text.remove_prefix(count);
    return number;
}

// Reads one escape, without its backslash, from the start of the text, and removes it there.
static std::optional<char32_t> TakeEscape(std::u32string_view& text) {
    if (text[0] >= '0' && text[0] <= '7') return *TakeNumber(text, 8, 1, 3) % 256;
    const char32_t letter = text[0];
    text.remove_prefix(1);
    constexpr std::u32string_view names = U"abtnvfre", meant = U"\a\b\t\n\v\f\r\x1b";
    if (const std::size_t at = names.find(letter); at != names.npos) return meant[at];
    if (letter == 'x') return TakeNumber(text, 16, 2, 2);
    if (letter == 'u') return TakeNumber(text, 16, 4, 4);
    if (letter == 'c' && !text.empty()) {
        const char32_t control = text[0] >= 'a' && text[0] <= 'z' ? text[0] - 32 : text[0];
        text.remove_prefix(1);
        if (control >= '@' && control <= '_') return control - '@';
        return {};
    }
    const bool isOfWord = letter < 128 && (isalnum(int(letter)) || letter == '_');
    return isOfWord ? std::nullopt : std::optional(letter);
}

std::optional<std::string> ResolveEscapes(std::string_view text) {
    const std::u32string letters = FromUtf8(text);
    std::u32string resolved;
    for (std::u32string_view rest = letters; !rest.empty();) {
        const char32_t letter = rest[0];
        rest.remove_prefix(1);
        if (letter != '\\') {
            resolved += letter;
        } else if (!rest.empty()) { // a backslash at the end is dropped
            const auto meant = TakeEscape(rest);
            if (!meant) return {};
            const bool isSecondHalf = *meant >= 0xDC00 && *meant < 0xE000 && !resolved.empty() &&
                                      resolved.back() >= 0xD800 && resolved.back() < 0xDC00;
            if (isSecondHalf) resolved.back() = 0x10000 + ((resolved.back() - 0xD800) << 10) + (*meant - 0xDC00);
            else resolved += *meant;
        }
    }
    return ToUtf8(resolved);
}

}
