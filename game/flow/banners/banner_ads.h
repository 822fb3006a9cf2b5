#pragma once
#include "game/core/singleton.h"
#include "game/flow/banners/gs_rest_api.h"
#include "game/flow/banners/image_loader.h"
#include <optional>

namespace turnsong {

// Keeps the banners of the older service from scene to scene. (AdsBannerClient gets those of the newer one.)
class BannerMemory : public Singleton<BannerMemory> {
public:
    std::optional<std::vector<BannerData>> listBanner; // nullopt until the banners have arrived, which may never happen
    bool isRequested = false, isFullscreenShown = false;

    std::vector<BannerData> GetListWeekBanner() const; // one banner for each week that this game lacks

    FIELDS(BannerMemory, Component)
};

// A date, as the time service sends it.
struct TimeData {
    int year = 0, month = 0, day = 0;

    FIELDS(TimeData, NoBase, year, month, day)
};

// A place for a banner of the older service. Its `id` selects the banner.
class BannerAds : public Component {
public:
    // ---- set in the scene
    std::string id;
    Ref<Object> gShow;               // visible while there is a banner; not changed if the list of banners is empty
    Ref<ImageLoader> image, imageBg; // may be missing
    Ref<Label> text;
    bool isLoadFromServer = true; // requests the list of banners; if false, waits until another place has done so

    void SetData(const BannerData&);
    void OnClick();
    void Close();

protected:
    void Step() override;

private:
    static void RequestBannerList(const std::string& id);
    const BannerData* FindBanner() const;
    void CountClick();

    std::string url;
    bool isFilled = false; // true once the place has a banner, or has found none

    FIELDS(BannerAds, Component, id, gShow, image, imageBg, text, isLoadFromServer)
    OPERATIONS(OnClick, Close)
};

}
