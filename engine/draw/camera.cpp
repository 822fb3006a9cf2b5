#include "engine/draw/camera.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/draw/renderer.h"

namespace engine {

REGISTER(Camera)

namespace {

std::vector<Camera*>& Active() {
    static std::vector<Camera*> cameras;
    return cameras;
}

// Shows scenes that have no camera.
Camera& PlainCamera() {
    static Object object("camera");
    static Camera* camera = object.Add<Camera>();
    return *camera;
}

bool Names(const Camera& camera, const std::string& layer) {
    return std::ranges::find(camera.layers, layer) != camera.layers.end();
}

}

void Camera::Enable() { Active().push_back(this); }
void Camera::Disable() { std::erase(Active(), this); }

std::vector<Camera*> Camera::All() {
    auto cameras = Active();
    if (cameras.empty()) return {&PlainCamera()};
    std::ranges::stable_sort(cameras, {}, &Camera::order);
    return cameras;
}

Camera* Camera::Main() { return Active().empty() ? nullptr : All().back(); }

bool Camera::Sees(int layer) const {
    const std::string& name = NameOfLayer(layer);
    if (!layers.empty()) return Names(*this, name);
    return std::ranges::none_of(Active(), [&](const Camera* other) { return Names(*other, name); });
}

Camera& Camera::Of(int layer) {
    const auto cameras = All();
    const auto last =
        std::find_if(cameras.rbegin(), cameras.rend(), [&](const Camera* camera) { return camera->Sees(layer); });
    return last == cameras.rend() ? *cameras.back() : **last;
}

float Camera::HalfHeight() const { return isPerspective ? std::tan(Radians(fieldOfView / 2)) : size; }

Vec3 Camera::ToWorld(Vec2 screen) const {
    const Vec2 middle = ScreenSize() / 2;
    const Vec2 place = (screen - middle) * (HalfHeight() / middle.y);
    return object->WorldMatrix() * Vec3(place, isPerspective ? 1 : 0);
}

Vec2 Camera::ToScreen(Vec3 world) const {
    const Vec2 middle = ScreenSize() / 2;
    const Vec3 seen = object->WorldMatrix().Inverse() * world;
    return middle + Vec2(seen) * (middle.y / HalfHeight() / (isPerspective ? seen.z : 1));
}

Box Camera::WorldView() const {
    const Vec2 middle = ScreenSize() / 2;
    const Vec2 half{size * middle.x / middle.y, size};
    const Vec2 center = object->WorldPosition();
    return {center - half, center + half};
}

}
