#pragma once
#include "engine/device/ads.h"
#include "engine/scene/object.h"

namespace engine {

// Shows plainly where an ad would be, and lets whoever plays choose how it ends.
class PlaceholderAds : public AdProvider {
public:
    bool IsReady(AdKind) const override { return true; }
    void Show(AdKind, Callback<AdEnd> onEnd) override;
    void HideBanner() override;
    float BannerHeight() const override;

private:
    Ref<Object> banner;
};

}
