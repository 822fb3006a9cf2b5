#pragma once
#include "game/gameplay/stage/map_data.h"
#include "tests/support/song/song_run.h"

namespace turnsong {

// A singer with a few animations: it sings to the left and right, holds notes on the left, and misses notes upwards.
constexpr const char* SINGER = R"({
    "Character": {"footTranform": "foot"},
    "Animator": {"controller": {
        "states": [
            {"name": "idle", "speedParameter": "IdleSpeed", "clip": {"length": 1}},
            {"name": "Sing0", "clip": {"length": 0.8}, "transitions": [{"to": "idle", "exitTime": 1}]},
            {"name": "Sing3", "clip": {"length": 0.8}, "transitions": [{"to": "idle", "exitTime": 1}]},
            {"name": "SingLongStart0", "clip": {"length": 0.5, "events": [{"time": 0, "operation": "ShowPose", "argument": "left"}]},
             "transitions": [{"to": "idle", "trigger": "SingLongEnd0"}]},
            {"name": "MissNote2", "clip": {"length": 0.3}, "transitions": [{"to": "idle", "exitTime": 1}]},
            {"name": "wave", "clip": {"length": 0.6}, "transitions": [{"to": "idle", "exitTime": 1}]}
        ],
        "fromAny": [
            {"trigger": "Idle", "to": "idle"}, {"trigger": "Sing0", "to": "Sing0"}, {"trigger": "Sing3", "to": "Sing3"},
            {"trigger": "SingLongStart0", "to": "SingLongStart0"}, {"trigger": "MissNote2", "to": "MissNote2"}
        ],
        "parameters": [{"name": "IdleSpeed", "value": 1}]
    }},
    "children": [
        {"name": "sprite", "position": [0, 1], "Sprite": {"size": [2, 2], "sortingOrder": 20}},
        {"name": "foot", "position": [0, -0.5]}
    ]
})";

// A song at 120 beats a minute, with singers on both sides: "me" and "them".
class SongWithSingers : public SongRun {
public:
    explicit SongWithSingers(const Options& options, const char* me = SINGER) : SongRun(options) {
        map = app.resources.Find<Template>("maps/s1")->object->Get<MapData>();
        map->myPlayer = AddSinger("me", me);
        map->opPlayer = AddSinger("them", SINGER);
    }

    // Call it before the first frame.
    Character* AddSinger(const char* name, const char* json) {
        Object* singer = map->object->Add(ReadObject(json, name));
        singer->name = name;
        return singer->Get<Character>();
    }

    // A singer on the stage of the running song.
    Character& Singer(const char* name) const { return *game->mapData->object->Child(name)->Get<Character>(); }
    std::string State(const char* name) const { return Singer(name).animator->StateName(); }
    double Time() const { return game->musicController->GetCurrentTimePlay(); }

    MapData* map; // the stage's template, which the song copies
};

}
