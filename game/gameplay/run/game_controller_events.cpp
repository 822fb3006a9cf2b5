// What a song's events do on the stage.
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/catalogue/level_controller.h"
#include "game/core/debug_log.h"
#include "game/gameplay/events/data_event_handler.h"
#include "game/gameplay/events/event_handler.h"
#include "game/gameplay/run/game_controller.h"
#include "game/ui/sceneflow/setting_controller.h"

namespace turnsong {

using Vesk::NoteEventItem;
using Vesk::NoteEventTriggerType;

static float Number(const std::string& text, float otherwise) {
    return float(ReadNumber(Trim(text)).value_or(otherwise));
}

void GameController::HandleEvent(const NoteEventItem& event) {
    const bool isFlash =
        event.noteTag.find("Flash") != std::string::npos || event.noteTag.find("flash") != std::string::npos;
    if (!isFlash || SettingController::IsShowNoteSplash()) event.onTrigger.Invoke();

    const std::string& one = event.mappingEventData1;
    const std::string& two = event.mappingEventData2;
    const float beat = musicController->timePerBeat;
    switch (event.triggerType) {
    case NoteEventTriggerType::Add_Camera_Zoom:
        return AddCameraZoom(Number(one, 0.015f), beat, Number(event.mappingEventData3, 0));
    case NoteEventTriggerType::Set_Cam_Zoom: return SetCameraZoom(Number(one, 1), Number(two, beat));
    case NoteEventTriggerType::Add_Map_Zoom: {
        const float back = Number(two, 0.03f);
        return SetMapZoom(Number(one, 0.015f) - back / (back + 1), beat);
    }
    case NoteEventTriggerType::Screen_Shake: {
        const auto& song = DataEventHandler::ins;
        return ScreenShake(one, two, !song || song->isShakePostion, song && song->isShakeRotation,
                           song && song->isShakeScale);
    }
    case NoteEventTriggerType::Change_Scroll_Speed: return ChangeScrollSpeed(Number(one, 1), Number(two, 0));
    case NoteEventTriggerType::Play_Animation: return PlayAnimationOf(Character::GetCharacterType(two), one);
    case NoteEventTriggerType::Change_Character:
        return ChangeCharacter(Character::GetCharacterType(one), Character::GetCharacterName(two));
    default: return;
    }
}

// Charts call singers by their places on the stage, whichever part the player has taken.
static bool IsPlayedByMe(CharacterType place) {
    return (place == CharacterType::Boyfriend) != LevelController::ins->isSwapCharacter;
}

void GameController::PlayAnimationOf(CharacterType place, const std::string& animation) {
    if (!mapData) return;
    const Ref<Character>& singer = place == CharacterType::Girlfriend ? mapData->girlFriendPlayer
                                   : IsPlayedByMe(place)              ? mapData->myPlayer
                                                                      : mapData->opPlayer;
    if (singer) singer->PlayAnimationByName(animation);
    else DebugLog::LogWarning("Can not find character to play animation");
}

// Another singer of the side steps in for the one that is seen.
void GameController::ChangeCharacter(CharacterType place, const std::string& name) {
    if (!mapData) return;
    const bool isCompanion = place == CharacterType::Girlfriend, isMine = IsPlayedByMe(place);
    const Ref<Character> shown = isCompanion ? mapData->girlFriendPlayer
                                 : isMine    ? mapData->myPlayer
                                             : mapData->opPlayer;
    auto& others = isCompanion ? mapData->girlFriendPlayers
                   : isMine    ? mapData->myPlayers
                               : mapData->opPlayers;
    const auto isCalledSo = [&](const Ref<Character>& one) {
        return one && Character::GetCharacterName(one->object->name) == name;
    };
    if (!shown || isCalledSo(shown)) return;
    if (std::ranges::find(others, shown) == others.end()) others.push_back(shown);
    const auto found = std::ranges::find_if(others, isCalledSo);
    if (found == others.end()) return DebugLog::Log("Can not find character name {}", name);

    const Ref<Character> next = *found;
    next->object->SetActive(true);
    next->SetAlpha(shown->GetAlpha());
    shown->object->SetActive(false);
    if (isCompanion) mapData->ChangeGirlfriendInMap(next->object);
    else if (place == CharacterType::Boyfriend) mapData->ChangeMyPlayerInMap(next->object);
    else mapData->ChangeOpPlayerInMap(next->object);
}

void GameController::IgnoreNoteEventsGeneration() {
    if (!Vesk::EventHandler::ins) return;
    for (NoteEventItem& event : Vesk::EventHandler::ins->noteEvents) {
        const bool isOfNotes = event.eventType == Vesk::NoteEventType::TOUCHED_NOTE ||
                               event.eventType == Vesk::NoteEventType::MISS_NOTE;
        if (!isOfNotes) continue;
        event.eventType = Vesk::NoteEventType::NONE;
        event.ignoreGenerateNote = true;
    }
}

}
