#include "game/core/player_data_store.h"
#include "tests/content/screens.h"

namespace turnsong {

static void OpenWardrobe(Stage& stage, const char* tab, const char* thing) {
    OpenFromHub(stage, "wardrobe");
    stage.Tap(tab);
    stage.Run(0.2);
    stage.Tap(thing);
    stage.Run(1.6);
}

static const ModuleScreens screens{
    {"wardrobe", [](Stage& stage) { OpenWardrobe(stage, "Character", "tumble"); }},
    {"wardrobe notes", [](Stage& stage) { OpenWardrobe(stage, "Note", "reef"); }},
    {"wardrobe stage", [](Stage& stage) { OpenWardrobe(stage, "Map", "slowboat"); }},
    {"wardrobe music", [](Stage& stage) { OpenWardrobe(stage, "Song", "tutorial"); }},
    {"wardrobe health bar", [](Stage& stage) { OpenWardrobe(stage, "HealthBar", "default-health-bar"); }},
    {"wardrobe count-down", [](Stage& stage) { OpenWardrobe(stage, "CountDownStartGame", "sticks"); }},
    {"sprite sheet",
     [](Stage& stage) {
         stage.Load("scenes/AtlasPreview");
         stage.Run(0.5);
     }},
    {"singer builder",
     [](Stage& stage) {
         stage.Load("scenes/CharacterBuilder");
         stage.Run(0.5);
     }},
};

}
