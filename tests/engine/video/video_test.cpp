#include "engine/base/background.h"
#include "engine/base/log.h"
#include "engine/net/http.h"
#include "engine/scene/game.h"
#include "engine/sound/sound.h"
#include "engine/store/files.h"
#include "engine/store/resources.h"
#include "engine/video/video.h"
#include "tests/support/gif.h"
#include "workshop/serve/web/web_server.h"
#include <gtest/gtest.h>
extern "C" {
#include <libavformat/avformat.h>
}

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr int SIDE = 16, PICTURES_A_SECOND = 10, RATE = 8000;

// A film whose frames get lighter, each by 10 steps of luma.
void MakeFilm(const fs::path& file, int pictures, bool hasSound) {
    AVFormatContext* film = nullptr;
    avformat_alloc_output_context2(&film, nullptr, "avi", file.c_str());
    AVCodecParameters* seen = avformat_new_stream(film, nullptr)->codecpar;
    seen->codec_type = AVMEDIA_TYPE_VIDEO;
    seen->codec_id = AV_CODEC_ID_RAWVIDEO;
    seen->codec_tag = MKTAG('I', '4', '2', '0');
    seen->format = AV_PIX_FMT_YUV420P;
    seen->width = seen->height = SIDE;
    film->streams[0]->time_base = {1, PICTURES_A_SECOND};
    if (hasSound) {
        AVCodecParameters* heard = avformat_new_stream(film, nullptr)->codecpar;
        heard->codec_type = AVMEDIA_TYPE_AUDIO;
        heard->codec_id = AV_CODEC_ID_PCM_S16LE;
        heard->format = AV_SAMPLE_FMT_S16;
        heard->sample_rate = RATE;
        heard->bits_per_coded_sample = 16;
        heard->block_align = 2;
        av_channel_layout_default(&heard->ch_layout, 1);
        film->streams[1]->time_base = {1, RATE};
    }
    avio_open(&film->pb, file.c_str(), AVIO_FLAG_WRITE);
    if (avformat_write_header(film, nullptr) < 0) throw std::runtime_error("no film can be written");
    const auto write = [&](int stream, int number, std::vector<std::uint8_t> bytes, int length) {
        AVPacket* packet = av_packet_alloc();
        av_new_packet(packet, int(bytes.size()));
        std::ranges::copy(bytes, packet->data);
        packet->stream_index = stream;
        packet->pts = packet->dts = av_rescale_q(number, {1, PICTURES_A_SECOND}, film->streams[stream]->time_base);
        packet->duration = length;
        packet->flags = AV_PKT_FLAG_KEY;
        av_interleaved_write_frame(film, packet);
        av_packet_free(&packet);
    };
    for (int i = 0; i < pictures; ++i) {
        std::vector<std::uint8_t> picture(SIDE * SIDE * 3 / 2, 128); // in the colour planes, 128 is grey
        std::fill_n(picture.begin(), SIDE * SIDE, std::uint8_t(16 + i * 10));
        write(0, i, picture, 1);
        if (hasSound) write(1, i, std::vector<std::uint8_t>(RATE / PICTURES_A_SECOND * 2), RATE / PICTURES_A_SECOND);
    }
    av_write_trailer(film);
    avio_closep(&film->pb);
    avformat_free_context(film);
}

class Films : public testing::Test {
protected:
    Films() {
        for (const auto& [event, name] : {std::pair(&player.onReady, "ready "),
                                          {&player.onStart, "start "},
                                          {&player.onEnd, "end "},
                                          {&player.onSeeked, "seeked "},
                                          {&player.onFailed, "failed "}})
            event->Add(ForEver(), [this, name] { told += name; });
    }
    ~Films() override { game.Close(); }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) {
            sound.Step(0.02);
            http.Step(5);
            game.Frame(0.02);
        }
    }
    // The number of the frame that is shown, by its brightness.
    int Number() const { return int(std::lround(player.TakeFrame().pixels.at(0) * 219 / 255.0 / 10)); }

    TemporaryFolder folder;
    Log log;
    Provide<Log> providedLog{log};
    Resources resources{{folder}};
    Provide<Resources> providedResources{resources};
    SoundDevice sound{{.isSilent = true}};
    Provide<SoundDevice> providedSound{sound};
    Http http;
    Provide<Http> providedHttp{http};
    Clock clock;
    Game game{clock};
    Sprite& sprite = *game.root.AddNew("screen")->Add<Sprite>();
    VideoPlayer& player = *sprite.object->Add<VideoPlayer>();
    std::string told;
};

}

TEST_F(Films, PlayPauseSeekAndEndWithOrWithoutSound) {
    MakeFilm(folder / "loud.avi", 20, true);
    MakeFilm(folder / "mute.avi", 20, false);
    for (const char* file : {"loud", "mute"}) {
        SCOPED_TRACE(file);
        fs::rename(folder / (std::string(file) + ".avi"), folder / (std::string(file) + ".mkv"));
        told.clear();
        player.source = file;
        player.Prepare();
        EXPECT_EQ(told, "") << "not within the call";
        Run(1);
        EXPECT_EQ(told, "ready ");
        EXPECT_EQ(player.Length(), 2);
        EXPECT_TRUE(sprite.picture);
        EXPECT_EQ(Number(), 0);

        player.Play();
        clock.scale = 0; // films continue while game time is frozen
        Run(27);
        clock.scale = 1;
        EXPECT_NEAR(player.Time(), 0.54, 0.03);
        EXPECT_EQ(Number(), 5);
        player.Pause();
        const double paused = player.Time();
        Run(10);
        EXPECT_EQ(player.Time(), paused);

        player.SetTime(1.35);
        Run(1);
        EXPECT_EQ(Number(), 13);
        player.SetTime(0.25);
        Run(1);
        EXPECT_EQ(Number(), 2);
        EXPECT_EQ(told, "ready start seeked seeked ");
        player.speed = 2;
        player.Play();
        Run(60);
        EXPECT_EQ(told, "ready start seeked seeked start end ");
        EXPECT_EQ(player.Time(), 2);
        EXPECT_EQ(Number(), 19);
        player.speed = 1;

        player.isLooping = true;
        player.Play();
        Run(110);
        EXPECT_TRUE(told.ends_with("start end seeked ")) << "a loop raises no second start event: " << told;
        EXPECT_TRUE(player.IsPlaying());
        EXPECT_NEAR(player.Time(), 0.2, 0.06);
        player.isLooping = false;
        player.Stop();
        EXPECT_EQ(player.Time(), 0);
    }
}

TEST_F(Films, AFilmThatOpensLateStartsWhereItWouldBeByThen) {
    MakeFilm(folder / "film.mkv", 20, true);
    // All worker threads are busy, so the film can't be opened yet.
    std::promise<void> end;
    const std::shared_future<void> hasEnded = end.get_future().share();
    for (int i = 0; i < 8; ++i) RunInBackground([hasEnded] { hasEnded.wait_for(std::chrono::seconds(5)); });

    player.source = "film";
    hasWindow = true;
    player.Play();
    int frames = 5;
    Run(frames);
    EXPECT_FALSE(player.IsReady()) << "no frame waits for it";
    end.set_value();
    for (; !player.IsReady(); ++frames) Run(1);
    hasWindow = false;
    Run(10);
    EXPECT_NEAR(player.Time(), std::min(2.0, (frames + 10) * 0.02), 0.05);
}

TEST_F(Films, CanComeFromAWebAddressAndReportFailures) {
    MakeFilm(folder / "film.avi", 5, false);
    WebServer server;
    server.Serve("/film", {.body = ReadFile(folder / "film.avi")});
    server.Serve("/broken", {.body = "no film"});

    player.source = server.Address("/film");
    player.Play();
    for (int i = 0; i < 200 && told.empty(); ++i) Run(1);
    EXPECT_EQ(told, "ready start ");
    for (const std::string& source : {server.Address("/broken"), server.Address("/none"), std::string("nothing")}) {
        told.clear();
        player.source = source;
        player.Play();
        for (int i = 0; i < 200 && told.empty(); ++i) Run(1);
        EXPECT_EQ(told, "failed ") << source;
        EXPECT_TRUE(log.Has(source));
        EXPECT_FALSE(player.IsPlaying());
    }
}

TEST_F(Films, AFilmThatClaimsHugePicturesIsRefusedBeforeTheyFillTheMemory) {
    Files(folder).Write("film.gif", MakeGif(15000, {true}));
    player.source = "film";
    player.Play();
    Run(1);
    EXPECT_EQ(told, "failed ");
    EXPECT_TRUE(log.Has("there are no pictures in it")) << "none was decoded";
}
