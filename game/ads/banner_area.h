#pragma once
#include "engine/ui/rect_area.h"
#include "game/core/singleton.h"

namespace turnsong {
using namespace engine;

// Keeps a screen clear of the ad strip at its lower edge: it is as high as the strip, and lifts what is listed, or holds
// it to the room above. It lies on the screen's canvas.
class BannerArea : public TheOne<BannerArea> {
public:
    static inline float heightDevideWidth = 0; // of the strip; 0: there is none

    std::vector<Ref<RectArea>> listReposition; // their lower edges follow it
    std::vector<Ref<RectArea>> listFit;        // fill a canvas; smaller where a short device lacks room for all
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
