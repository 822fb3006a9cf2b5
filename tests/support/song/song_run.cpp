#include "tests/support/song/song_run.h"

namespace turnsong {

namespace {

std::shared_ptr<TextAsset> MakeChart(const std::vector<ChartNote>& notes) {
    const auto section = [&](bool isPlayer) {
        std::string list;
        for (const ChartNote& note : notes) {
            if (note.isPlayer != isPlayer) continue;
            list += (list.empty() ? "" : ",") + Format("[{},{},{}]", note.start * 1000, note.lane, note.length * 1000);
        }
        return Format(R"({{"mustHitSection":{},"sectionBeats":4,"sectionNotes":[{}]}})", isPlayer, list);
    };
    auto chart = std::make_shared<TextAsset>();
    chart->name = "chart";
    chart->text = Format(R"({{"song":{{"bpm":120,"speed":1,"notes":[{},{}]}}}})", section(true), section(false));
    return chart;
}

std::shared_ptr<Template> MakeTemplate(const char* name) {
    auto made = std::make_shared<Template>();
    made->object = std::make_unique<Object>(name);
    return made;
}

std::shared_ptr<Template> MakeStage(const SongRun::Options& options) {
    auto stage = MakeTemplate("stage");
    auto map = stage->object->Add<MapData>();
    map->noteDatas = {MakeChart(options.notes)};
    map->musicInst = std::make_shared<Sound>();
    map->musicInst->rate = 48000;
    map->musicInst->channels = 1;
    map->musicInst->Samples().resize(std::size_t(options.seconds * 48000));
    return stage;
}

std::shared_ptr<Template> MakeNote(bool isLong) {
    auto note = MakeTemplate(isLong ? "long note" : "note");
    auto box = note->object->Add<BoxBase>();
    box->icon = note->object->AddNew("head")->Add<Sprite>();
    if (isLong) {
        box->line = note->object->AddNew("tail")->Add<Sprite>();
        box->lineEnd = note->object->AddNew("end")->Add<Sprite>();
    }
    return note;
}

}

SongRun::SongRun(const Options& options)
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

void SongRun::BuildScene(const Options& options) {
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

MapData& SongRun::AddSong(const std::string& id, std::vector<ChartNote> notes) {
    auto song = std::make_shared<Song>(*TheSong());
    song->id = id;
    level->listSong.push_back(song);
    level->listAllSongs.push_back(song);
    const auto stage = MakeStage({.notes = std::move(notes)});
    stage->object->name = id;
    app.resources.Add("maps/" + id, stage);
    return *stage->object->Get<MapData>();
}

void SongRun::RunTo(double songTime) {
    for (int i = 0; i < 60 * 300 && game->clock.time < songTime; ++i) Frames(1);
}

Vec2 SongRun::PlaceOf(int lane) const {
    return game->mainCamera->ToScreen({game->defaulBoxPos[lane]->WorldPosition().x, -2});
}

BoxBase* SongRun::Note(float start) const {
    for (const auto& box : game->boxes)
        if (box && std::abs(box->boxBaseData->start_time - start) < 0.005f) return box.Get();
    return nullptr;
}

}
