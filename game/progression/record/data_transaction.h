#pragma once
#include "game/catalogue/reward_data.h"
#include "game/core/singleton.h"
#include "game/progression/record/match_recorder.h"

namespace turnsong {

class FinishedGameActivity;
struct DuelScoreBoard;
struct MatchActivityData;

// What the last run hands to the scene that shows its result. Each mode writes what its own result shows.
class DataTransaction : public SingletonComponent<DataTransaction>, public HitCounts {
public:
    GameResultType gameResult = GameResultType::LOSE;
    float gameAccuracy = 0; // percent
    int topPercent = 0;     // 1, the best, to 99
    std::string ratingFC;
    std::shared_ptr<MatchRecorder> matchRecorder;
    int coinBonus = 0, xCoinTimes = 1;               // coins earned, already multiplied
    std::vector<GachaItemData> listGachaItemRewards; // tickets that came with them
    int playerPP = 0;
    int totalDisk = 0;                                                // dishes that were eaten at dinner
    std::shared_ptr<Picture> singer;                                  // who sang for the player, if not his own one
    std::string singerName;                                           // of whoever sang the song instead of its singer
    std::shared_ptr<FinishedGameActivity> onFinishedSongActivity;     // of challenges
    std::shared_ptr<const MatchActivityData> onBrokeChallengeContext; // of a challenge whose goal was broken
    std::shared_ptr<const DuelScoreBoard> twoZorbelGamePlay;          // of the last duel
    bool isReplayWanted = false;                                      // already, before the result was seen

    void Take(std::shared_ptr<MatchRecorder>); // what it tells of the run; `gameResult` is told by whoever ended it
    bool IsWin() const { return gameResult == GameResultType::WIN; }
    bool IsDefault() const;     // no run has written anything
    void InitDataForTestCase(); // for a result that is opened without a run

private:
    FIELDS(DataTransaction, Component)
};

}
