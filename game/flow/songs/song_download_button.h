#pragma once
#include "engine/base/signal.h"
#include "game/assets/download_button_ui.h"
#include "game/catalogue/song.h"

namespace turnsong {

// Offers to download a song or a week, to play it offline, in return for an advert. If the player has already watched
// one for it, calls `accepted` immediately, so that a failed download can be repeated without another advert.
void OfferDownload(const std::string& id, Callback<> accepted);
// Call this after a successful download. The next download of the same song or week then needs an advert again.
void EndOfferedDownload(const std::string& id);

// Downloads a song for later. Visible until the song is downloaded.
class SongDownloadButton : public DownloadButtonUI {
public:
    void Show(SongPtr);
    void Download();

protected:
    void Wake() override;

private:
    void Refresh();

    SongPtr song;

    FIELDS(SongDownloadButton, DownloadButtonUI)
    OPERATIONS(Download)
};

}
