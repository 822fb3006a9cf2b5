#include "game/flow/songs/song_download_button.h"
#include "engine/base/register.h"
#include "game/assets/asset_delivery_download.h"
#include "game/assets/download_manager.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/stored.h"
#include "game/flow/watch_ad.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"

namespace turnsong {

constexpr Stored<bool, std::string> IsDownloadEarned{"earned-download-{}"};

void OfferDownload(const std::string& id, Callback<> accepted) {
    if (GameConfig::IS_SHOW_ADS_WHEN_DOWNLOAD_SONG < 1 || IsDownloadEarned(id)) return accepted();
    const Callback<> earn(ForEver(), [id, accepted] {
        IsDownloadEarned.Set(id, true);
        accepted();
    });
    CommonPopup::ins->Ask(Translate("DOWNLOAD SONG"),
                          Translate("Watch an ads to download song and play it offline? Thank for support us!"),
                          {ForEver(), [earn] { WatchAdFor(earn); }});
}

void EndOfferedDownload(const std::string& id) { IsDownloadEarned.Delete(id); }

// Refreshes the button whenever a download starts or ends. A song's row and its options both have such a button, so the
// download may have been started with the other one.
void SongDownloadButton::Wake() {
    if (const auto& manager = DownloadManager::Instance) manager->onChanged.Add(this, [this] { Refresh(); });
}

void SongDownloadButton::Show(SongPtr shown) {
    song = std::move(shown);
    Refresh();
}

void SongDownloadButton::Refresh() {
    if (!song) return;
    const bool isOffered = !song->isIncludeInBuild && !AssetDeliveryDownload::IsDownloaded(*song) &&
                           GameConfig::ENABLE_DOWNLOAD_SONG_BUTTON > 0 && DownloadManager::Instance;
    object->SetActive(isOffered);
    iconLoading->SetActive(isOffered && DownloadManager::Instance->IsDownloadingSong(*song));
}

void SongDownloadButton::Download() {
    const Callback<SongPtr> onSuccess(ForEver(), [](const SongPtr& arrived) { EndOfferedDownload(arrived->id); });
    const Callback<SongPtr> onFailure(
        ForEver(), [](const SongPtr& missing) { DebugLog::LogError("Download song {} failure", missing->id); });
    OfferDownload(song->id, {this, [wanted = song, onSuccess, onFailure] {
                                 DownloadManager::Instance->DownloadSong(wanted, onSuccess, onFailure);
                             }});
}

REGISTER(SongDownloadButton)

}
