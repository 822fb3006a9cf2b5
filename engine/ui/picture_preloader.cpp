#include "engine/ui/picture_preloader.h"
#include "engine/base/clock.h"
#include "engine/base/follower.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/draw/camera.h"
#include "engine/draw/particles.h"
#include "engine/scene/template.h"
#include "engine/ui/controls.h"
#include <set>

namespace engine {

constexpr float NEAREST = 2.5f;         // perspective cameras: the largest scale to prepare, relative to the usual one
constexpr float SMALL_AREA = 256 * 256; // design pixels; smaller pictures are also prepared at the usual scale
constexpr std::string_view OTHER_NUMBERS = "0123456789.,:%+-"; // a text with a number may show these later

namespace {

// Draws nothing. Drawing a text with it only rasterises the letters.
class Blank : public Painter {
public:
    explicit Blank(float pixels) : pixels(pixels) {}

    void Quad(const Picture*, const Matrix&, Box, Color, Box) override {}
    void SharpQuad(const Picture*, const Matrix&, Box, Color, Box) override {}
    void Triangles(const Picture*, const Matrix&, std::span<const Vertex>, std::span<const int>, Color) override {}
    float PixelsPerUnit(const Matrix&) const override { return pixels; }
    float UsualScale() const override { return The<Renderer>().UsualScale(); }

private:
    const float pixels;
};

// Finds everything to which the fields of a component refer, directly or through assets.
class Fields : public Follower {
public:
    explicit Fields(const Component& component) {
        Visit(*component.type, const_cast<void*>(BeginOf(component))); // only reads
    }

    std::set<std::shared_ptr<Picture>> pictures;
    std::set<std::shared_ptr<Template>> templates;
    std::vector<const Drawable*> drawables;

private:
    using Follower::Visit;
    void Visit(Link& link, bool (*)(Thing&)) override {
        const auto* drawable = dynamic_cast<const Drawable*>(link.thingId.Find());
        if (drawable) drawables.push_back(drawable);
    }
    void Visit(AssetPtr& asset, const Type& wanted, bool (*)(Asset&)) override {
        if (!asset || !known.insert(asset.get()).second) return;
        if (const auto picture = std::dynamic_pointer_cast<Picture>(asset)) pictures.insert(picture);
        else if (const auto other = std::dynamic_pointer_cast<Template>(asset)) templates.insert(other);
        else {
            const Asset& held = *asset;
            const Type* type = FindType(NameOfClass(typeid(held)));
            Visit(type ? *type : wanted, BeginOf(*asset));
        }
    }
    void Visit(Argument& argument) override {
        if (auto* asset = std::get_if<AssetPtr>(&argument)) Visit(*asset, Asset::ItsType(), nullptr);
    }
    void Visit(const Type& type, void* record) override {
        for (const Field& field : type.fields) field.kind->visit(*this, field.In(record));
    }

    std::set<const Asset*> known;
};

// The object that uses a template. If it is itself part of a template, `outer` says which object uses that one.
struct Use {
    const Object* object;
    const Use* outer;
};

}

class PicturePreloader::Finder {
public:
    Finder(PicturePreloader& found, bool onlyShown) : found(found), onlyShown(onlyShown) {}

    void Look(const Object& object) {
        if (onlyShown && !object.IsActive()) return;
        for (const auto& component : object.components)
            if (!component->IsGone() && (!onlyShown || dynamic_cast<const Drawable*>(component.get())))
                Look(*component);
        for (const auto& child : object.children) Look(*child);
    }

private:
    void Look(const Component& component) {
        const Fields fields(component);
        if (const auto* label = dynamic_cast<const Label*>(&component)) AddText(*label);
        if (!fields.pictures.empty()) {
            const auto shownBy = WhoShows(component, fields);
            for (const auto& picture : fields.pictures) Add(picture, shownBy);
        }
        const Use inner{component.object, use};
        for (const auto& other : fields.templates) {
            if (!other->object || !known.insert(other.get()).second) continue;
            use = &inner;
            Look(*other->object);
            use = inner.outer;
        }
    }

    // Small pictures are also rasterised at the usual scale, because they may be enlarged later.
    void Add(const std::shared_ptr<Picture>& picture, std::span<const Drawable* const> shownBy) {
        float scale = 0;
        for (const Drawable* drawable : shownBy) scale = std::max(scale, ScaleOn(*drawable, *picture));
        if (scale > 0) found.pictures.push_back({picture, scale});
        if (scale <= 0 || picture->size.x * picture->size.y < SMALL_AREA)
            found.pictures.push_back({picture, The<Renderer>().UsualScale()});
    }

    // Returns the drawables that will show a component's pictures: itself, if it is one; otherwise those to which its
    // fields refer; otherwise those of its object and below.
    static std::vector<const Drawable*> WhoShows(const Component& component, const Fields& fields) {
        if (const auto* itself = dynamic_cast<const Drawable*>(&component)) return {itself};
        std::vector<const Drawable*> all = fields.drawables;
        if (all.empty())
            for (const Drawable* drawable : component.object->GetAllBelow<Drawable>(true)) all.push_back(drawable);
        const auto showsAny = [&](const Drawable* drawable) {
            return std::ranges::any_of(Fields(*drawable).pictures,
                                       [&](const auto& shown) { return fields.pictures.contains(shown); });
        };
        // If some of these drawables already show one of the component's pictures, only they will show the others.
        const auto others = std::ranges::partition(all, showsAny);
        if (others.begin() != all.begin()) all.erase(others.begin(), others.end());
        return all;
    }

    // Screen pixels per design pixel of the picture.
    float ScaleOn(const Drawable& drawable, const Picture& picture) const {
        const Vec2 unit = PixelsPerUnit(*drawable.object, drawable.object->layer, use);
        Vec2 size = picture.Units();
        if (const auto* sprite = dynamic_cast<const Sprite*>(&drawable)) {
            if (sprite->size != Vec2() && !sprite->isTiled) size = sprite->LocalBounds().Size();
        } else if (const auto* particles = dynamic_cast<const Particles*>(&drawable)) {
            const float largest = particles->size.y * std::max(1.0f, particles->endSize);
            size = picture.size * (largest / std::max(picture.size.x, picture.size.y));
        } else if (const auto* image = dynamic_cast<const Image*>(&drawable)) {
            // With a nine-slice border, the corners keep the size that they have in the picture.
            size = image->border == Vec2() ? image->LocalBounds().Size() : picture.size;
        }
        const float scale = std::min(size.x * unit.x / picture.size.x, size.y * unit.y / picture.size.y);
        const bool isDeep = Camera::Of(drawable.object->layer).isPerspective;
        return isDeep ? std::min(scale, NEAREST * The<Renderer>().UsualScale()) : scale;
    }

    // Screen pixels per unit of an object, horizontally and vertically. A template is measured as if it was placed
    // where it is used.
    static Vec2 PixelsPerUnit(const Object& object, int layer, const Use* use) {
        const auto* canvas = object.Get<Canvas>();
        if (canvas && (!object.parent || !object.parent->GetAbove<Canvas>())) {
            const float unit = ScreenSize().y / canvas->Size().y;
            return {unit, unit};
        }
        // An object that is scaled to zero now will grow later.
        const auto grown = [](float scale) { return scale == 0 ? 1 : std::abs(scale); };
        const Vec2 own{grown(object.scale.x), grown(object.scale.y)};
        if (object.parent) return PixelsPerUnit(*object.parent, layer, use) * own;
        const bool isTemplate = !object.game && use;
        return own * (isTemplate ? PixelsPerUnit(*use->object, layer, use->outer) : PixelsInWorld(layer));
    }

    static Vec2 PixelsInWorld(int layer) {
        const Camera& camera = Camera::Of(layer);
        const float pixels = camera.isPerspective ? NEAREST * PIXELS_PER_UNIT * The<Renderer>().UsualScale()
                                                  : ScreenSize().y / 2 / camera.HalfHeight();
        return {pixels, pixels};
    }

    void AddText(const Label& label) {
        const bool hasNumber = label.text.empty() || label.text.find_first_of("0123456789") != label.text.npos;
        const std::string text = label.text + std::string(hasNumber ? OTHER_NUMBERS : "");
        found.texts.push_back(
            {TextLayout(text, label.style, 0), PixelsPerUnit(*label.object, label.object->layer, use).y});
    }

    PicturePreloader& found;
    const bool onlyShown;
    const Use* use = nullptr; // where the current template is used; null outside of templates
    std::set<const Template*> known;
};

void PicturePreloader::Find(const Object& tree) { Finder(*this, false).Look(tree); }
void PicturePreloader::FindShown(const Object& tree) { Finder(*this, true).Look(tree); }

bool PicturePreloader::Continue() {
    Renderer& renderer = The<Renderer>();
    if (!renderer.Prepare(pictures)) return false;
    const double end = The<Clock>().Real() + renderer.patience;
    while (!texts.empty() && The<Clock>().Real() <= end) {
        Blank blank(texts.back().pixels);
        texts.back().letters.Draw(blank, {}, {}, {});
        texts.pop_back();
    }
    return texts.empty();
}

}
