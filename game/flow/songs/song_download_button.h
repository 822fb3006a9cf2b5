#pragma once
#include "engine/base/signal.h"
#include "game/assets/download_button_ui.h"
#include "game/catalogue/song.h"

namespace turnsong {

// Asks whether the player wants songs on the device, to play them without a network, for an advert.
void OfferDownload(Callback<> accepted);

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
