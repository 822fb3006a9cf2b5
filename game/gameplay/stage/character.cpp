#include "game/gameplay/stage/character.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/motion/tween.h"
#include "engine/scene/game.h"
#include "engine/store/resources.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/gameplay/music/music_controller.h"
#include "game/gameplay/stage/piano_sound_controller.h"

namespace turnsong {

constexpr float spareBeats = 0.15f;     // beats between the end of a dance and the next one
constexpr float holdShare = 0.33f;      // share of `singDuration` after which a held note repeats its animation
constexpr float stepWithoutSong = 0.5f; // seconds for a quarter beat when there is no song
constexpr float shortestSpecial = 0.1f; // seconds; so that the dance on the same beat doesn't replace a single pose
constexpr int directions = 8;

void Character::Prepare() {
    if (!animator) animator = object->Get<Animator>();
    if (!color) color = std::make_shared<VeskColor>();
    PrepareCharacterIcon();
    spriteRenderers.clear();
    for (Sprite* sprite : object->GetAllBelow<Sprite>(true)) {
        spriteRenderers.push_back(sprite);
        ColorTo(*sprite, color->Get(), color->time);
    }
    if (!spriteRenderers.empty()) spriteRenderers[0]->SetEnabled(GameConfig::IS_SHOW_CHARACTER > 0);
    if (!poses.empty() || posesFolder.empty()) return;
    Resources& resources = The<Resources>();
    for (const std::string& path : resources.List(posesFolder)) {
        if (auto pose = resources.Find<Picture>(path)) poses.push_back(pose);
    }
    if (poses.empty()) LogWarning("{}: there is no picture in its posesFolder {}", PathOf(*object), posesFolder);
}

// Without a winning icon the normal one is used, and without animated icons the still ones.
void Character::PrepareCharacterIcon() {
    if (!iconFull) iconFull = icon;
    if (iconFullAnimated.empty()) iconFullAnimated = iconAnimated;
    const auto fill = [](Pictures& moving, const std::shared_ptr<Picture>& still) {
        if (moving.empty() && still) moving = {still};
    };
    fill(iconAnimated, icon);
    fill(iconDieAnimated, iconDie);
    fill(iconFullAnimated, iconFull);
}

void Character::LoadMore(Archive& archive) {
    if (posesFolder.empty() || !poses.empty()) return;
    for (const std::string& name : archive.Names()) {
        if (!name.starts_with(posesFolder + "/")) continue;
        if (auto pose = archive.Find<Picture>(name.substr(0, name.rfind('.')))) poses.push_back(pose);
    }
}

Routine Character::LoadCharacterResource() { co_yield NextFrame(); }

bool Character::IsLoaded() const {
    return posesFolder.empty() || !poses.empty() || !The<Resources>().List(posesFolder).empty();
}

// ---- dancing

void Character::Tick(int bpm) {
    if (!color) return; // `color` is still null if the singer was never active
    const int beats = BeatsPerDance();
    const auto& song = MusicController::ins;
    if (!song || (beats > 0 && song->GetBeatIndex() % beats == 0)) Idle(bpm);
}

// A dancer steps to one side and then to the other one, so each step takes half of `danceEveryNumBeats`.
int Character::BeatsPerDance() const {
    return IsDancer() && danceEveryNumBeats > 1 ? danceEveryNumBeats / 2 : danceEveryNumBeats;
}

bool Character::IsDancer() const {
    return animator && animator->ClipOf("danceLeft" + idleSuffix) && animator->ClipOf("danceRight" + idleSuffix);
}

bool Character::IsInIdleState() const {
    const std::string state = animator ? animator->StateName() : "";
    return state == "idle" || state == "Idle" || state == "idle_stop" || state == "idle_stop 0" ||
           state == "idle_stop 1";
}

bool Character::IsIdle() const {
    return IsInIdleState() || curAnim.starts_with("Idle") || curAnim.starts_with("dance");
}

// A dancer that also has an "Idle" animation steps only if its `curAnim` was set to "idle_stop" or to a step, and only
// until it does something else.
bool Character::IsStepping() const {
    const bool began =
        curAnim == "idle_stop" || curAnim == "danceLeft" + idleSuffix || curAnim == "danceRight" + idleSuffix;
    return IsDancer() && (began || !animator->HasTrigger("Idle" + idleSuffix));
}

// Beats don't interrupt "Sing" animations, except "SingLongEnd".
void Character::Idle(int bpm) {
    if (IsPlayingSpecialAnim()) return;
    const bool isSinging = curAnim.starts_with("Sing") && !curAnim.starts_with("SingLongEnd");
    if (isSinging && !IsInIdleState()) return;
    if (IsStepping()) {
        SetTrigger((danced ? "danceLeft" : "danceRight") + idleSuffix);
        danced = !danced;
    } else {
        SetTrigger("Idle" + idleSuffix);
    }
    UpdateAnimationSpeed(bpm);
    Tint(color->Get());
}

// Stretches a dance over the beats until the next one, and the animation of a held note over one beat.
void Character::UpdateAnimationSpeed(int bpm) {
    if (!animator || bpm == curBpm) return;
    curBpm = bpm;
    const float beat = 60.0f / float(bpm);
    const float dance =
        idleClip ? idleClip->Length() : animator->ClipLength(IsDancer() ? "danceLeft" + idleSuffix : "idle");
    const float speed = dance > 0 ? dance * idleSpeedScale / beat : idleSpeedScale;
    if (!animator->HasFloat("IdleSpeed")) DebugLog::Log("Can not find parameter IdleSpeed in {}", object->name);
    animator->SetFloat("IdleSpeed", speed / (float(std::max(BeatsPerDance(), 1)) - spareBeats));
    for (std::size_t i = 0; i < directions; ++i) {
        const std::string number = std::to_string(i);
        const bool isGiven = i < singLongClip.size() && singLongClip[i];
        const float hold = isGiven ? singLongClip[i]->Length() : animator->ClipLength("SingLongStart" + number);
        if (hold > 0) animator->SetFloat("SingLongSpeed" + number, hold / beat);
    }
}

// ---- singing

void Character::Sing(int direction) {
    if (IsPlayingSpecialAnim()) return;
    isSingingLong = false;
    SetPose("Sing", direction);
    Tint(color->Get());
}

void Character::SingLongStart(int direction) {
    if (IsPlayingSpecialAnim()) return;
    ResetPoses({"SingLongStart", "SingLongEnd"});
    isSingingLong = true;
    singLongDirection = direction;
    singLongTimer = 0;
    SetPose("SingLongStart", direction);
    Tint(color->Get());
}

void Character::SingLongEnd(int direction) {
    if (IsPlayingSpecialAnim()) return;
    ResetPoses({"SingLongStart", "SingLongEnd"});
    isSingingLong = false;
    SetPose("SingLongEnd", direction);
}

void Character::LetGo() {
    if (isSingingLong) SingLongEnd(singLongDirection);
}

// The tint of a miss stays until the singer sings or dances again.
void Character::MissNote(int direction) {
    if (IsPlayingSpecialAnim()) return;
    isSingingLong = false;
    SetTrigger("MissNote" + std::to_string(GetAnimDirection(direction)));
    Tint(colorChangeWhenMiss.WithAlpha(color->a));
}

// Ends the current note and animation, so that they don't continue when the singer is shown again.
void Character::Disable() {
    specialAnimationEnd = 0;
    isSingingLong = false;
}

void Character::Step() {
    if (!isSingingLong) return;
    singLongTimer += float(object->game->clock.delta);
    const float singTime = SingTime();
    if (singLongTimer <= singTime) return;
    SingLongStart(singLongDirection);
    cachedSingTime = singTime; // later repetitions keep this pace, even if the song's tempo changes
}

float Character::SingTime() const {
    if (cachedSingTime > 0) return cachedSingTime;
    const auto& song = MusicController::ins;
    return singDuration * holdShare * (song ? song->stepCrochet() : stepWithoutSong);
}

void Character::PlayAnimationByName(const std::string& name) {
    if (!animator || !object->IsActiveInTree()) return;
    const AnimationClip* clip = animator->ClipOf(name);
    if (!clip) return DebugLog::LogWarning("{} has no animation {}", PathOf(*object), name);
    BeginSpecialAnim(clip->Length()); // 0 for a single pose
    ResetPoses({"Sing", "SingLongStart", "SingLongEnd", "MissNote"});
    animator->ResetTrigger("Idle" + idleSuffix);
    animator->Play(name);
    curAnim = name;
}

void Character::BeginSpecialAnim(float seconds) {
    isSingingLong = false;
    specialAnimationEnd = object->game->clock.game + std::max(seconds, shortestSpecial);
}

void Character::ShowPose(const std::string& name) {
    const auto nameOf = [](const auto& pose) { return std::string_view(pose->name).substr(pose->name.rfind('/') + 1); };
    const auto found = std::ranges::find(poses, name, nameOf);
    if (found != poses.end() && !spriteRenderers.empty()) spriteRenderers[0]->picture = *found;
}

bool Character::IsPlayingSpecialAnim() const { return object->game->clock.game < specialAnimationEnd; }

// ---- the animator

void Character::ChangeAnimator(std::shared_ptr<AnimationController> moves) {
    animator->SetController(std::move(moves));
    curBpm = 0; // so that the next beat adapts the speed of the new clips
}

int Character::GetAnimDirection(int direction) const {
    if (!isSwapCharacter) return direction;
    return direction % 4 == 0 ? direction + 3 : direction % 4 == 3 ? direction - 3 : direction;
}

void Character::SetPose(const std::string& pose, int direction) {
    const std::string trigger = pose + std::to_string(GetAnimDirection(direction));
    const bool isKnown = direction < 4 || HasTrigger(trigger);
    SetTrigger(isKnown ? trigger : pose + std::to_string(GetAnimDirection(direction % 4)));
}

bool Character::HasTrigger(const std::string& name) const { return animator && animator->HasTrigger(name); }

void Character::SetTrigger(const std::string& name) {
    if (!HasTrigger(name)) return;
    animator->SetTrigger(name);
    curAnim = name;
}

void Character::ResetPoses(std::initializer_list<const char*> names) {
    if (!animator) return;
    for (const char* name : names)
        for (int i = 0; i < directions; ++i) animator->ResetTrigger(name + std::to_string(i));
}

// ---- looks

void Character::Tint(Color tint) {
    for (const auto& sprite : spriteRenderers) sprite->color = tint;
}

float Character::GetAlpha() const { return spriteRenderers.empty() ? 1 : spriteRenderers[0]->color.a; }

void Character::SetAlpha(float alpha) {
    for (const auto& sprite : spriteRenderers) sprite->color.a = alpha;
}

int Character::GetSortingOrder() const {
    if (spriteRenderers.empty()) return 0;
    const auto orderOf = [](const Ref<Sprite>& sprite) { return sprite->sortingOrder; };
    return (*std::ranges::min_element(spriteRenderers, {}, orderOf))->sortingOrder;
}

void Character::SetSortingOrder(int order) {
    const int change = order - GetSortingOrder();
    for (const auto& sprite : spriteRenderers) sprite->sortingOrder += change;
}

// ---- places

Vec3 Character::GetCenterPosition() const {
    return spriteRenderers.empty() ? object->WorldPosition() : Vec3(spriteRenderers[0]->WorldBounds().Center());
}

Vec3 Character::GetTopPosition() const {
    const float height = spriteRenderers.empty() ? 0 : spriteRenderers[0]->WorldBounds().Size().y;
    return GetCenterPosition() + Vec3(0, height / 2);
}

Vec3 Character::GetFootPosition() const {
    return footTranform ? footTranform->WorldPosition() : object->WorldPosition();
}

void Character::SetPosition(Vec3 foot) { object->SetWorldPosition(object->WorldPosition() + foot - GetFootPosition()); }

void Character::ResetSpritePosition() {
    if (!spriteRenderers.empty()) spriteRenderers[0]->object->position = {};
}

void Character::SetSwapDirection(CharacterType side) {
    isSwapCharacter = side == CharacterType::Boyfriend ? !isBoyfriendTemplate
                                                       : side == CharacterType::Opponent && isBoyfriendTemplate;
}

// ---- voice and tags

bool Character::IsVoiceEnabled() const {
    if (!HasVoiceData() || (SoundFontData && SoundFontData->Items.empty())) return false;
    return isVoiceForced || (characterResource && CharacterResource::IsVoiceEnabled(characterResource->id));
}

void Character::InitSoundFont(const LevelData& sung, bool isForced) {
    if (!HasVoiceData()) return;
    isVoiceForced = isForced;
    SoundFontData = std::make_shared<turnsong::SoundFontData>(*SoundFontClip, *SoundFontTextAsset, soundFontSampleRate);
    SoundFontData->SetKeyOffset(sung);
}

void Character::SingTone(const BoxBaseData& note) {
    PianoSoundController::Instance().PlaySound(note, this, note.note_id % 4);
}

bool Character::Answers(const std::string& noteTag) const {
    return tag == noteTag || std::ranges::find(tags, noteTag) != tags.end();
}

std::string Character::GetCharacterName(const std::string& text) { return ToLower(std::string(Trim(text))); }

CharacterType Character::GetCharacterType(const std::string& text) {
    const std::string name = GetCharacterName(text);
    if (name == "gf" || name == "girlfriend") return CharacterType::Girlfriend;
    if (name == "dad" || name == "opponent") return CharacterType::Opponent;
    return CharacterType(ReadInteger(name).value_or(int(CharacterType::Boyfriend)));
}

REGISTER(Character)

}
