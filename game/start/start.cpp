#include "game/start/start.h"
#include "engine/scene/template.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/setting_controller.h"
#include "game/flow/mode_select_controller.h"
#include "game/gameplay/rules/boost_state.h"
#include "game/gameplay/run/game_controller.h"
#include "game/services/remote/remote_config.h"
#include "game/ui/localisation/readable_colors.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/common_popup.h"

namespace turnsong {

// Pauses the first scene until the player has closed the message.
static Routine ShowLostProgressMessage(App& app) {
    co_yield Until{[&app] { return !app.scenes.ActiveName().empty(); }};
    app.clock.scale = 0;
    const char* text = "Your saved game can't be read. It was kept aside, and a new one begins.";
    CommonPopup::ins->Show("", Translate(text), Translate("OK"), {ForEver(), [&app] { app.clock.scale = 1; }});
}

// Shows a message each time that saving starts to fail, but never during a song.
static Routine WarnWhenSavingFails(App& app) {
    while (true) {
        co_yield Until{[&app] {
            return !app.settings.CanSave() && !app.scenes.ActiveName().empty() && !GameController::THIS &&
                   !CommonPopup::ins->container->IsActive();
        }};
        const char* text = "Nothing can be saved at the moment. Is the disk full?";
        CommonPopup::ins->Show("", Translate(text), Translate("OK"), nullptr);
        co_yield Until{[&app] { return app.settings.CanSave(); }};
    }
}

void StartGame(App& app) {
    GameConfig::Reset();
    app.device.version = GameConfig::GAME_VERSION_STR;
    PlayerDataStore::ResetFlags();
    ModeSelectController::preSubscene.clear();
    ModeSelectController::pageToReopen.clear();
    BoostState::ClearActiveBoosts();
    UseReadableColors();
    for (const auto& folder : GameContent()) app.analytics.LoadValues(folder / "remote_values.json");
    app.analytics.LoadValues(app.files.Folder() / "remote_values.json"); // local overrides
    Instantiate("templates/Persistent", &app.game.root);
    if (!TheLevel().songData) throw std::runtime_error("SongData.json gives no songs");
    SettingController::ApplySetting();
    RemoteConfig::ins->onRemoteConfigLoad.Add(ForEver(), SettingController::ApplySetting);
    if (app.settings.WasDamaged()) app.game.StartRoutine(ShowLostProgressMessage(app));
    app.game.StartRoutine(WarnWhenSavingFails(app));
}

// Enters the active event to which the song belongs, because its songs can't be played anywhere else. Returns false if
// there is none.
static bool EnterEventOf(const std::string& songId) {
    LevelController& level = TheLevel();
    const auto& all = level.songData->listSong;
    const auto song = std::ranges::find(all, songId, &Song::id);
    if (song == all.end()) return false;
    for (const EventPtr& event : level.eventService.GetActiveEvents()) {
        const auto& weeks = event->eventWeeksData;
        const auto week = std::ranges::find(weeks, (*song)->weekId, &EventWeekData::weekId);
        if (week == weeks.end()) continue;
        level.eventService.SelectEvent(event->eventId);
        level.EnterEventMode();
        level.currentWeek = int(week - weeks.begin());
        return true;
    }
    return false;
}

void OpenSong(App& app, std::string songId, DifficultMode difficulty, GameMode mode) {
    LevelController& level = *LevelController::ins;
    const bool isId = songId.empty() || level.FindSong(songId);
    const auto titled = std::ranges::find(level.listAllSongs, songId, &Song::songName);
    if (!isId && titled != level.listAllSongs.end()) songId = (*titled)->id;
    if (EnterEventOf(songId)) mode = GameMode::EventMode;
    for (const SongPtr& song : level.listAllSongs)
        if (song->id == songId && song->isFreePlayOnly && mode == GameMode::StoryMode) mode = GameMode::FreePlay;
    level.StartGame(mode, songId, false);
    level.gameDifficultMode = difficulty;
    const SongPtr song = level.GetCurrentSong();
    if (!song || (!songId.empty() && song->id != songId)) {
        std::string message = "there is no song " + songId + " in " + NameOf(mode) + ". There are:";
        // In the story mode, songs of free play and of events can be opened, too. In an event, only those of its week.
        auto known = mode == GameMode::StoryMode ? level.listAllSongs : level.listSong;
        if (mode == GameMode::EventMode) known = level.GetWeekSong(level.currentWeek);
        for (const SongPtr& one : known) message += " " + one->id;
        throw std::runtime_error(message);
    }
    SceneController::SetScreenOrientation(level.GetSceneGameName());
    app.scenes.Load(level.GetSceneGameName());
}

}
