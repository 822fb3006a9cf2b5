#include "engine/sound/media_file.h"
#include <stdexcept>
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/error.h>
}

namespace engine {

// Only these formats are allowed. Otherwise a downloaded file could be a playlist that opens other files and hosts.
constexpr char KNOWN_FORMATS[] = "mp3,ogg,wav,flac,aac,aiff,mov,matroska,avi,gif";

// The most bytes that a decoder may allocate at once. A small file can claim frames that would fill the memory.
constexpr std::size_t LARGEST_BLOCK = 128 << 20;

std::string MediaError(int code) {
    char text[AV_ERROR_MAX_STRING_SIZE] = "";
    av_strerror(code, text, sizeof text);
    return text;
}

static int Checked(int result) {
    if (result < 0) throw std::runtime_error(MediaError(result));
    return result;
}

void MediaFile::FreeFormat(AVFormatContext** format) { avformat_close_input(format); }
void MediaFile::FreeCodec(AVCodecContext** codec) { avcodec_free_context(codec); }
void MediaFile::FreeFrame(AVFrame** frame) { av_frame_free(frame); }
void MediaFile::FreePacket(AVPacket** packet) { av_packet_free(packet); }

MediaFile::MediaFile(const std::string& path, Part part) : frame(av_frame_alloc()), packet(av_packet_alloc()) {
    av_log_set_level(AV_LOG_FATAL); // errors are thrown, so the library needn't print them
    av_max_alloc(LARGEST_BLOCK);
    AVDictionary* options = nullptr;
    av_dict_set(&options, "format_whitelist", KNOWN_FORMATS, 0);
    av_dict_set(&options, "protocol_whitelist", "file", 0);
    // Without this limit, the library searches uncompressed sound for other formats, which takes 5 ms.
    av_dict_set(&options, "max_probe_packets", "1", 0);
    AVFormatContext* opened = nullptr;
    const int result = avformat_open_input(&opened, ("file:" + path).c_str(), nullptr, &options);
    av_dict_free(&options);
    Checked(result);
    format.reset(opened);
    Checked(avformat_find_stream_info(opened, nullptr));

    const AVCodec* decoder = nullptr;
    const auto kind = part == SoundPart ? AVMEDIA_TYPE_AUDIO : AVMEDIA_TYPE_VIDEO;
    stream = opened->streams[Checked(av_find_best_stream(opened, kind, -1, -1, &decoder, 0))];
    for (unsigned i = 0; i < opened->nb_streams; ++i)
        if (opened->streams[i] != stream) opened->streams[i]->discard = AVDISCARD_ALL;
    codec.reset(avcodec_alloc_context3(decoder));
    Checked(avcodec_parameters_to_context(codec.get(), stream->codecpar));
    codec->pkt_timebase = stream->time_base;
    if (part == PicturePart) codec->thread_count = 0; // as many as there are processors
    Checked(avcodec_open2(codec.get(), decoder, nullptr));
}

const AVFrame* MediaFile::Next() {
    while (true) {
        const int result = avcodec_receive_frame(codec.get(), frame.get());
        if (result == 0) return frame.get();
        if (result == AVERROR_EOF) return nullptr;
        if (result != AVERROR(EAGAIN) && result != AVERROR_INVALIDDATA) Checked(result);
        if (!Feed()) avcodec_send_packet(codec.get(), nullptr); // the decoder then returns what it still holds
    }
}

// Passes one more packet to the decoder. Skips damaged ones, as media players do.
bool MediaFile::Feed() {
    if (av_read_frame(format.get(), packet.get()) < 0) return false;
    if (packet->stream_index == stream->index) avcodec_send_packet(codec.get(), packet.get());
    av_packet_unref(packet.get());
    return true;
}

void MediaFile::Seek(double seconds) {
    const auto place = std::int64_t(seconds / av_q2d(stream->time_base)) +
                       (stream->start_time == AV_NOPTS_VALUE ? 0 : stream->start_time);
    Checked(av_seek_frame(format.get(), stream->index, place, AVSEEK_FLAG_BACKWARD));
    avcodec_flush_buffers(codec.get());
}

double MediaFile::TimeOf(const AVFrame& one) const {
    const auto start = stream->start_time == AV_NOPTS_VALUE ? 0 : stream->start_time;
    return one.best_effort_timestamp == AV_NOPTS_VALUE
               ? 0
               : double(one.best_effort_timestamp - start) * av_q2d(stream->time_base);
}

double MediaFile::Length() const { return format->duration > 0 ? double(format->duration) / AV_TIME_BASE : 0; }

}
