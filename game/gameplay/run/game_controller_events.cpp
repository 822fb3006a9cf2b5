// What a song's events do on the stage.
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/language.h"
#include "game/core/setting_controller.h"
#include "game/gameplay/run/game_controller.h"
#include "game/gameplay/stage/data_event_handler.h"
#include "game/gameplay/stage/event_handler.h"
#include "game/ui/widgets/text_animation.h"

namespace turnsong {

using Vesk::NoteEventItem;
using Vesk::NoteEventTriggerType;

void GameController::HandleEvent(const NoteEventItem& event) {
    const bool isFlash =
        event.noteTag.find("Flash") != std::string::npos || event.noteTag.find("flash") != std::string::npos;
    if (!isFlash || SettingController::IsShowNoteSplash()) event.onTrigger.Invoke();

    const std::string& one = event.mappingEventData1;
    const std::string& two = event.mappingEventData2;
    const float beat = musicController->timePerBeat;
    const auto number = [&](const std::string& text, float otherwise) {
        const auto value = ReadNumber(text);
        if (!value && !Trim(text).empty())
            DebugLog::LogWarning("The event {} has \"{}\" instead of a number", event.noteTag, text);
        return float(value.value_or(otherwise));
    };
    switch (event.triggerType) {
    case NoteEventTriggerType::Add_Camera_Zoom:
        return AddCameraZoom(number(one, 0.015f), beat, number(event.mappingEventData3, 0));
    case NoteEventTriggerType::Set_Cam_Zoom: return SetCameraZoom(number(one, 1), number(two, beat));
    case NoteEventTriggerType::Add_Map_Zoom: {
        const float back = number(two, 0.03f);
        return SetMapZoom(number(one, 0.015f) - (back == -1 ? 0 : back / (back + 1)), beat);
    }
    case NoteEventTriggerType::Screen_Shake: {
        const auto& song = DataEventHandler::ins;
        return ScreenShake(one, two, !song || song->isShakePostion, song && song->isShakeRotation,
                           song && song->isShakeScale);
    }
    case NoteEventTriggerType::Change_Scroll_Speed: return ChangeScrollSpeed(number(one, 1), number(two, 0));
    case NoteEventTriggerType::Play_Animation: return PlayAnimationOf(two, one);
    case NoteEventTriggerType::Change_Character: return ChangeCharacter(one, Character::GetCharacterName(two));
    case NoteEventTriggerType::Lyric: return ShowLyric(event);
    default: return;
    }
}

void GameController::PlayAnimationOf(const std::string& place, const std::string& animation) {
    DebugLog::Log("Anim to play: {} character {}", animation, place);
    const Ref<Character> singer = mapData ? mapData->At(Character::GetCharacterType(place)).main : nullptr;
    if (singer) singer->PlayAnimationByName(animation);
    else DebugLog::LogWarning("Can not find character to play animation");
}

// Replaces the visible singer at this place with the one who has this name.
void GameController::ChangeCharacter(const std::string& placeInChart, const std::string& name) {
    const CharacterType place = Character::GetCharacterType(placeInChart);
    const bool isPlace = std::size_t(place) < NamesOf(place).size(); // charts can contain any number
    DebugLog::Log("Auto Change_Character: {} to {} Char type {}", placeInChart, name,
                  isPlace ? NameOf(place) : std::to_string(int(place)));
    if (!mapData || !isPlace) return;
    const MapData::Side side = mapData->At(place);
    const Ref<Character> shown = side.main;
    const auto isCalledSo = [&](const Ref<Character>& one) {
        return one && Character::GetCharacterName(one->object->name) == name;
    };
    if (!shown || isCalledSo(shown)) return;
    if (std::ranges::find(side.others, shown) == side.others.end()) side.others.push_back(shown);
    const auto found = std::ranges::find_if(side.others, isCalledSo);
    if (found == side.others.end()) return DebugLog::Log("Can not find character name {}", name);

    const Ref<Character> next = *found;
    next->object->SetActive(true);
    next->SetAlpha(shown->GetAlpha());
    shown->object->SetActive(false);
    mapData->ChangeCharacterInMap(place, next->object);
}

// Shows a line of the lyrics, in the player's language if the chart has it.
void GameController::ShowLyric(const NoteEventItem& event) {
    if (!mapData) return;
    const std::string& path = event.mappingEventData1;
    const Object* place = path.empty() ? nullptr : mapData->object->Child(path);
    TextAnimation* words = place ? place->Get<TextAnimation>() : nullptr;
    if (!words) words = mapData->object->GetBelow<TextAnimation>(true);
    if (!words) return LogWarning("Can not find TextAnimation component InGameShowText");

    const auto& translations = event.mappingEventData2List;
    const std::size_t language = std::size_t(Language::Current());
    const bool isTranslated = GameConfig::SETTING_LANGUAGE_ENABLE > 0 && language < translations.size();
    const std::string& text = isTranslated ? translations[language] : event.mappingEventData2;
    std::string color = event.mappingEventData3;
    std::erase(color, '"');
    words->Play(color.empty() ? text : "<color=#" + color + ">" + text + "</color>");
}

void GameController::IgnoreNoteEventsGeneration() {
    if (!Vesk::EventHandler::ins) return;
    for (NoteEventItem& event : Vesk::EventHandler::ins->reactions) {
        const bool isOfNotes =
            event.eventType == Vesk::NoteEventType::TOUCHED_NOTE || event.eventType == Vesk::NoteEventType::MISS_NOTE;
        if (!isOfNotes) continue;
        event.eventType = Vesk::NoteEventType::NONE;
        event.ignoreGenerateNote = true;
    }
}

}
