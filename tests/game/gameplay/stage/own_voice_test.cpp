#include "game/gameplay/stage/own_voices.h"
#include "game/gameplay/stage/piano_sound_controller.h"
#include "tests/game/gameplay/stage/song_with_singers.h"
#include "tests/support/bare_game.h"
#include <gmock/gmock.h>

namespace turnsong {

using testing::ElementsAre;
using testing::FloatNear;

// Silence at 1000 samples a second, by default one second of it.
static std::shared_ptr<Sound> Silence(int samples = 1000) {
    auto sound = std::make_shared<Sound>();
    sound->name = "voice";
    sound->rate = 1000;
    sound->channels = 1;
    sound->Samples().resize(std::size_t(samples));
    return sound;
}

static std::shared_ptr<TextAsset> Regions(const std::string& json) {
    auto text = std::make_shared<TextAsset>();
    text->name = "voice";
    text->text = json;
    return text;
}

TEST(SoundFontData, FindsTheToneForEachKey) {
    const BareGame game;
    const auto tone = [](const char* keys) { return std::string("{\"end\": 10, ") + keys + "}"; };
    const auto find = [&](const std::string& tones, int key) {
        return SoundFontData(*Silence(), *Regions("[" + tones + "]")).GetItem(key).SampleKey();
    };
    const std::string keyed =
        tone("\"key\": 60") + "," + tone("\"key\": 48") + "," + tone("\"key\": 72, \"lokey\": 64, \"hikey\": 75");
    const std::pair<int, int> keys[] = {{60, 60}, {50, 60}, {61, 72}, {64, 72}, {90, 72}, {10, 48}};
    for (const auto& [key, found] : keys) EXPECT_EQ(find(keyed, key), found) << key;
    EXPECT_EQ(find(keyed + "," + tone("\"pitch_keycenter\": 50, \"lokey\": 50, \"hikey\": 50"), 50), 60)
        << "if some tones have a key, those without one are left out";
    const std::string centred = tone("\"pitch_keycenter\": 60, \"hikey\": 63") + "," +
                                tone("\"pitch_keycenter\": 72, \"lokey\": 64, \"hikey\": 127");
    EXPECT_EQ(find(centred, 70), 72);
    EXPECT_EQ(find(centred, 130), 72);
    const SoundFontData resampled(*Silence(), *Regions("[" + tone("\"key\": 60") + "]"), 500);
    EXPECT_EQ(resampled.Items.at(0).sound->Samples().size(), 20u)
        << "the recording has two samples for each in the text";
}

TEST(SoundFontData, LogsTonesThatCannotBeUsed) {
    const BareGame game;
    const SoundFontData voice(*Silence(), *Regions(R"([{"key": 60, "end": 100, "loop_start": 20, "loop_end": 80},
        {"end": 100}, {"key": 61, "offset": 900, "end": 1001}, {"key": 62, "offset": -1, "end": 9}, 7,
        {"key": 63, "offset": 9, "end": 9}, {"key": 64, "offset": 50, "end": 100, "loop_start": 40}])"));
    ASSERT_EQ(voice.Items.size(), 2u);
    EXPECT_EQ(voice.Items[0].sound->loopEnd, 80);
    EXPECT_EQ(voice.Items[1].sound->loopEnd, 0) << "its loop lies in another tone";
    EXPECT_TRUE(game.log.Has("voice: tone 1 is left out: has no pitch"));
    for (const char* tone : {"tone 2", "tone 3", "tone 4", "tone 5"}) EXPECT_TRUE(game.log.Has(tone)) << tone;
    for (const char* text : {"[]", "{}", "no json", "[{}]"})
        EXPECT_TRUE(SoundFontData(*Silence(), *Regions(text)).Items.empty()) << text;
    EXPECT_TRUE(game.log.Has("ERROR SOUNDFONT voice"));
}

TEST(SoundFontData, IsMovedTowardsTheSongInWholeOctaves) {
    const BareGame game;
    LevelData song;
    const auto offset = [&](int voiceKey, int songKey) {
        SoundFontData voice(*Silence(), *Regions(Format("[{{\"key\": {}, \"end\": 9}}]", voiceKey)));
        song.averageBfMidi = songKey;
        voice.SetKeyOffset(song);
        return voice.offsetKey;
    };
    EXPECT_EQ(offset(72, 50), 12);
    EXPECT_EQ(offset(48, 62), -12);
    EXPECT_EQ(offset(55, 60), 0);
}

// A singer whose voice has a single recorded tone, with key 60. Nothing else sounds.
struct Singing : BareGame {
    SoundDevice device{{.isSilent = true}};
    Provide<SoundDevice> providedDevice{device};
    Provide<Clock> providedClock{clock};
    Character& singer = *game.root.AddNew("singer")->Add<Character>();
    PianoSoundController& player = PianoSoundController::Instance();

    Singing() {
        singer.SoundFontClip = Silence();
        singer.SoundFontTextAsset = Regions(R"([{"key": 60, "end": 1000, "loop_start": 250, "loop_end": 750}])");
        singer.InitSoundFont(LevelData(), true);
        singer.SoundFontData->offsetKey = 0;
    }

    void Sing(int key, float length = 0.1f) { singer.SingTone(BoxBaseData{.length = length, .midi = key}); }

    void Run(double seconds) {
        for (; seconds > 0; seconds -= 0.01) {
            device.Step(0.01);
            game.Frame(0.01);
        }
    }

    std::vector<SoundSource*> Heard() {
        std::vector<SoundSource*> heard;
        for (SoundSource* source : game.FindAll<SoundSource>())
            if (source->IsPlaying()) heard.push_back(source);
        return heard;
    }
};

TEST(SingingVoice, SingsEachKeyAtItsSpeed) {
    Singing stage;
    const std::pair<int, float> speeds[] = {{60, 1},         {61, 1.059463f}, {59, 0.943874f}, {72, 2},
                                            {73, 1.059463f}, {48, 0.5},       {47, 0.943874f}, {84, 2},
                                            {36, 0.5},       {90, 1.414214f}, {30, 0.707107f}};
    for (const auto& [key, speed] : speeds) {
        stage.Sing(key);
        const auto heard = stage.Heard();
        ASSERT_EQ(heard.size(), 1u) << key;
        EXPECT_NEAR(heard[0]->pitch, speed, 1e-5) << key;
        stage.Run(0.5);
        EXPECT_TRUE(stage.Heard().empty()) << key;
    }
}

TEST(SingingVoice, HoldsAToneBeyondItsRecordingAndThenFadesItOut) {
    Singing stage;
    stage.Sing(60, 3);
    stage.Run(2.9);
    ASSERT_EQ(stage.Heard().size(), 1u);
    EXPECT_EQ(stage.Heard()[0]->volume, 1);
    stage.Run(0.2);
    ASSERT_EQ(stage.Heard().size(), 1u);
    EXPECT_THAT(stage.Heard()[0]->volume, FloatNear(0.25f, 0.1f));
    stage.Run(0.2);
    EXPECT_TRUE(stage.Heard().empty());
}

TEST(SingingVoice, ASilencedToneLeavesTheNextOneAlone) {
    Singing stage;
    for (int key = 50; key < 55; ++key) stage.Sing(key, 0.5f);
    EXPECT_EQ(stage.Heard().size(), 5u);
    stage.player.StopSound();
    stage.Run(0.02);
    EXPECT_TRUE(stage.Heard().empty());
    for (int key = 50; key < 55; ++key) stage.Sing(key, 1);
    stage.Run(0.7);
    EXPECT_EQ(stage.Heard().size(), 5u);
    for (const SoundSource* source : stage.Heard()) EXPECT_EQ(source->volume, 1);
}

TEST(SingingVoice, WithoutASingerEachLaneHasAnInstrument) {
    Singing stage;
    stage.player.customInstruments = {Silence(), Silence(), nullptr};
    const auto speed = [&](int lane) {
        stage.player.StopSound();
        stage.player.PlaySound({.length = 1, .midi = 60}, nullptr, lane);
        return stage.Heard().empty() ? 0 : stage.Heard()[0]->pitch;
    };
    EXPECT_NEAR(speed(1), std::exp2(10 / 12.0f), 1e-5);
    for (const int lane : {2, 3, -1}) EXPECT_EQ(speed(lane), 0) << lane;
    stage.player.SetInstOffsets({60, 60, 60});
    EXPECT_NEAR(speed(1), std::exp2(-2 / 12.0f), 1e-5) << "unless there are four offsets, the default ones are used";
}

// ---- in a song

// Both sides sing in turn; "me" has a voice of its own.
struct SongOfOwnVoices : SongWithSingers {
    explicit SongOfOwnVoices(bool hasOneRecording = false)
        : SongWithSingers({.notes = {{2, 0, 0.5f, false}, {3, 1, 0.5f}, {4, 1, 0.5f}, {5, 1, 1}}}) {
        for (const char* part : {"_Inst", "_Voices", "_Voices2"}) {
            app.resources.Add("MusicData/s1" + std::string(part), Silence(30'000));
        }
        TheSong()->hasVocal = true;
        map->musicInst = map->musicVoice = nullptr;
        const auto sung = Regions(R"({"song": {"bpm": 120, "notes": [
            {"mustHitSection": false, "sectionNotes": [[2000, 0, 500, "", 62]]},
            {"mustHitSection": true, "sectionNotes": [[3000, 0, 500, "", 60], [4000, 0, 500, "", 61], [5000, 0, 1000, "", 65]]}]}})");
        if (hasOneRecording) TakeRecording();
        else app.resources.Add("LevelVoice/s1", sung);
        map->myPlayer->SoundFontClip = Silence();
        map->myPlayer->SoundFontTextAsset =
            Regions(R"([{"key": 60, "lokey": 0, "hikey": 127, "end": 1000, "loop_start": 5}])");
        RunTo(1);
        const auto chosen = std::make_shared<CharacterResource>();
        chosen->id = "me";
        Singer("me").characterResource = chosen;
        game->voices.Begin(*game->mapData, *game->musicController);
    }

    // As in songs from elsewhere: one recording of both sides, and a voice chart that doesn't say which side sings.
    void TakeRecording() {
        map->musicInst = Silence(30'000);
        map->musicVoice = Silence(30'000);
        map->voiceData = Regions(R"({"song": {"bpm": 120, "notes": [{"mustHitSection": true, "sectionNotes": [
            [2000, 0, 500, "", 62], [3000, 0, 0, "", 60], [4000, 0, 500, "", 61]]}]}})");
    }

    std::vector<float> Tones() {
        std::vector<float> heard;
        for (const SoundSource* source : app.game.FindAll<SoundSource>())
            if (source->object->name == "tone" && source->IsPlaying()) heard.push_back(source->pitch);
        return heard;
    }
    float Volume(const char* recording) {
        for (const SoundSource* source : app.game.FindAll<SoundSource>())
            if (source->object->name == recording) return source->volume;
        return -1;
    }
};

TEST(OwnVoices, ReplaceTheRecordingOfTheirSide) {
    SongOfOwnVoices song;
    song.RunTo(2.2f);
    EXPECT_EQ(song.Volume("voices"), 0);
    EXPECT_EQ(song.Volume("voices of the opponent"), 1);
    EXPECT_TRUE(song.Tones().empty()) << "that was the opponent's note";
    song.RunTo(3);
    song.Press(1);
    song.Frames(3);
    EXPECT_EQ(song.Tones().size(), 1u);
}

TEST(OwnVoices, BeginInTimeAndFallSilentFromAMissToTheNextHit) {
    SongOfOwnVoices song;
    song.RunTo(2.9f);
    while (song.Tones().empty() && song.Time() < 4) song.Frames(1);
    EXPECT_NEAR(song.Time(), 3, 0.02);
    song.RunTo(4.2f);
    EXPECT_TRUE(song.Tones().empty()) << "nobody has touched the first note";
    song.RunTo(5.25f);
    song.Press(1);
    song.Frames(2);
    EXPECT_EQ(song.Tones().size(), 1u) << "the rest of a tone that has begun";
    song.game->PauseGame();
    song.Frames(2);
    EXPECT_TRUE(song.Tones().empty());
}

TEST(OwnVoices, TakeTurnsWithARecordingOfBothSides) {
    SongOfOwnVoices song(true);
    song.RunTo(2.2f);
    EXPECT_EQ(song.Volume("voices"), 1);
    EXPECT_TRUE(song.Tones().empty()) << "that was the opponent's note";
    song.RunTo(3);
    song.Press(1);
    song.Frames(3);
    EXPECT_EQ(song.Volume("voices"), 0);
    EXPECT_EQ(song.Tones().size(), 1u) << "even if its chart gives it no length";
}

}
