#include "game/gameplay/run/receptor_row.h"
#include "engine/base/log.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"

namespace turnsong {

constexpr float pushDepth = 0.18f; // units that a pressed receptor is pushed in
constexpr float pushTime = 0.1f;   // seconds
constexpr int heldOrder = 101;     // above the held tail, which ends in the receptor
constexpr float pulseScale = 1.2f;

void ReceptorRow::Take(Object& taken) {
    area = &taken;
    controller = taken.Get<Animator>() ? taken.Get<TapAreaController>() : nullptr;
    touchEffects.clear();
    orders.clear();
    for (ImageAnimate* effect : taken.GetAllBelow<ImageAnimate>(true)) {
        touchEffects.push_back(effect);
        const auto* sprite = effect->object->Get<Sprite>();
        orders.push_back(sprite ? sprite->sortingOrder : 0);
    }
}

void ReceptorRow::MoveAttachments(Object& next) const {
    const auto* own = area->Get<TapAreaController>();
    if (!own) return;
    const auto isReceptor = [&](const Ref<Sprite>& sprite) {
        return std::ranges::find(own->sNotesLayer1, sprite) != own->sNotesLayer1.end() ||
               std::ranges::find(own->sNotesLayer2, sprite) != own->sNotesLayer2.end();
    };
    std::vector<Object*> attached;
    for (const auto& child : area->children)
        if (std::ranges::none_of(child->GetAllBelow<Sprite>(true), isReceptor)) attached.push_back(child.get());
    for (Object* one : attached) one->SetParent(&next);
}

ImageAnimate* ReceptorRow::Receptor(int lane) const {
    return !controller && std::size_t(lane) < touchEffects.size() ? touchEffects[lane].Get() : nullptr;
}

void ReceptorRow::Push(int lane, float height, bool comesBack) {
    ImageAnimate* receptor = Receptor(lane);
    if (!receptor) return;
    Tween push = MoveLocalY(*receptor->object, isUpper ? -height : height, pushTime);
    if (comesBack) push.OnDone(receptor, [receptor] { MoveLocalY(*receptor->object, 0, pushTime); });
}

static void SetOrder(const ImageAnimate& receptor, int order) {
    if (auto* sprite = receptor.object->Get<Sprite>()) sprite->sortingOrder = order;
}

void ReceptorRow::Touch(int lane) {
    if (controller) return controller->PlayTouchAnim(lane, isUpper);
    if (ImageAnimate* receptor = Receptor(lane)) {
        receptor->isLoop = false;
        receptor->Play();
        Push(lane, -pushDepth, true);
    }
}

void ReceptorRow::Miss(int lane) {
    if (controller) return controller->PlayMissAnim(lane, isUpper);
    if (ImageAnimate* receptor = Receptor(lane)) {
        receptor->isLoop = false;
        receptor->Play("press");
    }
}

void ReceptorRow::StartHold(int lane) {
    if (controller) controller->StartLongTouchAnim(lane, isUpper);
    else if (ImageAnimate* receptor = Receptor(lane)) {
        receptor->isLoop = true;
        receptor->Play("hold"); // a single picture, so that it glows without flickering
        SetOrder(*receptor, std::max(heldOrder, orders[std::size_t(lane)]));
        Push(lane, -pushDepth, false);
    }
    if (auto& effect = loopTouchEffects[lane % 4]) effect->PlayLongStart(lane);
}

void ReceptorRow::EndHold(int lane) {
    if (controller) controller->EndLongTouchAnim(lane, isUpper);
    else if (ImageAnimate* receptor = Receptor(lane)) {
        receptor->isLoop = false;
        receptor->Play("press");
        SetOrder(*receptor, orders[std::size_t(lane)]);
        Push(lane, 0, false);
    }
    if (auto& effect = loopTouchEffects[lane % 4]) effect->PlayLongEnd(lane);
}

void ReceptorRow::Pulse(float seconds, int times) {
    for (const auto& receptor : area->children)
        ScaleTo(*receptor, receptor->scale * pulseScale, seconds / 2).SetLoops(2 * times, true);
}

void ReceptorRow::MoveTo(int order1, int order2) {
    auto* looks = area ? area->Get<TapAreaController>() : nullptr;
    if (!looks || looks->sNotesLayer1.empty()) return;
    const Sprite& first = *looks->sNotesLayer1[0];
    const int before = first.sortingOrder;
    looks->MoveLayersTo(order1, order2);
    for (std::size_t i = 0; i < touchEffects.size(); ++i) {
        auto* answer = touchEffects[i]->object->Get<Sprite>();
        if (!answer) continue;
        // If this sprite is also in one of the layers, MoveLayersTo has already moved it.
        const bool hasMoved = answer->sortingOrder != orders[i];
        if (!hasMoved) answer->sortingOrder += first.sortingOrder - before;
        orders[i] = answer->sortingOrder;
    }
}

void ReceptorRow::LayOut(const std::vector<Ref<Object>>& lanes) {
    const auto* looks = area ? area->Get<TapAreaController>() : nullptr;
    if (!looks) return LogError("TapArea missing script TapAreaController, please add it");
    for (const auto* layer : {&looks->sNotesLayer1, &looks->sNotesLayer2}) {
        for (std::size_t i = 0; i < layer->size(); ++i) {
            Object* receptor = (*layer)[i]->object;
            // The sprite can share a parent with its touch effect. Then the parent is moved, so that both move.
            while (receptor && receptor->parent != area.Get()) receptor = receptor->parent;
            if (!receptor) continue; // it isn't below `area`
            const Vec3 place = receptor->WorldPosition();
            receptor->SetWorldPosition({lanes.at(i % 4)->WorldPosition().x, place.y, place.z});
        }
    }
}

void ReceptorRow::ShowSecondLayer(bool isShown) {
    const auto* looks = area ? area->Get<TapAreaController>() : nullptr;
    if (!looks) return;
    for (const auto& sprite : looks->sNotesLayer2) sprite->isVisible = isShown;
}

void ReceptorRow::SetAlpha(float alpha) {
    if (auto looks = area ? area->Get<TapAreaController>() : nullptr) looks->UpdateTransparent(alpha);
}

void ReceptorRow::Tint(const std::vector<Color>& lanes) {
    const auto* looks = area ? area->Get<TapAreaController>() : nullptr;
    for (std::size_t lane = 0; lane < lanes.size(); ++lane) {
        const auto dye = [&](Sprite* sprite) {
            if (sprite) sprite->color = lanes[lane].WithAlpha(sprite->color.a);
        };
        if (looks && lane < looks->sNotesLayer1.size()) dye(looks->sNotesLayer1[lane].Get());
        if (lane < touchEffects.size()) dye(touchEffects[lane]->object->Get<Sprite>());
    }
}

}
