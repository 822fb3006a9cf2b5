#pragma once
#include <memory>
#include <string>

struct AVFormatContext;
struct AVCodecContext;
struct AVFrame;
struct AVPacket;
struct AVStream;

namespace engine {

std::string MediaError(int code);

// Decodes the sound or the pictures of a media file, frame by frame. Throws if that fails.
class MediaFile {
public:
    enum Part { SoundPart, PicturePart };
    MediaFile(const std::string& path, Part);

    const AVFrame* Next();               // null at the end; valid until the next call
    void Seek(double seconds);           // the next frame is at this time or earlier; in films, it is a keyframe
    double TimeOf(const AVFrame&) const; // seconds
    double Length() const;               // seconds; 0 if the file doesn't state its length

private:
    template<auto Free> struct Freed {
        template<class T> void operator()(T* thing) const { Free(&thing); }
    };
    static void FreeFormat(AVFormatContext**);
    static void FreeCodec(AVCodecContext**);
    static void FreeFrame(AVFrame**);
    static void FreePacket(AVPacket**);

    bool Feed();

    std::unique_ptr<AVFormatContext, Freed<FreeFormat>> format;
    std::unique_ptr<AVCodecContext, Freed<FreeCodec>> codec;
    std::unique_ptr<AVFrame, Freed<FreeFrame>> frame;
    std::unique_ptr<AVPacket, Freed<FreePacket>> packet;
    AVStream* stream = nullptr;
};

}
