#include "game/ads/banner_area.h"
#include "engine/base/register.h"
#include "engine/draw/renderer.h"

namespace turnsong {

constexpr float gap = 10; // canvas units between the banner and the layout above it

static void SetLowerEdge(RectArea& area, float y) {
    const float top = area.anchoredPosition.y + area.sizeDelta.y * (1 - area.pivot.y);
    area.sizeDelta.y = top - y;
    area.anchoredPosition.y = y + area.sizeDelta.y * area.pivot.y;
}

// Fits a full-screen page above the banner, as if the screen ended there. If that leaves less than the height that all
// layouts are made for (CanvasSize), the page is scaled down.
static void FitAbove(RectArea& page, Vec2 canvas, float strip) {
    const float room = canvas.y - strip;
    const float scale = strip > 0 ? std::min(room / CanvasSize().y, 1.0f) : 1;
    page.object->scale = {scale, scale, 1};
    page.anchoredPosition.y = strip / 2;
    page.sizeDelta = Vec2(canvas.x, room) / scale - canvas;
}

void BannerArea::Wake() {
    TheOne::Wake();
    object->SetIndex(-1);
}

void BannerArea::Step() {
    if (appliedRatio != heightDevideWidth) ApplyHeightRatio(appliedRatio = heightDevideWidth);
    const Canvas* canvas = listFit.empty() ? nullptr : object->GetAbove<Canvas>();
    if (!canvas) return;
    for (const auto& page : listFit) // in every frame, as the window may be resized
        if (page) FitAbove(*page, canvas->Local().Size(), canvas->Size().x * heightDevideWidth);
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
