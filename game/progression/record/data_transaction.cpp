#include "game/progression/record/data_transaction.h"
#include "engine/base/register.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_clock.h"
#include "game/progression/record/play_activities.h"

namespace turnsong {

void DataTransaction::Take(std::shared_ptr<MatchRecorder> record) {
    static_cast<HitCounts&>(*this) = *record;
    gameAccuracy = record->accuracy;
    topPercent = record->rating;
    ratingFC = record->GetRatingFC();
    matchRecorder = std::move(record);
}

bool DataTransaction::IsDefault() const {
    return gameResult == GameResultType::LOSE && TotalNote() == 0 && gameAccuracy == 0 && topPercent == 0 &&
           ratingFC.empty() && coinBonus == 0 && xCoinTimes == 1;
}

void DataTransaction::InitDataForTestCase() {
    matchRecorder = std::make_shared<MatchRecorder>("1", 1, "", DifficultMode::normal);
    matchRecorder->date = GameClock::Now();
    if (LevelController::ins) LevelController::ins->currentScore = 0;
    onFinishedSongActivity = std::make_shared<FinishedGameActivity>(matchRecorder);
}

REGISTER(DataTransaction)

}
