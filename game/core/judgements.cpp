#include "game/core/judgements.h"

namespace turnsong {

std::string HitCounts::GetRatingFC() const {
    if (missCount >= 10) return "Clear";
    if (missCount > 0) return "SDCB";
    std::string rating = "?";
    for (const Judgement& judgement : JUDGEMENTS)
        if (this->*judgement.count > 0) rating = judgement.fullCombo;
    return rating;
}

}
