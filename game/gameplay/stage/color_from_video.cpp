#include "game/gameplay/stage/color_from_video.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "game/core/player_data_store.h"
#include <cmath>

namespace turnsong {

void ColorFromVideo::Start() {
    if (!videoPlayer) return;
    if (Colors.empty() && PlayerDataStore::IsDebugMode) StartRoutine(RecordColors());
    else if (!Colors.empty()) StartRoutine(PlayColors());
}

void ColorFromVideo::Show(Color color) {
    if (targetSpriteRenderer) targetSpriteRenderer->color = color;
}

// ---- recording

static std::string Hex(float share) {
    constexpr const char* digits = "0123456789abcdef";
    const long byte = std::lround(share * 255);
    return {digits[byte / 16], digits[byte % 16]};
}

Routine ColorFromVideo::RecordColors() {
    co_yield Until{[this] { return !videoPlayer || (videoPlayer->IsReady() && videoPlayer->IsPlaying()); }};
    if (videoPlayer && rend)
        if (const auto* shown = videoPlayer->object->Get<Sprite>()) rend->picture = shown->picture;
    LogInfo("Playing Video");
    double last = -1; // time of the last frame; the recording ends when a looping video starts again
    while (videoPlayer && videoPlayer->IsPlaying() && videoPlayer->Time() >= last) {
        if (videoPlayer->Time() > last) OnFrameReady(videoPlayer->TakeFrame(), videoPlayer->Time());
        if (std::floor(videoPlayer->Time()) > std::floor(last)) LogInfo("Video Time: {}", int(videoPlayer->Time()));
        last = videoPlayer->Time();
        co_yield NextFrame();
    }
    LogInfo("Done Playing Video");
    std::string colors, times;
    for (std::size_t i = 0; i < Colors.size(); ++i) {
        colors += (i ? ", \"#" : "\"#") + Hex(Colors[i].r) + Hex(Colors[i].g) + Hex(Colors[i].b) + "\"";
        times += (i ? ", " : "") + ShowNumber(ColorTimes[i], "0.##");
    }
    LogWarning("For the stage's file:\n\"Colors\": [{}],\n\"ColorTimes\": [{}]", colors, times);
}

void ColorFromVideo::OnFrameReady(const Image32& frame, double time) {
    const Color color = ComputeAverageColor(frame);
    const auto isOther = [&](float one, float other) {
        return std::abs(std::lround((one - other) * 255)) > deltaColorChange;
    };
    if (!isOther(color.r, lastColor.r) && !isOther(color.g, lastColor.g) && !isOther(color.b, lastColor.b)) return;
    lastColor = color;
    Colors.push_back(color);
    ColorTimes.push_back(time);
    Show(color);
}

Color ColorFromVideo::ComputeAverageColor(const Image32& image) {
    std::uint64_t sums[3] = {};
    const std::size_t count = image.pixels.size() / 4;
    if (count == 0) return {0, 0, 0, 1};
    for (std::size_t i = 0; i < image.pixels.size(); ++i)
        if (i % 4 < 3) sums[i % 4] += image.pixels[i];
    const auto share = [&](std::uint64_t sum) { return float(sum / count) / 255; };
    return {share(sums[0]), share(sums[1]), share(sums[2]), 1};
}

// ---- playing

Routine ColorFromVideo::PlayColors() {
    const std::size_t count = std::min(Colors.size(), ColorTimes.size());
    for (std::size_t next = 0; next < count && videoPlayer;) {
        if (videoPlayer->Time() > ColorTimes[next]) Show(Colors[next++]);
        co_yield NextFrame();
    }
}

REGISTER(ColorFromVideo)

}
