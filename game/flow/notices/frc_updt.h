#pragma once
#include "game/flow/banners/gs_rest_api.h"

namespace turnsong {

// Covers the screen, whichever it is, with the word that there is a newer version. Testers call it.
class FrcUpdt : public Component {
public:
    static void Ask(); // the older service for such a banner, and shows it

    void SetData(const BannerData&);
    void OnClick();

private:
    std::string url, adsId;

    FIELDS(FrcUpdt, Component)
    OPERATIONS(OnClick)
};

}
