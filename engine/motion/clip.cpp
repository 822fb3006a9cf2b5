#include "engine/motion/clip.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/draw/drawable.h"
#include <algorithm>

namespace engine {

REGISTER(ClipCurve)
REGISTER(ClipFrame)
REGISTER(ClipPictures)
REGISTER(ClipEvent)
REGISTER(AnimationClip)

float AnimationClip::Length() const {
    if (length > 0) return length;
    float last = 0;
    for (const ClipCurve& curve : curves)
        if (!curve.keys.empty()) last = std::max(last, curve.keys.back().x);
    for (const ClipPictures& one : pictures)
        if (!one.frames.empty()) last = std::max(last, one.frames.back().time);
    for (const ClipEvent& event : events) last = std::max(last, event.time);
    return last;
}

namespace {

float ValueAt(const ClipCurve& curve, float time) {
    const auto after = std::ranges::upper_bound(curve.keys, time, {}, &Vec2::x);
    if (after == curve.keys.begin()) return after->y;
    const Vec2 before = *(after - 1);
    if (after == curve.keys.end() || curve.isStepped) return before.y;
    return Lerp(before.y, after->y, (time - before.x) / (after->x - before.x));
}

// Puts a number or a picture into a field, whatever the field's type.
class FieldWriter : public Visitor {
public:
    float number = 0, weight = 1;
    std::size_t part = 0; // index of the number in a vector or a colour
    std::shared_ptr<Picture> picture;

    float Mixed(float old) const { return Lerp(old, number, weight); }

    void Visit(bool& value) override { value = Mixed(value) >= 0.5f; }
    void Visit(int& value) override { value = int(std::lround(Mixed(float(value)))); }
    void Visit(std::int64_t& value) override { value = std::llround(Mixed(float(value))); }
    void Visit(float& value) override { value = Mixed(value); }
    void Visit(double& value) override { value = Mixed(float(value)); }
    void Visit(std::string&) override {}
    void Visit(int& value, std::span<const std::string_view> names) override {
        value = std::clamp(int(std::lround(number)), 0, int(names.size()) - 1);
    }
    void Visit(Color& value) override {
        float* const parts[] = {&value.r, &value.g, &value.b, &value.a};
        *parts[part] = Mixed(*parts[part]);
    }
    void Visit(std::span<float> vector) override {
        if (part < vector.size()) vector[part] = Mixed(vector[part]);
    }
    void Visit(Link&, bool (*)(Thing&)) override {}
    void Visit(AssetPtr& asset, const Type&, bool (*fits)(Asset&)) override {
        if (picture && fits(*picture)) asset = picture;
    }
    void Visit(Argument&) override {}
    void Visit(const Type&, void*) override {}
    std::size_t Begin(std::size_t size) override { return size; }
    void Item(std::size_t) override {}
    void End() override {}
};

bool WriteField(Object& object, std::string_view type, std::string_view name, FieldWriter& writer) {
    for (const auto& component : object.components) {
        if (!type.empty() && component->type->name != type) continue;
        const Field* field = component->type->FindField(name);
        if (!field) continue;
        field->kind->visit(writer, field->In(BeginOf(*component)));
        return true;
    }
    return false;
}

// `value` is a name like those in ClipCurve. "rotation" means the angle about z.
void WriteValue(Object& object, std::string_view value, FieldWriter& writer) {
    constexpr std::string_view ownNames[] = {"position", "rotation", "scale"};
    constexpr Vec3 Object::* own[] = {&Object::position, &Object::rotation, &Object::scale};
    std::string_view words[3];
    for (std::size_t i = 0; i < 3 && !value.empty(); ++i) {
        words[i] = value.substr(0, value.find('.'));
        value.remove_prefix(std::min(value.size(), words[i].size() + 1));
    }
    const auto partOf = [](std::string_view word) {
        const auto found = std::string_view("xyzrgba").find(word);
        return found == std::string_view::npos || word.empty() ? 0 : found < 3 ? found : found - 3;
    };
    for (int i = 0; i < 3; ++i)
        if (words[0] == ownNames[i]) {
            Vec3& vector = object.*own[i];
            float* const parts[] = {&vector.x, &vector.y, &vector.z};
            return writer.Visit(*parts[words[1].empty() ? 2 : partOf(words[1])]);
        }
    if (words[0] == "isActive") return object.SetActive(writer.Mixed(object.IsActive()) >= 0.5f);
    writer.part = words[0] == "alpha" ? 3 : partOf(words[2]);
    if (words[0] == "alpha") WriteField(object, "", "color", writer);
    else WriteField(object, words[0], words[1], writer);
}

}

bool IsClipValue(std::string_view value) {
    constexpr std::string_view names[] = {"position", "rotation", "scale", "isActive", "alpha"};
    const auto words = Split(value, ".");
    if (std::ranges::find(names, words[0]) != std::end(names)) return true;
    const Type* type = FindType(words[0]);
    return type && words.size() > 1 && type->FindField(words[1]);
}

void ShowClip(const AnimationClip& clip, float time, Object& root, float weight) {
    const auto find = [&](const std::string& path) { return path.empty() ? &root : root.Child(path); };
    FieldWriter writer;
    writer.weight = weight;
    for (const ClipCurve& curve : clip.curves) {
        Object* object = find(curve.object);
        if (!object || curve.keys.empty()) continue;
        writer.number = ValueAt(curve, time);
        WriteValue(*object, curve.value, writer);
    }
    for (const ClipPictures& pictures : clip.pictures) {
        Object* object = find(pictures.object);
        const auto after = std::ranges::upper_bound(pictures.frames, time, {}, &ClipFrame::time);
        if (!object || after == pictures.frames.begin()) continue;
        writer.picture = (after - 1)->picture;
        WriteField(*object, "", "picture", writer);
    }
}

}
