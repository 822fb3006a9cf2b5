// Opens every screen of the game as a player meets it, on a short and on a tall device.
//
//     SCREENS=/tmp/screens ./test -R content                     also writes a picture of each
//     LANGUAGES=ja,ru SCREENS=/tmp/screens ./test -R content     in these languages
#include "engine/draw/camera.h"
#include "engine/ui/controls.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/start/start.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/text_scroller.h"
#include "tests/content/screens.h"
#include <gtest/gtest.h>
#include <map>

namespace turnsong {

// ---- what is checked on every screen

constexpr float smallestTarget = 84; // canvas units

// Finds where a label puts its letters, and draws nothing.
class Ink : public Painter {
public:
    explicit Ink(const Camera& camera) : camera(camera) {}
    std::optional<Box> box; // in pixels

    void SharpQuad(const Picture*, const Matrix& world, Box local, Color, Box) override {
        for (const Vec2 corner : {local.min, local.max}) {
            const Vec2 p = camera.ToScreen(world * Vec3(corner));
            box = box ? box->Around({p, p}) : Box{p, p};
        }
    }
    void Quad(const Picture*, const Matrix&, Box, Color, Box) override {}
    void Triangles(const Picture*, const Matrix&, std::span<const Vertex>, std::span<const int>, Color) override {}
    float PixelsPerUnit(const Matrix&) const override { return UsualScale(); }
    float UsualScale() const override { return The<Renderer>().UsualScale(); }

private:
    const Camera& camera;
};

struct Part {
    const Object* object;
    Box box; // in pixels
    bool isButton;
};

static bool LiesIn(const Object& object, const Object& other) {
    for (const Object* at = &object; at; at = at->parent)
        if (at == &other) return true;
    return false;
}

static bool Overlap(const Box& a, const Box& b) {
    const Vec2 from{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)};
    const Vec2 to{std::min(a.max.x, b.max.x), std::min(a.max.y, b.max.y)};
    return to.x - from.x > 1 && to.y - from.y > 1;
}

static Box ScreenBox(const Object& object) {
    const Camera& camera = Camera::Of(object.layer);
    const Box world = object.Get<RectArea>()->World();
    return {camera.ToScreen(world.min), camera.ToScreen(world.max)};
}

// True if a list cuts the object off, or shows it below the device's safe area. The player can then scroll to it.
static bool IsCutOff(const Object& object, const DrawState& state) {
    if (!state.clip) return false;
    if (ScreenBox(object).min.y < The<Renderer>().SafeArea().min.y) return true;
    const auto [min, max] = object.Get<RectArea>()->World();
    const Vec2 corners[] = {min + Vec2(0.01f, 0.01f), max - Vec2(0.01f, 0.01f)};
    return !std::ranges::all_of(corners, [&](Vec2 corner) { return state.clip->Contains(corner); });
}

// Labels and buttons that the player sees. Those behind something that covers the whole screen don't count.
static std::vector<Part> FindParts(Game& game) {
    const Vec2 screen{float(The<Renderer>().Width()), float(The<Renderer>().Height())};
    std::map<DrawOrder, std::vector<Part>> parts;
    DrawOrder cover;
    int index = 0;
    const auto clips = WalkDrawStates(game.root, [&](Object& object, const Matrix& world, const DrawState& state) {
        const DrawOrder place(state, 0, ++index);
        if (!object.Get<RectArea>() || IsCutOff(object, state)) return;
        if (const auto* area = object.Get<TouchArea>(); area && area->IsOn() && area->isTakingTouches) {
            const Box box = ScreenBox(object);
            if (box.Size().x >= screen.x - 1 && box.Size().y >= screen.y - 1) cover = std::max(cover, place);
            else if (area->type->Is(Button::ItsType())) parts[place].push_back({&object, box, true});
        }
        auto* label = object.Get<Label>();
        if (!label || !label->IsOn() || !label->isVisible || label->color.a == 0 || object.Get<TextScroller>()) return;
        Ink ink(Camera::Of(object.layer));
        label->Draw(ink, world);
        if (ink.box) parts[place].push_back({&object, *ink.box, false});
    });
    std::vector<Part> seen;
    for (const auto& [place, there] : parts)
        if (place > cover) seen.insert(seen.end(), there.begin(), there.end());
    return seen;
}

static void CheckParts(Stage& stage) {
    const Box safe = stage.app.renderer.SafeArea();
    const auto parts = FindParts(stage.game);
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const auto& [object, box, isButton] = parts[i];
        const std::string path = PathOf(*object);
        EXPECT_TRUE(box.min.x >= safe.min.x - 1 && box.min.y >= safe.min.y - 1 && box.max.x <= safe.max.x + 1 &&
                    box.max.y <= safe.max.y + 1)
            << path << " is partly outside of the safe area";
        if (isButton) {
            const float unit = stage.app.renderer.UsualScale();
            EXPECT_GE(std::min(box.Size().x, box.Size().y) / unit, smallestTarget - 1)
                << path << " is too small for a thumb";
        }
        for (std::size_t k = 0; k < i; ++k) {
            const bool isOwn = LiesIn(*object, *parts[k].object) || object->name == parts[k].object->name ||
                               path.find("/news/panel/cards") != path.npos || // they cover the board for a moment
                               path.find("/next song/") != path.npos;         // it floats over the list
            EXPECT_FALSE(!isOwn && Overlap(box, parts[k].box)) << path << " overlaps " << PathOf(*parts[k].object);
        }
    }
}

// Labels whose text has a translation must show it.
static void CheckTranslations(Stage& stage, const std::string& language) {
    const TextTranslator& translator = TextTranslator::Instance();
    for (const Part& part : FindParts(stage.game)) {
        const auto* label = part.object->Get<Label>();
        if (part.isButton || !label) continue;
        const std::string translation = translator.GetText(label->text, language);
        EXPECT_TRUE(translation.empty() || translation == label->text)
            << PathOf(*part.object) << " shows \"" << label->text << "\" instead of \"" << translation << "\"";
    }
}

class Screens : public testing::TestWithParam<Screen> {};

static void Look(Stage& stage, const std::string& language) {
    const std::string name = Format("{} {} {}", Screens::GetParam().name, stage.app.renderer.Width(), language);
    SCOPED_TRACE(name);
    CheckParts(stage);
    CheckTranslations(stage, language);
    const char* folder = std::getenv("SCREENS");
    if (folder) stage.SavePicture(Format("{}/{}.png", folder, name));
    else stage.app.renderer.TakePicture(stage.game);
}

static std::vector<std::string_view> Languages() {
    const char* wanted = std::getenv("LANGUAGES");
    return Split(wanted ? wanted : "en,de", ","); // German has the longest words
}

// Opens the screen once for each language, on a short device that is then resized to a tall one with a notch.
TEST_P(Screens, FitTheDevice) {
    for (const std::string_view name : Languages()) {
        const std::string language(name);
        Stage stage("", {.width = 540, .height = 960});
        StartGame(stage.app);
        Language::SetCurrent(
            int(std::ranges::find(GameConfig::LANGUAGES_CODE, language) - GameConfig::LANGUAGES_CODE.begin()));
        TextTranslator::Instance().onMissing.Add(ForEver(), [](const std::string& text) {
            ADD_FAILURE() << "\"" << text << "\" has no entry in content/texts/";
        });
        GetParam().open(stage);
        Look(stage, language);
        const bool liesOnItsSide = stage.app.renderer.Width() > stage.app.renderer.Height();
        stage.app.renderer.Resize(liesOnItsSide ? 2400 : 1080, liesOnItsSide ? 1080 : 2400);
        stage.app.renderer.SetSafeArea(liesOnItsSide ? Box{{96, 0}, {2400 - 48, 1080}}
                                                     : Box{{0, 48}, {1080, 2400 - 96}});
        stage.Frame();
        Look(stage, language);
        for (const Log::Line& line : stage.app.log.lines) EXPECT_LT(line.level, Log::Warning) << line.text;
    }
}

INSTANTIATE_TEST_SUITE_P(All, Screens, testing::ValuesIn(ModuleScreens::All()),
                         [](const auto& screen) { return Replace(Replace(screen.param.name, " ", "_"), "-", "_"); });

}
