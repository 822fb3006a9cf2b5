#include "engine/draw/pixel_rows.h"
#include <algorithm>
#include <array>

#define INLINE [[gnu::always_inline]] inline // in the sanitized build, too

namespace engine {

namespace {

// The parts of two pixels, and the same with room to multiply them. Compilers turn these into what the processor has to
// reckon with all of them at once.
using Bytes = std::uint8_t __attribute__((vector_size(8)));
using Parts = std::uint16_t __attribute__((vector_size(16)));

constexpr std::uint16_t HALF = 128; // for rounding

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

// How much of a pixel and of the next one makes up what lies between them.
constexpr auto SHARES = [] {
    std::array<std::array<std::uint16_t, 8>, 256> shares{};
    for (std::uint16_t next = 0; next < 256; ++next)
        for (std::size_t part = 0; part < 8; ++part) shares[next][part] = part < 4 ? 256 - next : next;
    return shares;
}();

INLINE Parts Weighed(Parts two, int shareOfNext) {
    Parts shares;
    __builtin_memcpy(&shares, SHARES[std::size_t(shareOfNext)].data(), sizeof shares);
    return two * shares;
}

// Of both pixels in each.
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

void Cover(Pixel* below, const Pixel* ink, int count) {
    int i = 0;
    for (; i + 1 < count; i += 2) Store(below + i, Covered(Load(below + i), Load(ink + i)));
    if (i < count) StoreOne(below + i, Covered(LoadOne(below + i), LoadOne(ink + i)));
}

void Tint(Pixel* tinted, const Pixel* row, Pixel color, int count) {
    const Pixel colors[] = {color, color};
    Parts shares = Load(colors);
    shares += shares >> 7; // of 256
    int i = 0;
    for (; i + 1 < count; i += 2) Store(tinted + i, (Load(row + i) * shares + HALF) >> 8);
    if (i < count) StoreOne(tinted + i, (LoadOne(row + i) * shares + HALF) >> 8);
}

void Mix(Pixel* mixed, const Pixel* a, const Pixel* b, int shareOfB, int count) {
    const auto ofB = std::uint16_t(shareOfB), ofA = std::uint16_t(256 - shareOfB);
    int i = 0;
    for (; i + 1 < count; i += 2) Store(mixed + i, (Load(a + i) * ofA + Load(b + i) * ofB + HALF) >> 8);
    if (i < count) StoreOne(mixed + i, (LoadOne(a + i) * ofA + LoadOne(b + i) * ofB + HALF) >> 8);
}

void Stretch(Pixel* stretched, const Pixel* row, Walk walk, int count) {
    const auto next = [&] {
        const Parts weighed = Weighed(Load(row + walk.Whole()), walk.Share());
        walk.at += walk.step;
        return weighed;
    };
    int i = 0;
    for (; i + 1 < count; i += 2) {
        const Parts first = next();
        Store(stretched + i, Sums(first, next()));
    }
    if (i < count) StoreOne(stretched + i, Sums(next(), {}));
}

void Sample(Pixel* sampled, const SDL_Surface& picture, Walk across, Walk down, int count) {
    const auto within = [](std::int64_t at, int side) { return std::clamp<std::int64_t>(at, 0, side - 1); };
    for (int i = 0; i < count; ++i, across.at += across.step, down.at += down.step) {
        const std::int64_t x = across.Whole(), y = down.Whole();
        const Pixel *upper = RowOf(picture, within(y, picture.h)), *lower = RowOf(picture, within(y + 1, picture.h));
        const std::int64_t left = within(x, picture.w), right = within(x + 1, picture.w);
        const Pixel above[] = {upper[left], upper[right]}, below[] = {lower[left], lower[right]};
        const auto share = std::uint16_t(down.Share());
        const Parts mixed = (Load(above) * std::uint16_t(256 - share) + Load(below) * share + HALF) >> 8;
        StoreOne(sampled + i, Sums(Weighed(mixed, across.Share()), {}));
    }
}

}
