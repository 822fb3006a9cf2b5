#include "game/gameplay/stage/character_gif.h"
#include "engine/base/register.h"
#include "engine/base/service.h"
#include "engine/motion/tween.h"
#include "engine/scene/game.h"
#include "engine/store/resources.h"
#include "game/core/debug_log.h"

namespace turnsong {

REGISTER(CharacterGif)

// ---- loading

void CharacterGif::Wake() {
    Character::Wake();
    if (!characterData) return;
    ApplyData(); // now, because the stage places the singer by its feet, and their position is in the data
    if (const auto known = characterData->poses.lock()) TakePoses(known);
}

Routine CharacterGif::LoadCharacterResource() {
    if (!spriteRenderers.empty()) spriteRenderers[0]->isVisible = false; // until SetTrigger shows one of the new poses
    return Load(this, characterData);
}

Routine CharacterGif::Load(Ref<CharacterGif> singer, std::shared_ptr<CharacterGifData> data) {
    if (!data) co_return;
    const Routine load = LoadGifPoses(data);
    co_yield load;
    if (singer && singer->characterData == data) singer->TakePoses(*load.As<GifPosesPtr>());
}

Routine CharacterGif::RefreshGif() {
    poses = nullptr;
    if (characterData) ApplyData();
    return StartRoutine(LoadCharacterResource());
}

bool CharacterGif::IsLoaded() const { return poses && poses->gifs.contains("Idle"); }

void CharacterGif::TakePoses(GifPosesPtr loaded) {
    poses = std::move(loaded);
    TakeIcons();
    SetTrigger("Idle");
}

// ---- settings from characterData

static Color FromBytes(const std::vector<int>& rgb) {
    const auto part = [&](std::size_t i) { return float(rgb[i] & 255) / 255; };
    return {part(0), part(1), part(2)};
}

void CharacterGif::ApplyData() {
    const CharacterGifData& data = *characterData;
    isBoyfriendTemplate = data.is_boyfriend;
    if (data.scale > 0) characterSelectionScale = data.scale;
    if (data.sing_duration > 0) singDuration = data.sing_duration;
    if (data.miss_colors.size() == 3) colorChangeWhenMiss = FromBytes(data.miss_colors);
    isCustomHealthBarColor = data.healthbar_colors.size() == 3;
    if (isCustomHealthBarColor) healthBarColor = FromBytes(data.healthbar_colors);
    SoundFontClip = The<Resources>().Find<Sound>("Voices/" + data.id);
    SoundFontTextAsset = The<Resources>().Find<TextAsset>("Voices/" + data.id);
    if (data.footPosition.size() == 2 && footTranform) footTranform->position = data.FootPosition();

    const auto& camera = data.camera_position;
    if (camera.size() != 2 || camera[0] == 0 || camera[1] == 0) return;
    if (!focusCameraTranform) focusCameraTranform = object->Child("focus");
    if (focusCameraTranform) focusCameraTranform->position = {camera[0], camera[1]};
}

// A sheet has three faces side by side (winning, normal, losing), two (normal, losing), or one for all purposes.
void CharacterGif::TakeIcons() {
    if (const auto& sheet = poses->icons) {
        const Vec2 size = sheet->size;
        const int faces = size.x >= 3 * size.y ? 3 : size.x >= 2 * size.y ? 2 : 1;
        const float width = std::floor(size.x / float(faces));
        const auto face = [&](int i) { return sheet->Cut({{float(i) * width, 0}, {float(i + 1) * width, size.y}}); };
        iconFull = face(0);
        icon = faces == 3 ? face(1) : iconFull;
        if (faces > 1) iconDie = face(faces - 1);
        iconAnimated = iconDieAnimated = iconFullAnimated = {};
    }
    if (poses->iconDie) iconDie = poses->iconDie;
    PrepareCharacterIcon();
}

// ---- poses

bool CharacterGif::HasTrigger(const std::string& name) const { return characterData && characterData->Find(name); }

void CharacterGif::SetTrigger(const std::string& name) {
    if (!IsLoaded() || spriteRenderers.empty()) return;
    const GifAnimation* pose = characterData->Find(name);
    if (!pose) return DebugLog::LogWarning("Character {} does not have animation {}", characterData->id, name);
    curAnim = name;
    const auto gif = poses->gifs.find(name);
    if (gif == poses->gifs.end()) return; // it couldn't be downloaded

    spriteRenderers[0]->isVisible = true;
    Object& sprite = *spriteRenderers[0]->object;
    sprite.position = {pose->xOffset, pose->yOffset};
    sprite.scale = {pose->scale, pose->scale, 1};
    auto* player = sprite.GetOrAdd<GifPlayer>();
    player->speed = pose->speed * characterData->speed;
    player->Play(gif->second);
}

void CharacterGif::IdleAfter(float seconds) {
    The<Tweens>().Kill(this);
    Delayed(this, seconds, [this] { StopSinging(); }).SetRealTime();
}

void CharacterGif::StopSinging() {
    SetTrigger("Idle");
    Tint(color->Get()); // ends the tint of a miss
}

void CharacterGif::Sing(int direction) {
    if (IsPlayingSpecialAnim()) return;
    Character::Sing(direction);
    IdleAfter(SingTime());
}

void CharacterGif::SingLongStart(int direction) {
    if (IsPlayingSpecialAnim()) return;
    The<Tweens>().Kill(this);
    Character::SingLongStart(direction);
}

void CharacterGif::SingLongEnd(int direction) {
    if (IsPlayingSpecialAnim()) return;
    Character::SingLongEnd(direction);
    if (HasTrigger("SingLongEnd" + std::to_string(GetAnimDirection(direction)))) return IdleAfter(SingTime());
    The<Tweens>().Kill(this);
    StopSinging();
}

void CharacterGif::MissNote(int direction) {
    if (IsPlayingSpecialAnim()) return;
    Character::MissNote(direction);
    const std::string lane = std::to_string(GetAnimDirection(direction));
    if (!HasTrigger("MissNote" + lane)) SetTrigger("Sing" + lane);
    IdleAfter(SingTime());
}

// Beats don't interrupt other poses, which end by themselves.
void CharacterGif::Idle(int bpm) {
    if (IsIdle()) Character::Idle(bpm);
}

void CharacterGif::ShowPose(const std::string& name) {
    if (!HasTrigger(name)) return;
    The<Tweens>().Kill(this);
    SetTrigger(name);
}

// Plays the whole pose, then returns to "Idle".
void CharacterGif::PlayAnimationByName(const std::string& name) {
    if (!IsLoaded() || !poses->gifs.contains(name) || !object->IsActiveInTree()) return;
    The<Tweens>().Kill(this);
    SetTrigger(name);
    const float length = poses->gifs.at(name)->frames.back().end;
    const float speed = characterData->Find(name)->speed * characterData->speed;
    const float seconds = speed > 0 ? length / speed : length;
    BeginSpecialAnim(seconds);
    IdleAfter(seconds);
}

}
