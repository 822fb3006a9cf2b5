#pragma once
#include "engine/draw/tint.h"
#include "game/modes/hop/plinkaro_tuning.h"

namespace turnsong {

// The colours of the road. Each run has others than the one before.
class GameTheme : public Component {
public:
    // set in the scene
    std::vector<Ref<Object>> bgList; // pictures, texts, particles, and what a camera shows behind all
    std::vector<std::shared_ptr<Material>> roadShaderList, platformShaderList;
    float roadAlpha = 0.4f; // below 0: the theme's own
    float platformColorFactor = 1.3f;
    float tweenTime = 2; // seconds

    int currentThemeIndex = 0;
    Color currentGameColor{0, 0, 0, 0};

    void RandomTheme();
    void SetTheme(int index);
    void SetColor(Object&, Color) const;
    static Color GetColor(GameColor, float alpha); // below 0: its own

private:
    FIELDS(GameTheme, Component, bgList, roadShaderList, platformShaderList, roadAlpha, platformColorFactor, tweenTime)
};

}
