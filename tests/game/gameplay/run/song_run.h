#pragma once
#include "engine/app/app.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/gameplay/run/game_controller.h"

namespace turnsong {

struct ChartNote {
    float start; // seconds
    int lane;
    float length = 0;
    bool isPlayer = true;
};

// A song of 120 beats a minute on a bare stage, played without a window. Fingers press lanes; a frame is a 60th.
class SongRun {
public:
    struct Options {
        std::vector<ChartNote> notes;
        float seconds = 30;        // of music
        double positionStep = 0;   // how often the sound device tells where it is
        std::string recordTo = {}; // a WAV file with all that is heard
        bool isRising = false;
        DifficultMode difficulty = DifficultMode::normal;
        std::vector<std::filesystem::path> content = {}; // none: only what is made here
        // Who runs it: a mode's own controller
        GameController* (*addMode)(Object& scene) = [](Object& scene) { return scene.Add<GameController>(); };
    };
    explicit SongRun(const Options& options)
        : app({.hasWindow = false,
               .content = options.content,
               .seed = 1,
               .sound = {.isSilent = true, .positionStep = options.positionStep, .recordTo = options.recordTo}}) {
        GameConfig::Reset();
        auto song = std::make_shared<Song>();
        song->id = "s1";
        song->singer = "Mo";
        song->songName = "Scales";
        song->weekId = "w1";
        song->hasVocal = false;
        auto catalogue = std::make_shared<SongData>();
        catalogue->listSong = {song};
        app.resources.Add("SongData", catalogue);
        app.resources.Add("maps/s1", MakeStage(options));

        level = app.game.root.AddNew("session")->Add<LevelController>();
        level->StartGame(GameMode::FreePlay, "s1", false);
        level->gameDifficultMode = options.difficulty;
        BuildScene(options);
    }

    // Another song of the catalogue, on a stage of its own.
    MapData& AddSong(const std::string& id, std::vector<ChartNote> notes) {
        auto song = std::make_shared<Song>(*TheSong());
        song->id = id;
        level->listSong.push_back(song);
        const auto stage = MakeStage({.notes = std::move(notes)});
        stage->object->name = id;
        app.resources.Add("maps/" + id, stage);
        return *stage->object->Get<MapData>();
    }

    void Frames(int count, double length = 1 / 60.0) {
        while (count-- > 0) app.Frame(length);
    }
    void RunTo(double songTime) {
        for (int i = 0; i < 60 * 300 && game->clock.time < songTime; ++i) Frames(1);
    }
    void Press(int lane) { app.input.Press(lane, PlaceOf(lane)); }
    void Release(int lane) { app.input.Release(lane); }
    Vec2 PlaceOf(int lane) const {
        return game->mainCamera->ToScreen({game->defaulBoxPos[lane]->WorldPosition().x, -2});
    }
    BoxBase* Note(float start) const {
        for (const auto& box : game->boxes)
            if (box && std::abs(box->boxBaseData->start_time - start) < 0.005f) return box.Get();
        return nullptr;
    }

    App app;
    LevelController* level;
    GameController* game = nullptr;
    std::shared_ptr<Song> TheSong() const { return level->GetCurrentSong(); }

private:
    static std::shared_ptr<TextAsset> MakeChart(const std::vector<ChartNote>& notes) {
        const auto section = [&](bool isPlayer) {
            std::string list;
            for (const ChartNote& note : notes) {
                if (note.isPlayer != isPlayer) continue;
                list +=
                    (list.empty() ? "" : ",") + Format("[{},{},{}]", note.start * 1000, note.lane, note.length * 1000);
            }
            return Format(R"({{"mustHitSection":{},"sectionBeats":4,"sectionNotes":[{}]}})", isPlayer, list);
        };
        auto chart = std::make_shared<TextAsset>();
        chart->name = "chart";
        chart->text = Format(R"({{"song":{{"bpm":120,"speed":1,"notes":[{},{}]}}}})", section(true), section(false));
        return chart;
    }

    static std::shared_ptr<Template> MakeTemplate(const char* name) {
        auto made = std::make_shared<Template>();
        made->object = std::make_unique<Object>(name);
        return made;
    }

    static std::shared_ptr<Template> MakeStage(const Options& options) {
        auto stage = MakeTemplate("stage");
        auto map = stage->object->Add<MapData>();
        map->noteDatas = {MakeChart(options.notes)};
        map->musicInst = std::make_shared<Sound>();
        map->musicInst->rate = 48000;
        map->musicInst->channels = 1;
        map->musicInst->samples.resize(std::size_t(options.seconds * 48000));
        return stage;
    }

    static std::shared_ptr<Template> MakeNote(bool isLong) {
        auto note = MakeTemplate(isLong ? "long note" : "note");
        auto box = note->object->Add<BoxBase>();
        box->icon = note->object->AddNew("head")->Add<Sprite>();
        if (isLong) {
            box->line = note->object->AddNew("tail")->Add<Sprite>();
            box->lineEnd = note->object->AddNew("end")->Add<Sprite>();
        }
        return note;
    }

    void BuildScene(const Options& options) {
        Object* scene = app.game.root.AddNew("Game");
        scene->SetActive(false);
        const auto place = [&](const char* name, float x, float y) {
            Object* object = scene->AddNew(name);
            object->position = {x, y};
            return object;
        };
        game = options.addMode(*scene);
        game->mainCamera = place("camera", 0, 0)->Add<Camera>();
        game->background = place("background", 0, 0);
        game->boxsContainer = place("notes", 0, 0);
        const float way = options.isRising ? -1 : 1;
        for (float x : {-2.37f, -0.79f, 0.79f, 2.37f}) game->defaulBoxPos.push_back(place("lane", x, 7 * way));
        game->topTransform = place("top", 0, 6 * way);
        game->bottom1Transform = place("bottom", 0, -7 * way);
        game->isNoteDownToUp = options.isRising;
        game->gDefaultTapArea = MakeTemplate("receptors");
        game->boxSquareTemplate = MakeNote(false);
        game->boxSquareLongTemplate = MakeNote(true);
        game->healthBar = place("health", 0, 0)->Add<HealthBar>();
        Object* music = place("music", 0, 0);
        game->musicController = music->Add<MusicController>();
        game->musicController->musicPlayer = music->Add<MusicPlayer>();
        scene->SetActive(true);
    }
};

}
