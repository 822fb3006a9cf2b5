#include "game/gameplay/cues/animation_tool.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/gameplay/cues/text_game_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/run/health_displays.h"
#include "game/gameplay/run/pre_game_over_controller.h"
#include "game/progression/activity/game_activity_center.h"
#include "game/sound/audio_manager2.h"

namespace turnsong {

constexpr int maxScore = 1'000'000'000;

static Ref<GameController>& run = GameController::THIS;

static MapData* Stage() { return run && run->mapData ? run->mapData.Get() : nullptr; }
static HealthBar* Bar() { return run && run->healthBar ? run->healthBar.Get() : nullptr; }
static bool IsSwapped() { return LevelController::ins && LevelController::ins->isSwapCharacter; }

// The singer at this place, whichever part the player sings.
static Character* SingerAt(CharacterType place) { return Stage() ? Stage()->At(place).main.Get() : nullptr; }

// ---- arguments

void AnimationTool::Complain(const char* action, const std::string& text) const {
    LogWarning("{}: {} can't read \"{}\"", PathOf(*object), action, text);
}

static std::optional<std::vector<float>> ReadNumbers(std::string_view text) {
    std::vector<float> numbers;
    for (const auto part : Split(text, ",")) {
        const auto number = ReadNumber(part);
        if (!number) return {};
        numbers.push_back(float(*number));
    }
    return numbers;
}

template<class F>
void AnimationTool::WithTwo(const char* action, const std::string& text, F act, bool isExactlyTwo) const {
    if (!run) return;
    const auto parts = Split(text, ":");
    const auto one = parts.empty() ? std::nullopt : ReadNumber(parts[0]);
    const auto two = parts.size() < 2 ? std::nullopt : ReadNumber(parts[1]);
    if (!one || !two || (isExactlyTwo && parts.size() > 2)) return Complain(action, text);
    act(float(*one), float(*two));
}

// ---- the view

// The same angle as `to`, in degrees, but at most half a turn away from `from`
static float Nearest(float to, float from) { return from + std::remainder(to - from, 360.0f); }

void AnimationTool::SetMainCamZoom46(Argument how) {
    if (const auto* text = std::get_if<std::string>(&how))
        return WithTwo("SetMainCamZoom46", *text, [](float size, float time) { run->SetMainCamZoom46(size, time); });
    const auto* link = std::get_if<Link>(&how);
    const auto* carrier = link ? dynamic_cast<Object*>(link->thingId.Find()) : nullptr;
    if (!carrier || !run || !run->mainCamera) return;
    Camera& camera = *run->mainCamera;
    const float seconds = carrier->scale.z;
    MoveLocal(*camera.object, carrier->position, seconds);
    const Vec3 from = camera.object->rotation, to = carrier->rotation;
    RotateTo(*camera.object, {Nearest(to.x, from.x), Nearest(to.y, from.y), Nearest(to.z, from.z)}, seconds);
    ChangeTo(&camera, camera.size, carrier->scale.y, seconds);
}

void AnimationTool::SetCameraZoom(std::string text) {
    WithTwo("SetCameraZoom", text, [](float zoom, float seconds) { run->SetCameraZoom(zoom, seconds); }, true);
}

void AnimationTool::SetMapZoom(std::string text) {
    WithTwo("SetMapZoom", text, [](float zoom, float seconds) { run->SetMapZoom(zoom, seconds); });
}

void AnimationTool::FocusCharacter(int who) {
    constexpr CharacterType places[] = {CharacterType::Girlfriend, CharacterType::Boyfriend, CharacterType::Opponent};
    if (Stage()) run->FocusCharacter(SingerAt(places[who == 0 || who == 1 ? who : 2]));
}

void AnimationTool::LockFocusCharacter() {
    if (run) run->LockFocusCharacter();
}

void AnimationTool::UnlockFocusCharacter() {
    if (run) run->UnlockFocusCharacter();
}

void AnimationTool::FocusSceneObject(Ref<Object> seen) {
    if (run) run->FocusObject(seen.Get());
}

void AnimationTool::UnFocusSceneObjectIn(float seconds) {
    if (run) run->SetTimeCameraFocusObject(seconds);
}

void AnimationTool::Shake(const std::string& text, const char* action, bool position, bool rotation, bool scale) const {
    const auto parts = Split(text, ":");
    if (parts.size() < 2) return Complain(action, text);
    if (run) run->ScreenShake(std::string(parts[0]), std::string(parts[1]), position, rotation, scale);
}

void AnimationTool::ScreenShakePosition(std::string text) { Shake(text, "ScreenShakePosition", true, false, false); }
void AnimationTool::ScreenShakeRotation(std::string text) { Shake(text, "ScreenShakeRotation", false, true, false); }
void AnimationTool::ScreenShakeScale(std::string text) { Shake(text, "ScreenShakeScale", false, false, true); }

// ---- how fast notes travel

void AnimationTool::AddScrollSpeed(std::string text) {
    WithTwo("AddScrollSpeed", text, [](float more, float seconds) { run->AddScrollSpeed(more, seconds); });
}

void AnimationTool::ChangeScrollSpeed(std::string text) {
    WithTwo("ChangeScrollSpeed", text, [](float factor, float seconds) { run->ChangeScrollSpeed(factor, seconds); });
}

// ---- health

static bool MayChangeHealth() { return Bar() && !TheLevel().IsIgnoreHealthChangeFromTool(); }

// "Bf" is the singer at the player's place. If the player sings the opponent's part, they lose what this singer gains.
void AnimationTool::ChangeBf(float amount, bool isScaled, bool hasFloor) {
    if (!MayChangeHealth() || !Stage()) return;
    float gain = IsSwapped() ? -amount : amount;
    if (isScaled && gain < 0) gain *= run->tuning.bfDamageReceivedRatio;
    run->DecreaseHP(-gain, hasFloor ? Stage()->minHPRemainWhenEnemyDamage : -1);
    if (const auto& last = PreGameOverController::ins) last->gameOverReason = GameOverReason::NONE;
}

void AnimationTool::ChangeBfHealthPercent(float factor) {
    if (Bar()) ChangeBf(Bar()->currentHealth * factor, false, false);
}

void AnimationTool::ChangeBfHealthPercentHasMinHp(float factor) {
    if (Bar()) ChangeBf(Bar()->currentHealth * factor, false, true);
}

void AnimationTool::ChangeMainPlayerHealth(Argument amount) {
    if (!MayChangeHealth()) return;
    const float loss = run->tuning.bfDamageReceivedRatio;
    if (const auto* whole = std::get_if<int>(&amount))
        run->DecreaseHP(-std::trunc(float(*whole) * (*whole < 0 ? loss : 1)), -1);
    if (const auto* number = std::get_if<float>(&amount)) run->DecreaseHP(-*number * (*number < 0 ? loss : 1), -1);
}

void AnimationTool::ChangeMainPlayerHealthPercent(float factor) {
    if (Bar()) SetPlayerHealth(Bar()->currentHealth * factor);
}

void AnimationTool::SetPlayerHealth(float health) {
    if (Bar()) Bar()->SetPlayerHealth(health);
}

void AnimationTool::SetPlayerMaxHealth(float health) {
    if (Bar()) Bar()->SetMaxHealth(health);
}

void AnimationTool::SetPlayerHealth2(int health) {
    if (PlayerHealth2::ins) PlayerHealth2::ins->SetHP(health);
}

void AnimationTool::ChangePlayerHealth2(int amount) {
    if (PlayerHealth2::ins) PlayerHealth2::ins->Change(amount);
}

// ---- what costs health, and what heals

void AnimationTool::ChangeEnemyDamage(float amount) {
    if (Stage()) Stage()->enemyDamage = amount;
}

void AnimationTool::ChangeMinHPRemainWhenEnemyDamage(int health) {
    if (Stage()) Stage()->minHPRemainWhenEnemyDamage = health;
}

void AnimationTool::ChangeHPReduceWhenMissNote(float amount) {
    if (run) run->tuning.damageReceivedWhenMissNote = amount;
}

void AnimationTool::ResetHPReduceWhenMissNote() {
    if (Stage()) run->ResetHpReduceWhenMissNote();
}

void AnimationTool::ChangeHPReduceWhenPressWrongNote(float amount) {
    if (run) run->tuning.damageReceivedWhenPressWrongNote = amount;
}

void AnimationTool::ResetHPReduceWhenPressWrongNote() {
    if (Stage()) run->ResetHPReduceWhenPressWrongNote();
}

void AnimationTool::ChangeHpBonusByLongNoteRatio(float ratio) {
    if (run) run->hpBonusByLongNoteRatio = ratio;
}

void AnimationTool::ResetHpBonusByLongNoteRatio() {
    ChangeHpBonusByLongNoteRatio(GameConfig::HP_BONUS_BY_LONG_NOTE_RATIO);
}

void AnimationTool::ChangeHealthIncreaseRatio(float ratio) {
    if (Bar()) Bar()->healthIncreaseRatio = ratio;
}

void AnimationTool::ResetHealthIncreaseRatio() {
    if (Bar()) Bar()->ResetHealthIncreaseRatio();
}

// ---- who sings, and with what notes

void AnimationTool::ChangeSinger(CharacterType place, const Argument& singer, const char* action) {
    if (!Stage()) return;
    const auto* link = std::get_if<Link>(&singer);
    auto* next = link ? dynamic_cast<Object*>(link->thingId.Find()) : nullptr;
    const auto* path = std::get_if<std::string>(&singer);
    if (path) next = Stage()->object->Child(*path);
    if (next) Stage()->ChangeCharacterInMap(place, next);
    else if (path) Complain(action, *path);
}

void AnimationTool::ChangeMyPlayerInMap(Argument singer) {
    ChangeSinger(CharacterType::Boyfriend, singer, "ChangeMyPlayerInMap");
}

void AnimationTool::ChangeOpPlayerInMap(Argument singer) {
    ChangeSinger(CharacterType::Opponent, singer, "ChangeOpPlayerInMap");
}

void AnimationTool::ChangeGirlFriendInMap(Ref<Object> singer) {
    ChangeSinger(CharacterType::Girlfriend, singer, "ChangeGirlFriendInMap");
}

static void ChangeMoves(CharacterType place, std::shared_ptr<AnimationController> moves, const char* line) {
    DebugLog::Log("{}", line);
    if (Character* singer = SingerAt(place)) singer->ChangeAnimator(std::move(moves));
}

void AnimationTool::ChangeMyPlayer(std::shared_ptr<AnimationController> moves) {
    ChangeMoves(CharacterType::Boyfriend, std::move(moves), "Change my player");
}

void AnimationTool::ChangeOpponentPlayer(std::shared_ptr<AnimationController> moves) {
    ChangeMoves(CharacterType::Opponent, std::move(moves), "ChangeOpponentPlayer");
}

void AnimationTool::ChangeGirlfriendPlayer(std::shared_ptr<AnimationController> moves) {
    ChangeMoves(CharacterType::Girlfriend, std::move(moves), "ChangeGirlfriendPlayer");
}

void AnimationTool::ChangeTextScoreBonusEffect_48(std::shared_ptr<Template> text) {
    if (text && !HasComponent(*text, "TextScoreBonusEffect")) return;
    if (!Stage()) return;
    Stage()->textScoreBonusEffect = std::move(text);
    run->outfit.comboText = nullptr; // otherwise, the texts that the player has chosen would still be shown
}

void AnimationTool::ChangeCustomGameOver(Ref<Object> animated) {
    if (Stage()) Stage()->animCustomGameOver = animated ? animated->Get<Animator>() : nullptr;
}

void AnimationTool::ChangeTapArea(std::shared_ptr<Template> receptors) {
    if (run && receptors) run->ChangeTapArea(*receptors);
}

// The new rules replace those that were added earlier for the same notes.
static void MergeNoteMapping(const NoteMappingData& from, NoteMappingData& into) {
    std::erase_if(into.listRuntime, [&](const NoteMappingItem& old) {
        return std::ranges::any_of(from.list, [&](const NoteMappingItem& next) {
            return next.id == old.id && next.tag == old.tag && next.noteType == old.noteType;
        });
    });
    into.listRuntime.insert(into.listRuntime.end(), from.list.begin(), from.list.end());
}

void AnimationTool::MappingNote(std::shared_ptr<NoteMappingData> rules) {
    if (!rules || !Stage() || run->isUseCustomMap || !Stage()->noteMappingData) return;
    MergeNoteMapping(*rules, *Stage()->noteMappingData);
    if (run->musicController && run->musicController->levelData) run->musicController->levelData->ProcessData();
}

// ---- score and story

void AnimationTool::AddGameScore(Argument amount) {
    if (!run) return;
    double score = run->score;
    if (const auto* whole = std::get_if<int>(&amount)) score += *whole;
    else if (const auto* factor = std::get_if<float>(&amount)) score *= double(*factor);
    else return LogWarning("{}: AddGameScore needs a number", PathOf(*object));
    run->updateScore(int(std::clamp(score, -double(maxScore), double(maxScore))));
}

void AnimationTool::NextLevel() {
    if (run) run->NextLevel();
}

void AnimationTool::GoToHome() {
    if (run) run->GoToHome();
}

void AnimationTool::UnlockWeekStoryMode(std::string weekId) {
    PlayerDataStore::SetWeekUnlocked(GameMode::StoryMode, weekId, 1);
}

void AnimationTool::UnlockWeekStoryModeNoteUp(std::string weekId) {
    PlayerDataStore::SetWeekUnlocked(GameMode::StoryModeNoteUp, weekId, 1);
}

void AnimationTool::ChangeListSongWeekStoryMode(std::string weekAndSongs) {
    const auto& level = LevelController::ins;
    if (!level || !level->IsStoryMode()) return;
    level->ChangeListSongWeek(std::move(weekAndSongs));
    level->needUpdateListSong = true;
}

// ---- sound, achievements, letters

void AnimationTool::PlaySound(std::shared_ptr<Sound> clip) {
    if (!clip) return LogWarning("{}: PlaySound needs a sound, {}", PathOf(*object), R"({"Sound": "path"})");
    AudioManager2::Instance().PlaySFX(std::move(clip));
}

void AnimationTool::PlayBGMusic(std::shared_ptr<Sound> clip) {
    if (clip) AudioManager2::Instance().PlayBGMusic(std::move(clip));
    else AudioManager2::Instance().StopBGM();
}

void AnimationTool::FireActionEvent(std::shared_ptr<ActionEvent> event) {
    if (event) GameActivityCenter::Instance().PushActivity(std::make_shared<ActionEventActivity>(std::move(event)));
}

void AnimationTool::ShowTextGameController(int maxSeconds) {
    if (TextGameController::ins) TextGameController::ins->Play(maxSeconds);
}

// ---- random position and rotation of the tool's object

bool AnimationTool::DrawBetween(const char* action, const std::string& corners, Vec3& drawn) const {
    const auto parts = Split(corners, ":");
    const auto one = parts.size() < 2 ? std::nullopt : ReadNumbers(parts[0]);
    const auto two = parts.size() < 2 ? std::nullopt : ReadNumbers(parts[1]);
    if (!one || !two || one->size() < 3 || two->size() < 3) {
        Complain(action, corners);
        return false;
    }
    const auto between = [&](std::size_t axis) { return The<Random>().Range((*one)[axis], (*two)[axis]); };
    drawn.x = between(0);
    drawn.y = between(1);
    drawn.z = between(2);
    return true;
}

void AnimationTool::RandomPosition(std::string corners) {
    if (Vec3 place; DrawBetween("RandomPosition", corners, place)) object->SetWorldPosition(place);
}

void AnimationTool::RandomRotation(std::string corners) {
    Vec3 turn;
    if (!DrawBetween("RandomRotation", corners, turn)) return;
    for (const Object* above = object->parent; above; above = above->parent) turn = turn - above->rotation;
    RotateTo(*object, turn, 0);
}

REGISTER(AnimationTool)

}
