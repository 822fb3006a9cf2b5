#pragma once
#include "game/core/objects/game_object_pool.h"
#include "game/flow/song_scene_controller.h"
#include "game/gameplay/music/music_controller.h"
#include "game/gameplay/rules/judging.h"
#include "game/gameplay/rules/song_clock.h"
#include "game/gameplay/run/health_bar.h"
#include "game/gameplay/run/outfit.h"
#include "game/gameplay/run/run_display.h"
#include "game/gameplay/stage/stage_view.h"
#include "game/progression/record/match_recorder.h"
#include "game/progression/record/player_pp_system.h"

namespace turnsong {

class TextScoreBonusEffect;

enum class GameState {
    PREPARING, // loading, or counting down
    PLAYING,
    PAUSE,
    GAME_OVER,     // the health is gone; a revival leads back
    PRE_GAME_OVER, // the song has ended, or the run is being left
    PAUSE_TUTORIAL // the song waits for a touch
};

// A song on its stage, in whatever way it is played: what is heard, what the player wears, and what hits and misses do
// to his points, his health and the singers.
class Performance : public SongSceneController, public RunCounts, public StageView {
public:
    static inline bool notDie = false; // for testers

    // ---- set in the scene
    Ref<MusicController> musicController;
    Ref<RunDisplay> gameUI;
    Ref<HealthBar> healthBar;
    TemplateWith<"TextScoreBonusEffect"> defaultTextScoreBonusEffect;

    GameState gameState = GameState::PREPARING;
    std::string songID;
    SongClock clock;
    Outfit outfit; // that the player wears
    std::shared_ptr<MatchRecorder> matchRecorder = std::make_shared<MatchRecorder>();
    PlayerPPSystem playerPPSystem;
    float undyingUntil = 0;  // seconds of the song until which no health is lost
    bool hasStarted = false; // the first count-down has begun
    bool isLevelLoaded = false;
    bool isDataSwap = false;          // the chart has the sides the other way round
    StageTuning tuning;               // of the stage at this difficulty; the stage may change it while it plays
    float hpBonusByLongNoteRatio = 1; // of what a held note heals

    Signal<> onMissOrWrongTapBox;

    bool isPlaying() const { return gameState == GameState::PLAYING; }
    bool IsOver() const { return gameState == GameState::GAME_OVER || gameState == GameState::PRE_GAME_OVER; }
    int Difficulty() const;
    virtual float GetBoxTimeOffset() const; // seconds that notes come later than the chart says
    virtual void LoadNoteTimeDelayConfig(); // of the output that is connected now

    // ---- a hit
    virtual void TruePressButton(bool isOpponent); // the voices are heard again
    void PlayBoxTouchedEffectTextByState(BonusState, const Template* own = nullptr, const std::string& late = "");
    void AddScore(int amount);
    virtual void updateScore(int score);

    // ---- a miss
    void ApplyMissPenalty(int lane, float damage, const std::string& noteTag); // health, combo, voices, singers
    void DecreaseHP(float amount, int minimum);
    void ResetHpReduceWhenMissNote(); // to what the stage takes at this difficulty
    void ResetHPReduceWhenPressWrongNote();
    virtual bool IsUnDying() const;
    void OnUpdateAccuracy(); // both tell the stage
    void OnUpdateHealthBar();

protected:
    // In its place, ready to be played; none: no text is shown.
    virtual TextScoreBonusEffect* SpawnTextScoreBonusEffect(const Template* own);
    virtual Vec3 BonusTextPlace() const { return bonusTextPosition; } // below the singers' feet
    void PrewarmTexts();                                              // those of judgements

    using Pools = std::unordered_map<std::string, std::unique_ptr<GameObjectPool>>;
    static GameObjectPool& PoolOf(Pools&, const std::string& key);
    static Object* Take(GameObjectPool&, const Template& original, Object* parent);

    Vec3 bonusTextPosition, bonusTextScale{1, 1, 1};
    int nextBonusTextOrder = 120;

private:
    GameObjectPool& TextPool(const Template&);
    const Template* UsualText() const; // of judgements; none: they aren't shown

    Pools bonusTextPools;    // by the effects' ids
    float noteTimeDelay = 0; // milliseconds, as the player has set it

    FIELDS(Performance, SongSceneController, musicController, gameUI, healthBar, defaultTextScoreBonusEffect,
           background, mainCamera, mapCamera)
};

}
