#include "game/ads/banner_area.h"
#include "engine/base/register.h"

namespace turnsong {

constexpr float gap = 10; // canvas units above the strip

static void SetLowerEdge(RectArea& area, float y) {
    const float top = area.anchoredPosition.y + area.sizeDelta.y * (1 - area.pivot.y);
    area.sizeDelta.y = top - y;
    area.anchoredPosition.y = y + area.sizeDelta.y * area.pivot.y;
}

void BannerArea::Wake() {
    TheOne::Wake();
    object->SetIndex(-1);
}

void BannerArea::Step() {
    if (appliedRatio != heightDevideWidth) ApplyHeightRatio(appliedRatio = heightDevideWidth);
}

void BannerArea::ApplyHeightRatio(float ratio) {
    const Canvas* canvas = object->GetAbove<Canvas>();
    if (!canvas) return;
    const float height = std::trunc(canvas->Size().x * ratio + gap);
    if (auto* own = object->Get<RectArea>()) own->SetSize({own->Size().x, height - own->anchoredPosition.y});
    for (const auto& lifted : listReposition)
        if (lifted) SetLowerEdge(*lifted, height);
    onSizeChanged.Invoke();
}

REGISTER(BannerArea)

}
