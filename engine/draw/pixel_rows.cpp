#include "engine/draw/pixel_rows.h"
#include <algorithm>
#include <array>

// Sanitizers check every access to a pixel, which makes drawing several times slower. So they are off in this file.
// Instead, span::first checks the length of each row once.
#pragma clang attribute push(__attribute__((no_sanitize("address", "undefined", "coverage"))), apply_to = function)
#define INLINE [[gnu::always_inline]] inline

namespace engine {

namespace {

// The channels of two pixels: as bytes, and with 16 bits each, which leaves room for products. Compilers turn
// operations on these types into SIMD instructions.
using Bytes = std::uint8_t __attribute__((vector_size(8)));
using Parts = std::uint16_t __attribute__((vector_size(16)));

constexpr std::uint64_t OPAQUE = 0xFF000000FF000000; // the alpha channels of two pixels
constexpr std::uint16_t HALF = 128;                  // for rounding

INLINE Parts Load(const Pixel* two) {
    Bytes bytes;
    __builtin_memcpy(&bytes, two, sizeof bytes);
    return __builtin_convertvector(bytes, Parts);
}

INLINE void Store(Pixel* two, Parts parts) {
    const Bytes bytes = __builtin_convertvector(parts, Bytes);
    __builtin_memcpy(two, &bytes, sizeof bytes);
}

INLINE Parts LoadOne(const Pixel* one) {
    const Pixel two[] = {*one, 0};
    return Load(two);
}

INLINE void StoreOne(Pixel* one, Parts parts) {
    const Bytes bytes = __builtin_convertvector(parts, Bytes);
    __builtin_memcpy(one, &bytes, sizeof *one);
}

INLINE Parts Covered(Parts below, Parts ink) {
    const Parts alpha = __builtin_shufflevector(ink, ink, 3, 3, 3, 3, 7, 7, 7, 7);
    return ink + (below * (256 - alpha - (alpha >> 7)) >> 8);
}

INLINE Parts Mixed(Parts a, Parts b, int shareOfB) {
    return (a * std::uint16_t(256 - shareOfB) + b * std::uint16_t(shareOfB) + HALF) >> 8;
}

// For each SamplePosition::Share(): the weights of a pixel and of the next one.
constexpr auto SHARES = [] {
    std::array<std::array<std::uint16_t, 8>, 256> shares{};
    for (std::uint16_t next = 0; next < 256; ++next)
        for (std::size_t part = 0; part < 8; ++part) shares[next][part] = part < 4 ? 256 - next : next;
    return shares;
}();

INLINE Parts Weighed(Parts two, const SamplePosition& position) {
    Parts shares;
    __builtin_memcpy(&shares, &SHARES[0][0] + 8 * position.Share(), sizeof shares);
    return two * shares;
}

// Returns two pixels: the sum of the two in `a`, and the sum of the two in `b`.
INLINE Parts Sums(Parts a, Parts b) {
    return (__builtin_shufflevector(a, b, 0, 1, 2, 3, 8, 9, 10, 11) +
            __builtin_shufflevector(a, b, 4, 5, 6, 7, 12, 13, 14, 15) + HALF) >>
           8;
}

}

Pixel PixelOf(SDL_Color color) {
    const auto part = [&](int value) { return Pixel((value * color.a + 127) / 255); };
    return Pixel(color.a) << 24 | part(color.r) << 16 | part(color.g) << 8 | part(color.b);
}

void Blend(Row row, ConstRow given) {
    Pixel* below = row.data();
    const Pixel* ink = given.first(row.size()).data();
    std::size_t left = row.size();
    for (; left > 1; left -= 2, below += 2, ink += 2) {
        std::uint64_t two;
        __builtin_memcpy(&two, ink, sizeof two);
        if (!two) continue;
        if ((two & OPAQUE) == OPAQUE) __builtin_memcpy(below, &two, sizeof two);
        else Store(below, Covered(Load(below), Load(ink)));
    }
    if (left) StoreOne(below, Covered(LoadOne(below), LoadOne(ink)));
}

void Tint(Row row, ConstRow given, Pixel color) {
    Pixel* tinted = row.data();
    const Pixel* ink = given.first(row.size()).data();
    std::size_t left = row.size();
    const Pixel colors[] = {color, color};
    Parts shares = Load(colors);
    shares += shares >> 7; // 255 becomes 256, so that white changes nothing
    for (; left > 1; left -= 2, tinted += 2, ink += 2) Store(tinted, (Load(ink) * shares + HALF) >> 8);
    if (left) StoreOne(tinted, (LoadOne(ink) * shares + HALF) >> 8);
}

void Mix(Row row, ConstRow first, ConstRow second, int shareOfB) {
    Pixel* mixed = row.data();
    const Pixel *a = first.first(row.size()).data(), *b = second.first(row.size()).data();
    std::size_t left = row.size();
    for (; left > 1; left -= 2, mixed += 2, a += 2, b += 2) Store(mixed, Mixed(Load(a), Load(b), shareOfB));
    if (left) StoreOne(mixed, Mixed(LoadOne(a), LoadOne(b), shareOfB));
}

void Stretch(Row row, ConstRow given, SamplePosition position) {
    if (row.empty()) return;
    const std::int64_t last = position.at + position.step * std::int64_t(row.size() - 1);
    const Pixel* ink = given.first(std::size_t(std::max(position.at, last) >> 16) + 2).data();
    Pixel* stretched = row.data();
    std::size_t left = row.size();
    for (; left > 1; left -= 2, stretched += 2) {
        const SamplePosition next{position.at + position.step, position.step};
        Store(stretched,
              Sums(Weighed(Load(ink + (position.at >> 16)), position), Weighed(Load(ink + (next.at >> 16)), next)));
        position.at += 2 * position.step;
    }
    if (left) StoreOne(stretched, Sums(Weighed(Load(ink + (position.at >> 16)), position), {}));
}

void Sample(Row row, const SDL_Surface& picture, SamplePosition across, SamplePosition down) {
    const auto* pixels = static_cast<const Uint8*>(picture.pixels);
    const std::int64_t lastX = picture.w - 1, lastY = picture.h - 1;
    for (Pixel& sampled : row) {
        const std::int64_t x = across.at >> 16, y = down.at >> 16;
        const std::int64_t upper = y < 0 ? 0 : y > lastY ? lastY : y, lower = y < 0 ? 0 : y >= lastY ? lastY : y + 1;
        const auto* above = reinterpret_cast<const Pixel*>(pixels + upper * picture.pitch);
        const auto* below = reinterpret_cast<const Pixel*>(pixels + lower * picture.pitch);
        if (x >= 0 && x < lastX) {
            StoreOne(&sampled, Sums(Weighed(Mixed(Load(above + x), Load(below + x), down.Share()), across), {}));
        } else {
            const std::int64_t side = x < 0 ? 0 : lastX;
            StoreOne(&sampled, Mixed(LoadOne(above + side), LoadOne(below + side), down.Share()));
        }
        across.at += across.step;
        down.at += down.step;
    }
}

}

#pragma clang attribute pop
