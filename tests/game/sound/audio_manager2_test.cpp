#include "engine/app/app.h"
#include "game/sound/audio_manager2.h"
#include <gtest/gtest.h>

namespace turnsong {

class AudioManager2Test : public testing::Test {
protected:
    App app{{.hasWindow = false, .seed = 1, .sound = {.isSilent = true}}};
    AudioManager2& audio = AudioManager2::Instance();
    AudioManager2::Clip song = Add("song"), loop = Add("loop");

    AudioManager2::Clip Add(const std::string& name) {
        auto sound = std::make_shared<Sound>();
        sound->Samples().resize(std::size_t(10 * sound->rate * sound->channels));
        app.resources.Add("Audio/" + name, sound);
        return sound;
    }
    void Run(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) app.Frame(1 / 60.0);
    }
    std::vector<SoundSource*> Sources() const { return audio.object->GetAll<SoundSource>(); }
    float Volume() const { return Sources().front()->volume; }
};

TEST_F(AudioManager2Test, TheMusicThatWasRequestedLastIsPlayed) {
    audio.PlayBGMusic(song);
    Run(1);
    EXPECT_FLOAT_EQ(Volume(), 0.3f);
    audio.PlayBGMusicTemp(loop);
    Run(0.1);
    EXPECT_LT(Volume(), 0.3f * 0.3f);
    audio.PlayBGMusicTemp(song);
    Run(1);
    EXPECT_EQ(audio.GetBgmClip(), song);
    EXPECT_FLOAT_EQ(Volume(), 0.3f);

    audio.PlayBGMusicTemp(loop);
    Run(0.1);
    audio.StopBGM(); // a song begins
    Run(1);
    EXPECT_FALSE(audio.IsPlayingBGM());
}

TEST_F(AudioManager2Test, EndBGMusicTempReturnsToTheMenusMusicUnlessAllWasStopped) {
    audio.PlayBGMusic(song);
    audio.PlayBGMusicTemp(loop);
    audio.EndBGMusicTemp(loop); // before it was heard
    Run(1);
    EXPECT_EQ(audio.GetBgmClip(), song);
    audio.PlayBGMusicTemp(loop);
    audio.StopBGM(); // a song begins
    audio.EndBGMusicTemp(loop);
    Run(1);
    EXPECT_FALSE(audio.IsPlayingBGM());
}

TEST_F(AudioManager2Test, TheMenusMusicComesBackAfterASong) {
    audio.PlayBGMusic(song);
    audio.PlayBGMusicTemp(loop);
    audio.StopBGM();
    app.scenes.onLoaded.Invoke("Game");
    Run(1.5);
    EXPECT_FALSE(audio.IsPlayingBGM());
    app.scenes.onLoaded.Invoke("ModeSelect5");
    Run(0.9);
    EXPECT_FALSE(audio.IsPlayingBGM());
    Run(0.2);
    EXPECT_EQ(audio.GetBgmClip(), song);
    EXPECT_TRUE(audio.IsPlayingBGM());
}

TEST_F(AudioManager2Test, TheFirstOfTooManyEffectsIsCut) {
    for (int i = 0; i < 8; ++i) audio.PlaySFX("loop");
    EXPECT_EQ(Sources().size(), 1 + 6);
    audio.EffectOn(false);
    audio.PlaySFX("song", 0.1f);
    EXPECT_FLOAT_EQ(Sources()[1]->volume, 0.1f) << "an explicit volume counts even if effects are off";
}

TEST_F(AudioManager2Test, VolumesAreStored) {
    EXPECT_FLOAT_EQ(app.settings.GetFloat("MUSIC_VOLUME_KEY", 0), 0.3f);
    EXPECT_FLOAT_EQ(app.settings.GetFloat("SFX_VOLUME_KEY", 0), 0.5f);
    audio.ChangeBGMusicVolume(0.8f);
    audio.Mute(true);
    audio.Mute(false);
    EXPECT_TRUE(audio.IsMute()) << "unmuting returns to the stored volume, which muting has set to 0";
    audio.MusicOn(true);
    EXPECT_FLOAT_EQ(Volume(), 0.3f);
}

}
