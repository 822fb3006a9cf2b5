#pragma once
#include "game/core/singleton.h"
#include "game/flow/scene_controller.h"
#include "game/gameplay/music/youtube_video_player.h"
#include "game/gameplay/stage/map_data.h"
#include "game/ui/widgets/custom_select_option_ui.h"

namespace engine {
class TextField;
}

namespace turnsong {

// For authors of stages: after this scene was opened, every song is played on the stage in it, until the game is
// closed.
class TestMap : public TheOne<TestMap, SceneController> {
public:
    static inline auto& Instance = ins;

    // ---- set in the scene
    std::string testSong; // if set, no stage is hidden, and without mapData songs are played on their own stages
    Ref<MapData> mapData; // the stage; if null, the first active one in the scene
    Ref<YoutubeVideoPlayer> youtubeVideoPlayer; // shown during the songs if the stage has a youtubeUrl; may be null
    Ref<TextField> songField;
    Ref<CustomSelectOptionUI> difficulties; // in the order normal, hard, hell, easy; may be null
    DifficultMode gameDifficultMode = DifficultMode::normal;

    void Test(std::string songId);
    void TestTyped(); // starts the song whose id is in songField

protected:
    void Wake() override;
    void Start() override;

private:
    FIELDS(TestMap, SceneController, testSong, mapData, youtubeVideoPlayer, songField, difficulties, gameDifficultMode)
    OPERATIONS(Test, TestTyped)
};

// Checks that stages have music, and that the music files are named after the stages. Problems are logged.
class MapDataUnitTest : public Component {
public:
    std::vector<Ref<MapData>> listMap; // set in the scene; if empty, all stages in it

    void TestAllMusicFileInMapData();

protected:
    void Start() override { TestAllMusicFileInMapData(); }

private:
    FIELDS(MapDataUnitTest, Component, listMap)
    OPERATIONS(TestAllMusicFileInMapData)
};

}
