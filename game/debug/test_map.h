#pragma once
#include "game/core/singleton.h"
#include "game/flow/scene_controller.h"
#include "game/gameplay/stage/map_data.h"
#include "game/ui/widgets/custom_select_option_ui.h"

namespace engine {
class TextField;
}

namespace turnsong {

// For makers of stages: from this scene on every song is played on the stage that the scene holds, until the game is
// closed.
class TestMap : public TheOne<TestMap, SceneController> {
public:
    static inline auto& Instance = ins;

    // ---- set in the scene
    std::string testSong; // else the first stage that is switched on is taken
    Ref<MapData> mapData;
    Ref<TextField> songField;
    Ref<CustomSelectOptionUI> difficulties; // from normal on, and easy at last; may be missing
    DifficultMode gameDifficultMode = DifficultMode::normal;

    void Test(std::string songId);
    void TestTyped(); // the song whose id stands in the field

protected:
    void Wake() override;
    void Start() override;

private:
    FIELDS(TestMap, SceneController, testSong, mapData, songField, difficulties, gameDifficultMode)
    OPERATIONS(Test, TestTyped)
};

// Checks that the music of stages is there, and is named after them. What it finds is written to the log.
class MapDataUnitTest : public Component {
public:
    std::vector<Ref<MapData>> listMap; // set in the scene; none: all that it has

    void TestAllMusicFileInMapData();

protected:
    void Start() override { TestAllMusicFileInMapData(); }

private:
    FIELDS(MapDataUnitTest, Component, listMap)
    OPERATIONS(TestAllMusicFileInMapData)
};

}
