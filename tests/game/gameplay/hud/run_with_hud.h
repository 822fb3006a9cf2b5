#pragma once
#include "game/gameplay/hud/game_ui.h"
#include "game/gameplay/run/pre_game_over_controller.h"
#include "tests/support/song/song_run.h"
#include "tests/support/stage.h"

namespace turnsong {

// A song that is played with the game's own HUD.
class RunWithHud : public SongRun {
public:
    explicit RunWithHud(Options options) : SongRun(WithContent(std::move(options))) {
        ui = Instantiate("templates/GameUI", game->object)->Get<GameUI>();
        game->gameUI = ui;
        game->healthBar = ui->object->GetBelow<HealthBar>(true);
        game->object->Add<PreGameOverController>();
    }

    GameUI* ui;

    Object& Part(const char* path) const { return *ui->object->Child(path); }
    bool IsShown(const char* path) const { return Part(path).IsActiveInTree(); }
    void Click(const char* path) {
        Part(path).Get<Button>()->Click();
        Frames(1);
    }
    bool RunUntil(const std::function<bool()>& isSo, double seconds = 60) {
        for (int i = 0; i < seconds * 60 && !isSo(); ++i) Frames(1);
        return isSo();
    }

private:
    static Options WithContent(Options options) {
        options.content = GameContent();
        return options;
    }
};

}
