#include "engine/base/background.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/scene/game.h"
#include "engine/sound/sound.h"
#include "engine/store/files.h"
#include <SDL.h>
#include <algorithm>
#include <fstream>
#include <gtest/gtest.h>
#include <optional>
#include <thread>

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr int RATE = 48000;

// A rising and falling tone, so that no two places sound the same.
std::shared_ptr<Sound> MakeSound(double seconds, float strength = 0.5f) {
    auto sound = std::make_shared<Sound>();
    sound->name = "tone";
    sound->rate = RATE;
    sound->channels = 1;
    for (int i = 0; i < int(seconds * RATE); ++i)
        sound->Samples().push_back(std::int16_t(strength * 30000 * std::sin(0.02 * i + 5 * std::sin(0.0003 * i))));
    return sound;
}

class Sounds : public testing::Test {
protected:
    void Begin(SoundDevice::Options options) {
        device.emplace(std::move(options));
        provided.emplace(*device);
    }
    void TearDown() override { EndRecording(); }

    SoundSource& AddSource(std::shared_ptr<Sound> clip = nullptr) {
        auto source = game.root.AddNew("source")->Add<SoundSource>();
        source->clip = std::move(clip);
        return *source;
    }
    void Run(double seconds, double frame = 1 / 60.0) {
        for (double left = seconds; left > 1e-9; left -= frame) device->Step(std::min(left, frame));
    }
    void EndRecording() {
        provided.reset();
        device.reset();
    }
    // Returns the loudest sample between two times in seconds; 1 for a sound with a `strength` of 1.
    static float Peak(const Sound& sound, double from, double to) {
        int peak = 0;
        for (auto i = std::size_t(from * RATE) * 2; i < std::min(std::size_t(to * RATE) * 2, sound.Samples().size());
             ++i)
            peak = std::max(peak, std::abs(sound.Samples()[i]));
        return float(peak) / 30000;
    }

    Log log;
    Provide<Log> providedLog{log};
    Clock clock;
    Game game{clock};
    TemporaryFolder folder;
    fs::path recording = folder / "heard.wav";
    std::optional<SoundDevice> device;
    std::optional<Provide<SoundDevice>> provided;
};

}

TEST_F(Sounds, TimeIsRightWhilePlayingPausedAfterSeekingAndAtTheEnd) {
    for (const double block : {0.0, 0.021}) {
        SCOPED_TRACE(block);
        Begin({.isSilent = true, .positionStep = block});
        SoundSource& source = AddSource();
        EXPECT_EQ(source.Time(), 0) << "without a clip";
        source.clip = MakeSound(2);
        Run(0.1);

        source.Play();
        EXPECT_EQ(source.Time(), 0);
        Run(0.5);
        EXPECT_NEAR(source.Time(), 0.5, block + 0.0001);
        const double before = source.Time();
        source.Play(); // no effect: it is already playing
        Run(0.1);
        EXPECT_NEAR(source.Time(), before + 0.1, 0.0001);

        source.Pause();
        const double paused = source.Time();
        Run(0.3);
        EXPECT_EQ(source.Time(), paused);
        source.SetTime(1.25);
        EXPECT_EQ(source.Time(), 1.25);
        source.Play();
        Run(0.25);
        EXPECT_NEAR(source.Time(), 1.5, block + 0.0001);
        source.SetTime(1.75); // while it plays
        EXPECT_EQ(source.Time(), 1.75);

        Run(0.3);
        EXPECT_FALSE(source.IsPlaying());
        EXPECT_EQ(source.Time(), source.clip->Length());
        source.Play();
        EXPECT_EQ(source.Time(), 0) << "from the beginning after the end";
        source.Stop();
        EXPECT_FALSE(source.IsPlaying());
        source.SetTime(1);
        source.clip = nullptr;
        EXPECT_EQ(source.Time(), 0);
        EndRecording();
    }
}

TEST_F(Sounds, TimeRunsEvenlyThoughTheDeviceMixesInBlocks) {
    for (const int hertz : {60, 120}) {
        Begin({.isSilent = true, .positionStep = 0.021});
        SoundSource& source = AddSource(MakeSound(20));
        source.Play();
        Random random(3);
        double truth = 0, worst = 0;
        for (int frame = 0; truth < 19; ++frame) {
            const double hitch = frame % 40 == 39 ? random.Range(0.005f, 0.03f) : 0;
            device->Step(1.0 / hertz + hitch);
            truth += 1.0 / hertz + hitch;
            worst = std::max(worst, std::abs(source.Time() - truth));
        }
        EXPECT_LT(worst, 0.001) << hertz;
        EndRecording();
    }
}

// The voice is the inverted instrument, so together they are silent as long as they are in sync.
TEST_F(Sounds, InstrumentAndVoiceStayInSync) {
    for (const double block : {0.0, 0.021}) {
        Begin({.isSilent = true, .positionStep = block, .recordTo = recording});
        SoundSource& instrument = AddSource(MakeSound(3));
        SoundSource& voice = AddSource(MakeSound(2, -0.5f));
        SoundSource* const both[] = {&instrument, &voice};
        PlayTogether(both);
        Run(0.31);
        for (SoundSource* source : both) source->Pause();
        Run(0.1);
        PlayTogether(both);
        Run(0.27);
        voice.Pause(); // PlayTogether then continues it where the instrument is
        Run(0.1);
        const double alone = 0.31 + 0.1 + 0.27;
        PlayTogether(both);
        Run(0.2);
        for (SoundSource* source : both) source->SetTime(1.5);
        Run(0.45);
        EXPECT_EQ(instrument.Time(), voice.Time());
        Run(0.15);
        EXPECT_FALSE(voice.IsPlaying());
        PlayTogether(both); // the voice has ended and doesn't start again
        Run(0.1);
        EXPECT_FALSE(voice.IsPlaying());
        EXPECT_TRUE(instrument.IsPlaying());
        EndRecording();

        const auto heard = ReadSound(recording);
        EXPECT_LT(Peak(*heard, 0, alone - 0.002), 0.001f);
        EXPECT_GT(Peak(*heard, alone + 0.03, alone + 0.1), 0.4f);
        EXPECT_LT(Peak(*heard, alone + 0.13, alone + 0.1 + 0.2 + 0.45), 0.001f);
        EXPECT_GT(Peak(*heard, heard->Length() - 0.1, heard->Length()), 0.4f);
    }
}

TEST_F(Sounds, LoopsAndRunsFaster) {
    Begin({.isSilent = true});
    SoundSource& source = AddSource(MakeSound(1));
    source.isLooping = true;
    source.pitch = 1.5f;
    source.Play();
    Run(0.5);
    EXPECT_NEAR(source.Time(), 0.75, 0.001);
    Run(0.5);
    EXPECT_NEAR(source.Time(), 0.5, 0.001);
    EXPECT_TRUE(source.IsPlaying());
}

// A looping clip reaches the mixer in pieces. A single inverted sound with all its loops must cancel it out.
TEST_F(Sounds, NoSampleIsLostBetweenPiecesAndLoops) {
    struct Case {
        int from, loopStart, loopEnd;
    };
    for (const auto& [from, loopStart, loopEnd] : {Case{0, 0, 0}, {47000, 0, 0}, {48000, 0, 0}, {0, 20011, 30000}}) {
        Begin({.isSilent = true, .recordTo = recording});
        const auto tone = MakeSound(1), turns = MakeSound(0);
        tone->loopStart = loopStart;
        tone->loopEnd = loopEnd;
        for (int i = 0, at = from; i < 2 * RATE; ++i, ++at) {
            if (at == (loopEnd ? loopEnd : RATE)) at = loopStart;
            turns->Samples().push_back(std::int16_t(-tone->Samples()[std::size_t(at)]));
        }
        SoundSource &source = AddSource(tone), &other = AddSource();
        source.isLooping = true;
        source.pitch = other.pitch = 1.25f;
        source.SetTime(double(from) / RATE);
        source.Play();
        other.PlayOneShot(turns);
        Run(1.5);
        EndRecording();
        EXPECT_LT(Peak(*ReadSound(recording), 0, 1.5), 0.001f) << from << " " << loopStart;
    }
}

TEST_F(Sounds, VolumesMultiplyAndMutedSoundContinues) {
    Begin({.isSilent = true, .recordTo = recording});
    SoundSource& source = AddSource(MakeSound(5, 1));
    source.group = "music";
    source.volume = 0.5f;
    device->SetVolume("music", 0.5f);
    source.Play();
    Run(0.2);
    source.isMuted = true;
    Run(0.2);
    EXPECT_NEAR(source.Time(), 0.4, 0.001);
    source.isMuted = false;
    device->SetVolume("music", 1);
    Run(0.2);
    EndRecording();
    const auto heard = ReadSound(recording);
    EXPECT_NEAR(Peak(*heard, 0.05, 0.15), 0.25f, 0.01f);
    EXPECT_LT(Peak(*heard, 0.25, 0.38), 0.001f);
    EXPECT_NEAR(Peak(*heard, 0.45, 0.6), 0.5f, 0.01f);
}

TEST_F(Sounds, ShortSoundsOverlapAndEndWithTheirSource) {
    Begin({.isSilent = true, .recordTo = recording});
    SoundSource& source = AddSource(MakeSound(1, 0.2f));
    source.Play();
    Run(0.1);
    for (int i = 0; i < 2; ++i) source.PlayOneShot(MakeSound(0.2, 0.2f), 0.5f);
    Run(0.1);
    SoundSource& other = AddSource();
    other.PlayOneShot(MakeSound(0.1, 0));
    EXPECT_TRUE(other.IsPlaying());
    other.PlayOneShot(MakeSound(5));
    other.Stop();
    EXPECT_FALSE(other.IsPlaying());
    other.PlayOneShot(MakeSound(0.1, 0));
    source.PlayOneShot(nullptr);
    EXPECT_TRUE(log.Has("no sound"));
    Run(0.2);
    EXPECT_FALSE(other.IsPlaying());
    source.PlayOneShot(MakeSound(1, 0.2f));
    source.object->SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    EXPECT_FALSE(source.IsPlaying()) << "its object is inactive";
    Run(0.1);
    EndRecording();
    const auto heard = ReadSound(recording);
    EXPECT_NEAR(Peak(*heard, 0, 0.1), 0.2f, 0.01f);
    EXPECT_GT(Peak(*heard, 0.1, 0.3), 0.3f);
    EXPECT_NEAR(Peak(*heard, 0.31, 0.4), 0.2f, 0.01f);
    EXPECT_LT(Peak(*heard, 0.41, 0.5), 0.001f);
}

TEST_F(Sounds, ASoundThatIsOneTooManyIsSilentUntilThereIsRoom) {
    Begin({.isSilent = true});
    SoundSource& busy = AddSource();
    while (!log.Has("Too many sounds at once")) busy.PlayOneShot(MakeSound(0.5));
    SoundSource& music = AddSource(MakeSound(5));
    music.Play();
    Run(0.1);
    EXPECT_EQ(music.Time(), 0);
    Run(1);
    EXPECT_GT(music.Time(), 0);
}

// The other source plays the inverted sound from the start, so both are silent once the late one joins in sync.
TEST_F(Sounds, ASoundThatIsDecodedLateJoinsInSync) {
    for (const bool isOnce : {false, true}) {
        Begin({.isSilent = true, .recordTo = recording});
        hasWindow = true;
        std::promise<std::vector<std::int16_t>> decoded;
        const auto late = std::make_shared<Sound>(Recording{RATE, 1});
        late->DecodeInBackground([&decoded] { return decoded.get_future().get(); });
        SoundSource &source = AddSource(), &other = AddSource(MakeSound(3, -0.5f));
        if (isOnce) source.PlayOneShot(late);
        else source.clip = late, source.Play();
        other.Play();
        Run(0.5);
        EXPECT_TRUE(source.IsPlaying());
        EXPECT_NEAR(source.Time(), isOnce ? 0 : 0.5, 0.0001);
        decoded.set_value(MakeSound(2)->Samples());
        while (!late->IsReady()) std::this_thread::yield();
        Run(2);
        hasWindow = false;
        EXPECT_FALSE(source.IsPlaying());
        EndRecording();
        const auto heard = ReadSound(recording);
        EXPECT_GT(Peak(*heard, 0.3, 0.49), 0.4f);
        EXPECT_LT(Peak(*heard, 0.51, 1.99), 0.001f) << isOnce;
        EXPECT_GT(Peak(*heard, 2.01, 2.4), 0.4f);
    }
}

TEST_F(Sounds, LongFilesAreDecodedInTheBackgroundAndBrokenOnesAreSilent) {
    Begin({.isSilent = true, .recordTo = recording});
    AddSource(MakeSound(20)).Play();
    Run(20);
    EndRecording();
    EXPECT_EQ(OpenSound(recording)->Samples(), ReadSound(recording)->Samples());
    Sound broken;
    broken.name = "hum";
    broken.DecodeInBackground([]() -> std::vector<std::int16_t> { throw std::bad_alloc(); });
    EXPECT_NEAR(broken.Length(), 0.1, 0.001);
    EXPECT_TRUE(log.Has("hum"));
}

TEST_F(Sounds, PauseAllStopsTheTimeOfAllSounds) {
    Begin({.isSilent = true});
    SoundSource& source = AddSource(MakeSound(1));
    source.Play();
    Run(0.2);
    device->PauseAll(true);
    Run(5);
    device->PauseAll(false);
    Run(0.2);
    EXPECT_NEAR(source.Time(), 0.4, 0.001);
}

TEST_F(Sounds, PlaysInRealTimeAndSwitchesToNewSpeakers) {
    ::setenv("SDL_AUDIODRIVER", "dummy", 1); // consumes sound in real time, like real speakers
    Begin({});
    ::unsetenv("SDL_AUDIODRIVER");
    SoundSource& source = AddSource(MakeSound(0.6));
    bool hasMoved = false;
    device->onDeviceChanged.Add(ForEver(), [&] { hasMoved = true; });
    source.Play();
    double last = 0;
    bool isEven = true;
    for (int frame = 0; source.IsPlaying() && frame < 2000; ++frame) {
        if (frame == 20) {
            SDL_Event plugged{};
            plugged.type = SDL_AUDIODEVICEADDED;
            SDL_PushEvent(&plugged);
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        device->Step(0);
        isEven &= source.Time() >= last;
        last = source.Time();
    }
    EXPECT_TRUE(isEven);
    EXPECT_TRUE(hasMoved);
    EXPECT_GT(device->OutputDelay(), 0);
    EXPECT_EQ(source.Time(), source.clip->Length());
}

TEST_F(Sounds, FindsSpeakersThatAppearWithoutAnEvent) {
    const TemporaryFolder folder;
    ::setenv("SDL_AUDIODRIVER", "disk", 1); // a driver that fails as long as its file can't be written
    ::setenv("SDL_DISKAUDIOFILE", (folder / "server/sound").c_str(), 1);
    Begin({});
    ::unsetenv("SDL_AUDIODRIVER");
    bool hasMoved = false;
    device->onDeviceChanged.Add(ForEver(), [&] { hasMoved = true; });
    device->Step(0);
    EXPECT_EQ(device->OutputDelay(), 0);
    fs::create_directory(folder / "server");
    for (int frame = 0; !hasMoved && frame < 1000; ++frame) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        device->Step(0);
    }
    EXPECT_TRUE(hasMoved);
    EXPECT_GT(device->OutputDelay(), 0);
}

TEST_F(Sounds, UsesASoundServerThatStartsAfterTheGame) {
    ::setenv("SDL_AUDIODRIVER", "disk", 1);
    ::setenv("SDL_DISKAUDIOFILE", "/nowhere/sound", 1);
    Begin({});
    ::setenv("SDL_AUDIODRIVER", "dummy", 1);
    SDL_Event plugged{};
    plugged.type = SDL_AUDIODEVICEADDED;
    SDL_PushEvent(&plugged);
    for (int frame = 0; device->OutputDelay() == 0 && frame < 1000; ++frame) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        device->Step(0);
    }
    ::unsetenv("SDL_AUDIODRIVER");
    EXPECT_GT(device->OutputDelay(), 0);
}

TEST_F(Sounds, UnreadableFilesAreReportedByName) {
    const auto expectFault = [&](const char* content) {
        std::ofstream(recording, std::ios::trunc) << content;
        try {
            ReadSound(recording);
            ADD_FAILURE() << content;
        } catch (const std::runtime_error& error) {
            EXPECT_NE(std::string(error.what()).find(recording.string()), std::string::npos) << error.what();
        }
    };
    expectFault("");
    expectFault("no sound at all");
    // A playlist that leads to another file
    expectFault("#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\nfile:///etc/passwd\n");
    fs::remove(recording);
    EXPECT_THROW(ReadSound(recording), std::runtime_error);
}
