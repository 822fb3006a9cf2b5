#pragma once
#include "engine/base/signal.h"
#include "game/assets/download_button_ui.h"
#include "game/catalogue/song.h"

namespace turnsong {

// Asks whether the player wants a song or a week on the device, to play it without a network, for an advert. Who has
// watched one isn't asked again: it may not have arrived.
void OfferDownload(const std::string& id, Callback<> accepted);

// Fetches a song for later. It is there while the song isn't.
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
