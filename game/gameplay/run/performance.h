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
    GAME_OVER,     // no health is left; a revival continues the song
    PRE_GAME_OVER, // the song has ended, or the run is being left
    PAUSE_TUTORIAL // paused by the tutorial; notes can still be touched
};

// A song that is played on its stage, in any game mode: the music, the player's outfit, and how hits and misses change
// the score, the health and the singers.
class Performance : public SongSceneController, public RunCounts, public StageView {
public:
    static inline bool notDie = false; // for testers: misses cost no health

    // ---- set in the scene
    Ref<MusicController> musicController;
    Ref<RunDisplay> gameUI;
    Ref<HealthBar> healthBar;
    TemplateWith<"TextScoreBonusEffect"> defaultTextScoreBonusEffect;

    GameState gameState = GameState::PREPARING;
    std::string songID;
    SongClock clock;
    Outfit outfit;
    std::shared_ptr<MatchRecorder> matchRecorder = std::make_shared<MatchRecorder>();
    PlayerPPSystem playerPPSystem;
    float undyingUntil = 0;  // song time in seconds; until then misses cost no health
    bool hasStarted = false; // the first countdown has begun
    bool isLevelLoaded = false;
    bool isDataSwap = false; // the chart has the player's and the opponent's notes swapped
    StageTuning tuning;      // the stage's rules for this difficulty; the stage may change them during the song
    float hpBonusByLongNoteRatio = 1; // factor for the health that held notes give back

    Signal<> onMissOrWrongTapBox;

    bool isPlaying() const { return gameState == GameState::PLAYING; }
    bool IsOver() const { return gameState == GameState::GAME_OVER || gameState == GameState::PRE_GAME_OVER; }
    int Difficulty() const;
    virtual float GetBoxTimeOffset() const; // seconds that notes come later than the chart says
    virtual void LoadNoteTimeDelayConfig(); // loads the player's delay for the current sound output

    // ---- a hit
    virtual void TruePressButton(bool isOpponent); // for every hit: makes the voices audible again
    void PlayBoxTouchedEffectTextByState(BonusState, const Template* own = nullptr, const std::string& late = "");
    void AddScore(int amount);
    virtual void updateScore(int score);

    // ---- a miss
    // Counts a miss, reduces the health, mutes the voices, and lets the player's singers show the miss.
    void ApplyMissPenalty(int lane, float damage, const std::string& noteTag);
    void DecreaseHP(float amount, int minimum);
    void ResetHpReduceWhenMissNote(); // restores the stage's value for this difficulty
    void ResetHPReduceWhenPressWrongNote();
    virtual bool IsUnDying() const;
    void OnUpdateAccuracy();  // notifies the stage
    void OnUpdateHealthBar(); // notifies the stage, and components of the health bar

protected:
    // Returns the text of a judgement, in its place and ready to play. Null if no text is shown.
    virtual TextScoreBonusEffect* SpawnTextScoreBonusEffect(const Template* own);
    virtual Vec3 BonusTextPlace() const { return bonusTextPosition; } // a point below the singers' feet
    void PrewarmTexts(); // creates as many judgement texts in advance as the song shows at once

    // How many objects to create in advance for the notes with this tag, if each object is needed for `seconds`.
    int PoolSize(std::string_view noteTag, NoteLength, float seconds) const;
    using Pools = std::unordered_map<std::string, std::unique_ptr<GameObjectPool>>;
    static GameObjectPool& PoolOf(Pools&, const std::string& key);
    static Object* Take(GameObjectPool&, const Template& original, Object* parent);

    Vec3 bonusTextPosition, bonusTextScale{1, 1, 1};
    int nextBonusTextOrder = 120;

private:
    GameObjectPool& TextPool(const Template&);
    // The text that shows judgements, unless a note has its own. Null if none is shown.
    const Template* DefaultJudgementText() const;

    Pools bonusTextPools;    // by TextScoreBonusEffect::id
    float noteTimeDelay = 0; // milliseconds, as the player has set it

    FIELDS(Performance, SongSceneController, musicController, gameUI, healthBar, defaultTextScoreBonusEffect,
           background, mainCamera, mapCamera)
};

}
