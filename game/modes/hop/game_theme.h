#pragma once
#include "engine/draw/tint.h"
#include "game/modes/hop/plinkaro_tuning.h"

namespace turnsong {

// The colours of the road. RandomTheme always chooses another theme than the current one.
class GameTheme : public Component {
public:
    // set in the scene
    std::vector<Ref<Object>> bgList; // objects in the theme's colour; cameras get a dark shade of it as background
    std::vector<std::shared_ptr<Material>> roadShaderList, platformShaderList;
    float roadAlpha = 0.4f; // below 0 for the theme's own alpha
    float platformColorFactor = 1.3f;
    float tweenTime = 2; // seconds

    int currentThemeIndex = 0;
    Color currentGameColor{0, 0, 0, 0};

    void RandomTheme();
    void SetTheme(int index);
    void SetColor(Object&, Color) const;
    static Color GetColor(GameColor, float alpha); // an alpha below 0 keeps the colour's own

private:
    FIELDS(GameTheme, Component, bgList, roadShaderList, platformShaderList, roadAlpha, platformColorFactor, tweenTime)
};

}
