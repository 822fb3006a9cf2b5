#pragma once
#include "game/core/game_mode.h"
#include "game/ui/localisation/text_translator_ui.h"

namespace turnsong {

// Shows the player's best score of a song or week, and hides while there is none.
class HighScore : public TextTranslatorUI {
public:
    GameMode gameMode = GameMode::FreePlay;
    bool hasPrefix = true; // "HighScore: 1,234" instead of "1,234"

    void RefreshInfo(GameMode, const std::string& scoreKey);
    void OnUpdateTextLandguage() override { RefreshInfo(gameMode, id); }

protected:
    void Wake() override;

private:
    void FindLabel();

    FIELDS(HighScore, TextTranslatorUI, gameMode, hasPrefix)
};

}
