#pragma once
#include "game/catalogue/reward_data.h"
#include "game/core/singleton.h"
#include "game/progression/record/match_recorder.h"

namespace turnsong {

class FinishedGameActivity;
struct DuelScoreBoard;
struct MatchActivityData;

// The result of the last run, for the scene that shows it. Each mode sets what its own result needs.
class DataTransaction : public SingletonComponent<DataTransaction>, public HitCounts {
public:
    GameResultType gameResult = GameResultType::LOSE;
    float gameAccuracy = 0; // percent
    int topPercent = 0;     // 1, the best, to 99
    std::string ratingFC;
    std::shared_ptr<MatchRecorder> matchRecorder;
    int coinBonus = 0, xCoinTimes = 1;               // earned coins, already multiplied by `xCoinTimes`
    std::vector<GachaItemData> listGachaItemRewards; // tickets that the player got
    int playerPP = 0;
    int totalDisk = 0;               // dishes that were eaten at dinner
    std::shared_ptr<Picture> singer; // face of the singer on the player's side; null for the player's usual one
    std::string singerName;          // shown instead of the song's singer, unless it is empty
    std::shared_ptr<FinishedGameActivity> onFinishedSongActivity; // only for challenges
    // The last challenge that ended because of a missed goal; null if there was none
    std::shared_ptr<const MatchActivityData> onBrokeChallengeContext;
    std::shared_ptr<const DuelScoreBoard> twoZorbelGamePlay; // result of the last duel
    bool isReplayWanted = false; // the player already asked for a replay before the result appeared

    void Take(std::shared_ptr<MatchRecorder>); // keeps the record, copies its results; set `gameResult` separately
    bool IsWin() const { return gameResult == GameResultType::WIN; }
    bool IsDefault() const;     // whether no run has written a result
    void InitDataForTestCase(); // for a result that is opened without a run

private:
    FIELDS(DataTransaction, Component)
};

}
