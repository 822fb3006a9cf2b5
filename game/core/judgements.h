#pragma once
#include "engine/base/record.h"
#include <array>

namespace turnsong {
using namespace engine;

// How well a note was hit. The properties of each judgement are listed in judgements.inc.
enum class BonusState {
#define JUDGEMENT(name, count, line, color, fullCombo, points, worth, window) name,
#include "game/core/judgements.inc"
#undef JUDGEMENT
};

inline std::span<const std::string_view> NamesOf(BonusState) {
    static constexpr std::string_view names[] = {
#define JUDGEMENT(name, count, line, color, fullCombo, points, worth, window) #name,
#include "game/core/judgements.inc"
#undef JUDGEMENT
    };
    return names;
}

// The number of hits for each judgement, and of misses. Base class for everything that counts or reports them.
struct HitCounts {
#define JUDGEMENT(name, count, line, color, fullCombo, points, worth, window) int count = 0;
#include "game/core/judgements.inc"
#undef JUDGEMENT
    int missCount = 0; // including wrong presses

    int& operator[](BonusState);
    int operator[](BonusState state) const { return const_cast<HitCounts&>(*this)[state]; }
    int TotalNote() const;
    std::string GetRatingFC() const;
};

struct Judgement {
    BonusState state;
    int HitCounts::* count;
    const char* line;
    const char* color;
    const char* fullCombo;
    int points;
    float worth, window;
};

inline constexpr Judgement JUDGEMENTS[] = {
#define JUDGEMENT(name, count, line, color, fullCombo, points, worth, window) \
    {BonusState::name, &HitCounts::count, line, color, fullCombo, points, worth, window},
#include "game/core/judgements.inc"
#undef JUDGEMENT
};

inline int& HitCounts::operator[](BonusState state) { return this->*JUDGEMENTS[std::size_t(state)].count; }

inline int HitCounts::TotalNote() const {
    int total = missCount;
    for (const Judgement& judgement : JUDGEMENTS) total += this->*judgement.count;
    return total;
}

}
