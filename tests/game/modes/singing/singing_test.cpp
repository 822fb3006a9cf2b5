#include "engine/scene/template.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/stage/event_handler.h"
#include "game/gameplay/stage/piano_sound_controller.h"
#include "game/modes/singing/character_config.h"
#include "game/modes/singing/singing_clocks.h"
#include "game/modes/singing/singing_game_controller.h"
#include "tests/support/song/song_run.h"
#include <gtest/gtest.h>

namespace turnsong {

// A song with a single singer, on a stage that belongs to the scene.
template<class Controller, class Music> struct Alone : SongRun {
    explicit Alone(std::vector<ChartNote> notes, float seconds = 30)
        : SongRun({.notes = std::move(notes), .seconds = seconds, .addMode = [](Object& scene) -> GameController* {
                       return scene.Add<Controller>();
                   }}) {
        auto singer = std::make_shared<Template>();
        singer->object = std::make_unique<Object>("mo");
        singer->object->Add<Character>();
        app.resources.Add("chars_test_sim/mo", singer);
        auto roster = std::make_shared<CharacterConfig>();
        roster->characterData.push_back({.characterID = "mo", .voices = std::vector(4, Tone())});
        app.resources.Add("CharacterConfig", roster);

        Object* stage = game->background->AddNew("stage");
        game->mapData = stage->Add<MapData>();
        game->mapData->myPlayer = stage->AddNew("somebody")->Add<Character>();
        MapData& own = *app.resources.Find<Template>("maps/s1")->object->template Get<MapData>();
        own.opPlayer = own.object->AddNew("opponent")->Add<Character>();
        game->mapData->noteDatas = own.noteDatas;

        Object* music = game->musicController->object;
        Ref<MusicPlayer> player = game->musicController->musicPlayer;
        game->musicController->DestroyNow();
        game->musicController = music->Add<Music>();
        game->musicController->musicPlayer = player;
    }

    static std::shared_ptr<Sound> Tone() {
        auto tone = std::make_shared<Sound>();
        tone->Samples().resize(88200);
        return tone;
    }

    double Time() const { return game->musicController->GetCurrentTimePlay(); }
    void Touch(Vec2 place) {
        app.input.Press(1, place);
        Frames(1);
        app.input.Release(1);
        Frames(1);
    }
    bool RunToState(GameState state) {
        for (int i = 0; i < 60 * 60 && game->gameState != state; ++i) Frames(1);
        return game->gameState == state;
    }
    int Sung() {
        int sung = 0;
        for (const SoundSource* source : app.game.FindAll<SoundSource>())
            sung += source->object->name == "tone" && source->IsPlaying();
        return sung;
    }
};

using Solo = Alone<CharacterTestSimulatorGameController, CharacterSimulatorMusicController>;

TEST(Solo, WaitsForEachNoteAndJumpsToTheOneThatIsTouched) {
    Solo song({{4, 0, 0.2f}, {5.2f, 3, 0.2f}, {7, 1, 0.2f}});
    ASSERT_TRUE(song.RunToState(GameState::PAUSE_TUTORIAL));
    EXPECT_NEAR(song.Note(4)->Place().ahead, 0.2f, 0.01f);
    const double waiting = song.Time();
    song.Frames(60);
    EXPECT_EQ(song.Time(), waiting);
    song.Touch({1, 1});
    EXPECT_NEAR(song.Time(), 4, 0.1);
    EXPECT_EQ(song.Sung(), 1);
    const Vec2 upperRight = Vec2(song.app.renderer.Width(), song.app.renderer.Height()) - Vec2(2, 2);
    song.Touch(upperRight); // long before the note's time
    EXPECT_NEAR(song.Time(), 5.2, 0.1);
    EXPECT_TRUE(song.game->isPlaying());
    EXPECT_EQ(song.game->perfectCount, 2) << "a touch is never too early, as the song jumps to its note";
    EXPECT_EQ(song.game->missCount, 0);
}

TEST(Solo, ATouchWithoutANoteIsNoMistake) {
    Solo song({{8, 0, 0.2f}});
    ASSERT_TRUE(song.RunToState(GameState::PLAYING));
    const double time = song.Time();
    song.Touch({1, 1});
    EXPECT_LT(song.Time(), time + 0.1);
    EXPECT_EQ(song.Sung(), 0);
    EXPECT_EQ(song.game->missCount, 0);
}

TEST(Solo, AHeldNoteEndsWhenItsOwnFingerIsLifted) {
    Solo song({{4, 0, 0.2f}, {5, 1, 3}, {20, 0}});
    ASSERT_TRUE(song.RunToState(GameState::PAUSE_TUTORIAL));
    song.app.input.Press(1, {1, 1}); // sings the first note, and stays down
    song.Frames(2);
    song.app.input.Press(2, {1, 1});
    song.Frames(30);
    const BoxBase* held = song.Note(5);
    ASSERT_TRUE(held && held->canTouchLong());
    song.app.input.Release(2);
    song.Frames(2);
    EXPECT_TRUE(held->isTouchEnded);
}

TEST(Solo, EndsASecondAfterItsLastTone) {
    Solo song({{95, 0, 0.5f}});
    ASSERT_TRUE(song.RunToState(GameState::PLAYING));
    EXPECT_FLOAT_EQ(song.game->musicController->GetTotalTimePlay(), 96.5f);
    song.game->musicController->SetTimePlayMusic(96.5);
    EXPECT_FALSE(song.game->musicController->CheckEndSong());
    song.game->musicController->SetTimePlayMusic(96.51);
    EXPECT_TRUE(song.game->musicController->CheckEndSong());
}

TEST(Solo, IsSilentInAPauseAndWhenItIsLeft) {
    Solo song({{4, 0, 3}, {20, 0}});
    ASSERT_TRUE(song.RunToState(GameState::PAUSE_TUTORIAL));
    song.Touch({1, 1});
    ASSERT_EQ(song.Sung(), 1);
    song.game->PauseGame();
    song.Frames(2);
    EXPECT_EQ(song.Sung(), 0);
    song.game->object->DestroyNow();
    EXPECT_TRUE(PianoSoundController::Instance().customInstruments.empty());
}

TEST(Solo, CountsDownAfterAPauseEvenIfItWasWaiting) {
    Solo song({{4, 0, 0.2f}});
    ASSERT_TRUE(song.RunToState(GameState::PAUSE_TUTORIAL));
    song.game->PauseGame();
    EXPECT_EQ(song.game->gameState, GameState::PAUSE);
    song.game->ResumeGame();
    EXPECT_EQ(song.game->gameState, GameState::PREPARING);
    ASSERT_TRUE(song.RunToState(GameState::PAUSE_TUTORIAL)) << "it waits for the same note again";
    EXPECT_NEAR(song.Note(4)->Place().ahead, 0.2f, 0.01f);
}

TEST(Solo, ReplacesAMissingTemplateInDebugModeAndAMissingInstrumentAlways) {
    Solo song({{4, 0, 0.2f}});
    CharacterData& singer = song.app.resources.Find<CharacterConfig>("CharacterConfig")->characterData[0];
    singer.characterID = "nobody";
    singer.voices[0] = nullptr;
    PianoSoundController::Instance().Instrument1 = Solo::Tone();
    static_cast<CharacterTestSimulatorGameController&>(*song.game).defaultCharacterPrefab =
        song.app.resources.Find<Template>("chars_test_sim/mo");
    PlayerDataStore::IsDebugMode = true;
    const bool isPlayed = song.RunToState(GameState::PAUSE_TUTORIAL);
    PlayerDataStore::IsDebugMode = false;
    ASSERT_TRUE(isPlayed);
    song.Touch({1, 1});
    EXPECT_EQ(song.Sung(), 1);
}

// ---- a cappella: the player sings the opponent's part

using ACappella = Alone<CharacterTestSimulatorGameControllerV2, CharacterTestSimulatorMusicControllerV2>;

TEST(ACappella, TheVoiceIsHeardFromAHitUntilTheOtherSingerBegins) {
    for (const auto& [begin, isHeard] : {std::pair(10.5f, true), std::pair(10.6f, false)}) {
        ACappella song({{10, 0, 0.5f, false}, {begin, 1, 0, true}, {20, 0, 0, false}}, 25);
        ASSERT_TRUE(song.RunToState(GameState::PAUSE_TUTORIAL));
        MusicPlayer& music = *song.game->musicController->musicPlayer;
        EXPECT_EQ(music.VoiceVolume(), 0);
        song.Touch(song.PlaceOf(3));
        EXPECT_EQ(music.VoiceVolume(), 1);
        while (song.Time() < 11.5) song.Frames(1);
        EXPECT_EQ(music.VoiceVolume(), isHeard) << begin;
    }
}

TEST(ACappella, TheVoiceIsHeardEvenIfTheSceneReactsToHits) {
    ACappella song({{10, 0, 0.5f, false}, {20, 0, 0, false}}, 25);
    Vesk::NoteEventItem reaction;
    reaction.eventType = Vesk::NoteEventType::TOUCHED_NOTE;
    reaction.noteID = Vesk::NoteEventItem::ANY_ID;
    reaction.mustHitSection = true;
    song.app.game.root.AddNew("events")->Add<Vesk::EventHandler>()->AppendNoteEventListener({reaction});
    ASSERT_TRUE(song.RunToState(GameState::PAUSE_TUTORIAL));
    song.Touch(song.PlaceOf(3));
    EXPECT_EQ(song.game->musicController->musicPlayer->VoiceVolume(), 1);
}

// The singer comes from the song's stage, where their animations may replace the receptors.
TEST(ACappella, KeepsItsReceptors) {
    ACappella song({{10, 0, 0, false}, {20, 0, 0, false}}, 25);
    ASSERT_TRUE(song.RunToState(GameState::PAUSE_TUTORIAL));
    const Ref<Object> receptors = song.game->rows[0].area;
    Template others;
    others.object = std::make_unique<Object>("receptors");
    song.game->ChangeTapArea(others);
    EXPECT_TRUE(receptors);
}

TEST(ACappella, JumpsToANoteThatIsTouchedLongBeforeItsTime) {
    ACappella song({{10, 0, 0, false}, {11, 1, 0, false}, {20, 0, 0, false}}, 25);
    ASSERT_TRUE(song.RunToState(GameState::PAUSE_TUTORIAL));
    for (int i = 0; i < 2; ++i) song.Touch(song.PlaceOf(3));
    EXPECT_NEAR(song.Time(), 11, 0.1);
    EXPECT_EQ(song.game->perfectCount, 2);
}

TEST(ACappella, ATouchAtTheTopDoesNothing) {
    ACappella song({{10, 0, 0, false}, {20, 0, 0, false}}, 25);
    ASSERT_TRUE(song.RunToState(GameState::PAUSE_TUTORIAL));
    EXPECT_NEAR(song.Note(10)->Place().ahead, -0.1f, 0.01f);
    const double time = song.Time();
    song.Touch({200, float(song.app.renderer.Height()) - 5});
    EXPECT_EQ(song.Time(), time);
    EXPECT_EQ(song.game->gameState, GameState::PAUSE_TUTORIAL);
}

}
