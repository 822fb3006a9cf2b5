// What hits and misses do in all game modes.
#include "game/gameplay/run/performance.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/effects/text_score_bonus_effect.h"
#include "game/gameplay/rules/lucky_item_manager.h"

namespace turnsong {

constexpr float textTime = 1;    // seconds that the text of a judgement is seen
constexpr int maxPoolSize = 200; // objects created in advance; more are created when they are needed

int Performance::Difficulty() const { return int(LevelController::ins->gameDifficultMode); }

void Performance::LoadNoteTimeDelayConfig() {
    const std::string output = SettingController::OutputInUse();
    DebugLog::Log("isConnectedBluetooth : {}", !output.empty());
    noteTimeDelay = SettingController::GetTimeNoteDelay(output);
}

float Performance::GetBoxTimeOffset() const {
    const float stage = mapData ? mapData->DataOffsetTime() : 0;
    return GameConfig::DELAY_TIME_CUSTOM_DEFAULT + GameConfig::DELAY_TIME_PLAY_MUSIC + (noteTimeDelay + stage) / 1000;
}

// ---- hits

void Performance::TruePressButton(bool isOpponent) {
    focusTimer = 0;
    if (!isOpponent && SettingController::isVibration()) The<Device>().Vibrate();
    musicController->musicPlayer->SetVolume(true, 1);
}

void Performance::PlayBoxTouchedEffectTextByState(BonusState state, const Template* own, const std::string& late) {
    CountHit(state);
    playerPPSystem.maxCombo = std::max(playerPPSystem.maxCombo, combo);
    if (TextScoreBonusEffect* text = SpawnTextScoreBonusEffect(own))
        text->PlayEffectByState(state, std::to_string(combo), late, ++nextBonusTextOrder);
}

void Performance::AddScore(int amount) {
    if (LuckyItemManager::ins) amount = int(amount * LuckyItemManager::ins->GetScoreBoost());
    updateScore(score + amount);
}

void Performance::updateScore(int newScore) {
    if (LevelController::ins->isBotPlay || LevelController::ins->IsPracticeMode()) return;
    score = newScore;
    if (gameUI) gameUI->UpdateScoreInfo();
}

// ---- misses

void Performance::ApplyMissPenalty(int lane, float damage, const std::string& noteTag) {
    CountMiss();
    musicController->musicPlayer->SetVolume(true, 0);
    if (mapData) {
        for (const auto& singer : mapData->GetMyPlayer(noteTag)) singer->MissNote(lane);
    }
    DecreaseHP(damage, 0);
    if (gameUI) gameUI->UpdateScoreInfo();
    onMissOrWrongTapBox.Invoke();
    OnUpdateAccuracy();
}

void Performance::DecreaseHP(float amount, int minimum) {
    auto& lucky = LuckyItemManager::ins;
    if (notDie || !healthBar || IsUnDying() || (lucky && lucky->IsNotLoseHpWhenMissNote())) return;
    healthBar->Decrease(amount, minimum);
    if (amount > 0 && lucky) lucky->GenerateLuckyItem(LuckyItemType::LuckyStar);
}

void Performance::ResetHpReduceWhenMissNote() {
    const float own = mapData->mapDataConfig.Of(LevelController::ins->gameDifficultMode).damageReceivedWhenMissNote;
    tuning.damageReceivedWhenMissNote = own == -1 ? float(GameConfig::HEALTH_DESCREASE_AMOUNT) : own;
}

void Performance::ResetHPReduceWhenPressWrongNote() {
    float own = mapData->mapDataConfig.Of(LevelController::ins->gameDifficultMode).damageReceivedWhenPressWrongNote;
    if (own == -1) own = float(mapData->hpReduceWhenPressWrong);
    tuning.damageReceivedWhenPressWrongNote = own == -1 ? float(GameConfig::HEALTH_DESCREASE_AMOUNT) : own;
}

bool Performance::IsUnDying() const { return musicController->GetCurrentTimePlay() < undyingUntil; }

// ---- notifications

template<class Handlers> static void Tell(const Handlers& handlers, float value) {
    for (const auto& handler : handlers) {
        if (handler && handler->object->IsActiveInTree()) handler->OnGameValueChange(value);
    }
}

void Performance::OnUpdateAccuracy() {
    if (!mapData) return;
    mapData->accuracy = GetAccuracy();
    Tell(mapData->listGameAccuracyChangeHandlers, mapData->accuracy);
}

void Performance::OnUpdateHealthBar() {
    if (!mapData || !healthBar) return;
    const float share = mapData->healthShare = healthBar->Share();
    auto watchers = mapData->listGameHealthChangeHandlers;
    for (auto* own : healthBar->object->GetAllBelow<GameHealthChangeEventHandler>(true)) watchers.push_back(own);
    if (isLevelLoaded) return Tell(watchers, share);
    for (const auto& watcher : watchers) // the value at the start of the song isn't a change
        if (watcher) watcher->lastValue = share;
}

// ---- texts of judgements

const Template* Performance::DefaultJudgementText() const {
    return outfit.comboText ? outfit.comboText.get() : mapData ? mapData->textScoreBonusEffect.get() : nullptr;
}

TextScoreBonusEffect* Performance::SpawnTextScoreBonusEffect(const Template* own) {
    const Template* original = own ? own : DefaultJudgementText();
    if (!original) return nullptr;
    Object* text = Take(TextPool(*original), *original, object); // not on the stage, which moves with the view
    text->SetWorldPosition(BonusTextPlace());
    text->scale = bonusTextScale;
    return text->Get<TextScoreBonusEffect>();
}

GameObjectPool& Performance::TextPool(const Template& text) {
    return PoolOf(bonusTextPools, text.object->Need<TextScoreBonusEffect>().id);
}

void Performance::PrewarmTexts() {
    const Template* text = DefaultJudgementText();
    if (!text) return;
    StartRoutine(TextPool(*text).Preload(text->object.get(), object, PoolSize("", NoteLength::Any, textTime)));
}

int Performance::PoolSize(std::string_view noteTag, NoteLength length, float seconds) const {
    return std::min(GetMaxNoteByTag(musicController->levelData->boxes, noteTag, length, seconds), maxPoolSize);
}

GameObjectPool& Performance::PoolOf(Pools& pools, const std::string& key) {
    auto& pool = pools[key];
    if (!pool) pool = std::make_unique<GameObjectPool>();
    return *pool;
}

// Takes an object from the pool, which grows when it is empty.
Object* Performance::Take(GameObjectPool& pool, const Template& original, Object* parent) {
    if (Object* free = pool.Get(true)) return free;
    pool.CreateInstance(*original.object, parent);
    return pool.Get(false);
}

REGISTER(Performance)

}
