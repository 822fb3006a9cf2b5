#include "game/modes/hop/game_theme.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/draw/camera.h"
#include "engine/draw/particles.h"
#include "engine/motion/tween.h"

namespace turnsong {

// The dark violet that makes up three quarters of the background colour; `ink` in content/art/palette
constexpr Color night{0.165f, 0.102f, 0.243f};

void GameTheme::RandomTheme() {
    const int others = int(PlinkaroTuning::THEME_COLORS.size()) - 1;
    const int next = The<Random>().Range(0, others);
    SetTheme(next < currentThemeIndex ? next : next + 1);
}

void GameTheme::SetTheme(int index) {
    const GameColor theme = PlinkaroTuning::THEME_COLORS[std::size_t(index)];
    currentThemeIndex = index;
    currentGameColor = GetColor(theme, -1);
    for (const auto& thing : bgList)
        if (thing) SetColor(*thing, currentGameColor);
    const auto fade = [this](const std::shared_ptr<Material>& part, Color to) {
        if (part) ChangeTo(part.get(), part->color, to, tweenTime);
    };
    for (const auto& road : roadShaderList) fade(road, GetColor(theme, roadAlpha));
    for (const auto& platforms : platformShaderList) fade(platforms, GetColor(theme.Multiply(platformColorFactor), -1));
}

void GameTheme::SetColor(Object& thing, Color color) const {
    for (Drawable* part : thing.GetAll<Drawable>()) {
        if (auto* sparks = dynamic_cast<Particles*>(part)) sparks->color = color;
        else ColorTo(*part, color, tweenTime);
    }
    if (auto* view = thing.Get<Camera>())
        ChangeTo(view, view->background, Lerp(night, color, 0.25f).WithAlpha(1), tweenTime);
}

Color GameTheme::GetColor(GameColor color, float alpha) {
    return {color.r, color.g, color.b, alpha < 0 ? color.a : alpha};
}

REGISTER(GameTheme)

}
