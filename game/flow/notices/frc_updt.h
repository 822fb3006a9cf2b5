#pragma once
#include "game/flow/banners/gs_rest_api.h"

namespace turnsong {

// Covers the screen with a notice that there is a newer version of the game. Testers open it in the debug console.
class FrcUpdt : public Component {
public:
    static void Ask(); // requests the notice from the older banner service, and shows it

    void SetData(const BannerData&);
    void OnClick();

private:
    std::string url, adsId;

    FIELDS(FrcUpdt, Component)
    OPERATIONS(OnClick)
};

}
