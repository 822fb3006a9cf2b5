#pragma once
#include "engine/ui/rect_area.h"
#include "game/core/singleton.h"

namespace turnsong {
using namespace engine;

// Keeps a screen's layout clear of the ad banner at its lower edge. This object gets the height of the banner, and the
// listed areas are moved or shrunk so that they end above it. The object must be on the screen's canvas.
class BannerArea : public TheOne<BannerArea> {
public:
    static inline float heightDevideWidth = 0; // height of the banner divided by its width; 0 if there is none

    std::vector<Ref<RectArea>> listReposition; // areas whose lower edge is moved above the banner
    std::vector<Ref<RectArea>> listFit; // full-screen areas; scaled down on devices too short for them and the banner
    Signal<> onSizeChanged;

    void Show() { object->SetActive(true); }
    void Hide() { object->SetActive(false); }

protected:
    void Wake() override;
    void Step() override;

private:
    void ApplyHeightRatio(float ratio);

    float appliedRatio = -1;

    FIELDS(BannerArea, Component, listReposition, listFit)
    OPERATIONS(Show, Hide)
};

}
