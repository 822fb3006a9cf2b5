#include "game/gameplay/stage/map_data.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "game/core/debug_log.h"
#include "game/gameplay/music/music_controller.h"
#include "game/gameplay/stage/data_event_handler.h"
#include "game/gameplay/stage/stage_triggers.h"
#include "game/gameplay/stage/sub_character.h"

namespace turnsong {

// Objects with this tag are drawn over the notes.
constexpr const char* ownLayerTag = "LayerSkip";

static void PutOnLayer(Object& object, int layer) {
    if (object.tag == ownLayerTag) return;
    object.layer = layer;
    for (const auto& child : object.children) PutOnLayer(*child, layer);
}

void MapData::Wake() {
    if (introAsset) introAsset->object->tag = ownLayerTag;
    if (animCustomGameOver) animCustomGameOver->object->tag = ownLayerTag;
    PutOnLayer(*object, LayerNamed("Map"));
    if (videoPlayer) videoPlayer->playsAtOnce = false; // it waits for the music
    for (auto* part : object->GetAllBelow<WorldObjectPositionController>(true)) part->RememberStart();
}

void MapData::Start() {
    if (noteMappingData) noteMappingData->listRuntime.clear();
    for (auto handler : object->GetAllBelow<GameAccuracyHandler>(true))
        listGameAccuracyChangeHandlers.push_back(handler);
    for (auto handler : object->GetAllBelow<GameHealthChangeEventHandler>(true))
        listGameHealthChangeHandlers.push_back(handler);
}

// ---- who sings

MapData::Characters MapData::Singers(const Characters& side, const Ref<Character>& main, const std::string& tag) {
    Characters found;
    for (const auto& one : side) {
        if (!tag.empty() && one && one->object->IsActiveInTree() && one->Answers(tag)) found.push_back(one);
    }
    if (found.empty() && main) found.push_back(main);
    return found;
}

bool MapData::IsOfCompanion(const BoxBaseData& note) const {
    return isUseGfSection && note.gfSection && girlFriendPlayer && girlFriendPlayer->object->IsActive();
}

MapData::Characters MapData::GetSingers(const BoxBaseData& note, bool isOpponent) const {
    if (IsOfCompanion(note)) return GetGirlFriendPlayer(note.note_tag);
    return isOpponent ? GetOpPlayer(note.note_tag) : GetMyPlayer(note.note_tag);
}

MapData::Characters MapData::GetPlayers(const BoxBaseData& note, bool isOpponent) {
    Characters singers = GetSingers(note, isOpponent);
    if (!singers.empty() && !IsOfCompanion(note)) (isOpponent ? currentOpPlayer : currentMyPlayer) = singers[0];
    if (note.isMainNote) return singers;
    std::erase_if(singers, [](const auto& singer) { return !singer->HasGhost(); });
    for (auto& singer : singers) singer = &SubCharacter::Of(*singer);
    return singers;
}

MapData::Side MapData::At(CharacterType place) {
    if (place == CharacterType::Girlfriend) return {girlFriendPlayer, girlFriendPlayers, girlFriendPlayer};
    const bool isMine = (place == CharacterType::Boyfriend) != isSwapped;
    return isMine ? Side{myPlayer, myPlayers, currentMyPlayer} : Side{opPlayer, opPlayers, currentOpPlayer};
}

std::vector<Object*> MapData::Dancers() const {
    std::vector<Object*> dancers{object};
    const auto add = [&](const Ref<Character>& one) {
        if (one) dancers.push_back(one->object);
    };
    for (const auto& main : {myPlayer, opPlayer, girlFriendPlayer}) add(main);
    for (const auto& side : {myPlayers, opPlayers, girlFriendPlayers}) std::ranges::for_each(side, add);
    for (const auto& prop : listTick)
        if (prop) dancers.push_back(prop.Get());
    return dancers;
}

// ---- other singers

void MapData::SwapCharacter() {
    const auto turn = [](const Ref<Character>& main, const Characters& side, CharacterType place) {
        if (main) main->SetSwapDirection(place);
        for (const auto& one : side)
            if (one) one->SetSwapDirection(place);
    };
    turn(myPlayer, myPlayers, CharacterType::Boyfriend);
    turn(opPlayer, opPlayers, CharacterType::Opponent);
    std::swap(myPlayer, opPlayer);
    std::swap(myPlayers, opPlayers);
    currentMyPlayer = currentOpPlayer = nullptr;
    isSwapped = !isSwapped;
}

// The scale of a character that replaces another. It is mirrored if it was drawn for the other side.
static Vec3 ScaleInPlaceOf(const Character& old, const Character& next) {
    const float ratio = next.characterSelectionScale / old.characterSelectionScale;
    const float mirror = next.isBoyfriendTemplate == old.isBoyfriendTemplate ? 1 : -1;
    return {old.object->scale.x * ratio * mirror, old.object->scale.y * ratio, 1};
}

void MapData::ReplaceSinger(CharacterType place, Character& next) {
    const Side side = At(place);
    const Ref<Character> old = side.main;
    if (!old) return next.object->Destroy();
    next.object->SetParent(old->object->parent, false);
    next.object->SetActive(true); // so that Wake finds its sprites
    next.object->name = old->object->name;
    next.object->scale = ScaleInPlaceOf(*old, next);
    next.object->SetIndex(old->object->Index());
    PutOnLayer(*next.object, old->object->layer);
    next.SetPosition(old->GetFootPosition());
    next.SetSortingOrder(old->GetSortingOrder());
    next.SetSwapDirection(place);
    next.object->SetActive(old->object->IsActive());

    TakeOverLinks(*object->parent, *old->object, *next.object);
    if (std::ranges::find(side.others, &next) == side.others.end()) side.others.push_back(&next);
    old->object->DestroyNow();
}

// The template can name one of the two singers as the companion, too.
bool MapData::HasOwnCompanion() const {
    return girlFriendPlayer && girlFriendPlayer != myPlayer && girlFriendPlayer != opPlayer;
}

void MapData::ShowCompanion() {
    if (!HasOwnCompanion()) return;
    const auto isSame = [&](const Ref<Character>& singer) {
        return singer && !singer->posesFolder.empty() && singer->posesFolder == girlFriendPlayer->posesFolder;
    };
    girlFriendPlayer->object->SetActive(!isSame(myPlayer) && !isSame(opPlayer));
}

static void Bring(const Ref<Object>& part, Object& stage) {
    if (!part) return;
    part->SetParent(&stage);
    PutOnLayer(*part, stage.layer);
}

void MapData::TakeSingersAndEvents(MapData& own) {
    for (const auto words : {&MapData::listStartAnimation, &MapData::listEndAnimation, &MapData::listLoseAnimation}) {
        for (const auto& others : this->*words)
            if (others) others->Destroy();
        this->*words = own.*words;
        for (const auto& one : this->*words) Bring(one, *object);
    }
    if (!own.HasOwnCompanion()) own.girlFriendPlayer = nullptr;
    for (const CharacterType place : places)
        if (Character* singer = own.At(place).main.Get()) ReplaceSinger(place, *singer);
    if (auto* others = object->GetBelow<DataEventHandler>(true)) others->DestroyNow();
    const auto* events = own.object->GetBelow<DataEventHandler>(true);
    if (!events) return;
    CopyFields(*events, *object->Add<DataEventHandler>());
    // When a note appears, an event can show an object that explains this kind of note. Takes these objects, too.
    for (const Vesk::NoteEventItem& event : events->listNoteEvents) {
        if (event.eventType != Vesk::NoteEventType::GENERATE_NOTE) continue;
        for (const Call& call : event.onTrigger.calls)
            if (call.target && call.target->object->GetAbove<MapData>() == &own) Bring(call.target->object, *object);
    }
}

void MapData::ChangeCharacterInMap(CharacterType place, Ref<Object> object) {
    static constexpr const char* changes[] = {"ChangeMyPlayerInMap", "ChangeOpPlayerInMap", "ChangeGirlfriendInMap"};
    if (!object || !MusicController::ins) return;
    DebugLog::Log("{} {}", changes[int(place)], object->name);
    Character* singer = object->Get<Character>();
    if (!singer) return LogWarning("Doi nhan vat khong thanh cong - kiem tra lai - null (no such singer)");
    if (!singer->color) singer->Prepare(); // its Wake hasn't run yet if it was always hidden
    const Side side = At(place);
    if (side.main) side.main->ResetSpritePosition();
    side.main = side.current = singer;
    MusicController::ins->Add(object.Get());
    onSingerChanged.Invoke();
}

REGISTER(Food)
REGISTER(MapData)

}
