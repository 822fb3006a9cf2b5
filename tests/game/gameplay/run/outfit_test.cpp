#include "game/core/player_data_store.h"
#include "game/core/player_storage.h"
#include "game/cosmetics/character_resource.h"
#include "game/gameplay/effects/text_score_bonus_effect.h"
#include "game/gameplay/run/note_theme_data.h"
#include "tests/support/song/song_run.h"
#include "workshop/serve/web/web_server.h"
#include <gmock/gmock.h>

namespace turnsong {

using testing::ElementsAre;

static std::shared_ptr<Template> MakeModel(const char* json) {
    auto model = std::make_shared<Template>();
    model->object = ReadObject(json, "model");
    return model;
}

// Adds an item with the id "reef" and puts it on. If `model` is null, the item's file is missing.
static void PutOn(SongRun& run, const std::string& prefix, const std::string& folder, std::shared_ptr<Template> model) {
    auto record = std::make_shared<CharacterResource>();
    record->id = "reef";
    record->prefabFolder = folder + "/models";
    run.app.resources.Add(folder + "/items/reef", record);
    if (model) {
        model->name = folder + "/models/reef";
        run.app.resources.Add(model->name, model);
    }
    PlayerStorage::InUse.Set(prefix, "reef");
}

TEST(Outfit, NotesAndReceptorsOfALaneHaveThePlayersColour) {
    for (const bool isRising : {false, true}) {
        SongRun run({.notes = {{1, 1}, {1.2f, 2}, {1.4f, 1, 1}, {1.6f, 2, 1}}, .isRising = isRising});
        auto skin = MakeModel(R"({"NoteThemeData": {}})");
        NoteThemeData& parts = *skin->object->Get<NoteThemeData>();
        parts.shortNote = run.game->boxSquareTemplate;
        parts.longNote = run.game->boxSquareLongTemplate;
        parts.tapArea = MakeModel(R"({"TapAreaController": {"sNotesLayer1": ["a", "b", "c", "d"]}, "children": [
            {"name": "a", "Sprite": {}}, {"name": "b", "Sprite": {}}, {"name": "c", "Sprite": {}}, {"name": "d", "Sprite": {}}]})");
        PutOn(run, "NOTE-", "notes", skin);
        const Color mint{0.5f, 1, 1}, white;
        PlayerDataStore::SetNoteColor("reef_2", mint);
        EXPECT_EQ(ApplicationStorage::GetTypedValue("NOTE-Color-R-reef_2", 0.0f), 0.5f);
        EXPECT_EQ(ApplicationStorage::GetTypedValue("NOTE-Color-G-reef_2", 0.0f), 1.0f);

        run.RunTo(0.9);
        ASSERT_EQ(run.game->boxes.size(), 4);
        for (const auto& note : run.game->boxes) {
            const Color expected = note->lane == 2 ? mint : white;
            EXPECT_EQ(note->icon->color.WithAlpha(1), expected) << note->lane;
            if (note->line) EXPECT_EQ(note->line->color.WithAlpha(1), expected) << note->lane;
        }
        for (int row = 0; row < (isRising ? 2 : 1); ++row) {
            std::vector<Color> receptors;
            for (const Sprite* sprite : run.game->rows[row].area->GetAllBelow<Sprite>())
                receptors.push_back(sprite->color.WithAlpha(1));
            EXPECT_THAT(receptors, ElementsAre(white, white, mint, white)) << row;
        }
        EXPECT_EQ(parts.shortNote->object->Get<BoxBase>()->customColors.size(), 0)
            << "the skin itself, which is shared, stays as it is";
    }
}

TEST(Outfit, ASingersCoinSkillMultipliesTheCoinsOfAWonSong) {
    std::vector<int> coins;
    for (const int times : {1, 3}) {
        SongRun run({.notes = {{1, 0}}, .seconds = 4});
        run.RunTo(1.225);
        run.Press(0);
        GameConfig::ENABLE_CHARACTER_SKILL = 1;
        const auto skill = std::make_shared<IncreaseCoinSkill>();
        skill->xTimes = times;
        auto& singer = *run.game->mapData->object->AddNew("me")->Add<Character>();
        singer.characterResource = std::make_shared<CharacterResource>();
        singer.characterResource->skills = {skill};
        run.game->mapData->myPlayer = &singer;
        const int before = PlayerDataStore::GetCoins();
        while (run.game->isPlaying()) run.Frames(1);
        coins.push_back(PlayerDataStore::GetCoins() - before);
    }
    EXPECT_GT(coins[0], 0);
    EXPECT_EQ(coins[1], 3 * coins[0]);
}

TEST(Outfit, TheJudgementTextsStayWhenTheSongChangesItsStage) {
    SongRun run({.notes = {{1, 0}, {2, 1}}});
    PutOn(run, "combotext-", "combotexts", MakeModel(R"({"TextScoreBonusEffect": {"id": "worn"}})"));
    const auto idAfterHit = [&](double time, int lane) {
        run.RunTo(time);
        run.Press(lane);
        run.Frames(2);
        const auto texts = run.game->object->GetAllBelow<TextScoreBonusEffect>();
        return texts.empty() ? "" : texts.back()->id;
    };
    EXPECT_EQ(idAfterHit(1.225, 0), "worn");
    run.game->mapData->textScoreBonusEffect = MakeModel(R"({"TextScoreBonusEffect": {"id": "of the stage"}})");
    EXPECT_EQ(idAfterHit(2.225, 1), "worn");
}

TEST(Outfit, ASongDoesNotWaitLongForASlowServer) {
    WebServer server;
    server.Serve("/singer", {.body = "late", .delay = 60});
    SongRun run({.notes = {{1, 0}}});
    PutOn(run, "", "characters/collections", nullptr);
    PutOn(run, "GF-", "characters/collections", nullptr);
    PutOn(run, "OP-", "characters/collections", nullptr);
    run.app.resources.Find<CharacterResource>("characters/collections/items/reef")->cloudAssetUrl =
        server.Address("/singer");
    run.Frames(60);
    EXPECT_FALSE(run.game->isLevelLoaded);
    run.Frames(240);
    EXPECT_TRUE(run.game->isLevelLoaded);
    EXPECT_TRUE(PlayerStorage::InUse.Has("OP-")) << "the next song tries again";
}

TEST(Outfit, ABrokenItemLeavesTheSongAsItIs) {
    struct Case {
        const char *prefix, *folder;
        const char* model; // null if its file is missing
    };
    for (const auto& [prefix, folder, model] : std::initializer_list<Case>{
             {"", "characters/collections", nullptr},
             {"GF-", "characters/collections", R"({"Character": {"posesFolder": "nowhere"}})"},
             {"OP-", "characters/collections", R"({"Sprite": {}})"},
             {"NOTE-", "notes", nullptr},
             {"NOTE-", "notes", R"({"NoteThemeData": {}})"},
             {"healthbar-", "healthbars", R"({"RectArea": {}})"},
             {"toucheffect-", "toucheffects", R"({"Particles": {}})"},
             {"combotext-", "combotexts", nullptr},
             {"countdown-", "countdownstartgame", R"({"name": "go"})"},
         }) {
        SongRun run({.notes = {{1, 0}, {2, 1, 1}}});
        MapData& stage = *run.app.resources.Find<Template>("maps/s1")->object->Get<MapData>();
        stage.myPlayer = stage.object->AddNew("Mo")->Add<Character>();
        stage.opPlayer = stage.object->AddNew("Lu")->Add<Character>();
        const Ref<HealthBar> bar = run.game->healthBar;
        PutOn(run, prefix, folder, model ? MakeModel(model) : nullptr);
        run.level->isBotPlay = true;
        run.RunTo(3.5);
        EXPECT_EQ((*run.game)[BonusState::PERFECT], 2) << folder;
        EXPECT_TRUE(run.game->mapData->myPlayer && run.game->mapData->opPlayer) << folder;
        EXPECT_EQ(run.game->healthBar, bar);
        EXPECT_TRUE(run.app.log.Has("reef")) << folder << " " << (model ? model : "");
    }
}

}
