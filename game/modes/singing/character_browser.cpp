#include "game/modes/singing/character_browser.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/flow/watch_ad.h"
#include "game/modes/singing/character_test_song_ui.h"
#include "game/ui/loading/loading_screen.h"
#include "game/ui/localisation/in_script_text_translator_ui.h"

namespace turnsong {

// Unlocks the singer and the first of their songs.
static void Unlock(const CharacterData& singer) {
    PlayerDataStore::SetCharacterUnlocked(singer.characterID, 1);
    if (!singer.songIds.empty())
        PlayerDataStore::SetCharacterTestSongUnlocked(singer.songIds[0], singer.characterID, 1);
}

// ---- a card

void CharacterItemUI::SetInfo(int index, const CharacterData& singer) {
    id = index;
    data = &singer;
    object->name = singer.characterID;
    icon->picture = singer.characterIcon;
    InScriptTextTranslatorUI::Show(*nameTxt, singer.title);
    ShowLock();
}

void CharacterItemUI::ShowLock() {
    const bool isUnlocked = PlayerDataStore::IsCharacterUnlocked(data->characterID);
    iconLock->SetActive(!isUnlocked);
    btnDetail->SetActive(isUnlocked);
}

void CharacterItemUI::ShowCharacterDetail() {
    TheLevel().currentCharacterIndex = id;
    if (CharacterDetailUI::ins) CharacterDetailUI::ins->Show(id, *data);
}

void CharacterItemUI::UnlockCharacter() {
    WatchAdFor({this, [this] {
                    Unlock(*data);
                    ShowLock();
                }});
}

// ---- all cards

void ListCharacterController::Start() {
    UnlockCharacterDefault();
    const auto& singers = characterConfig->characterData;
    for (std::size_t i = 0; i < singers.size(); ++i)
        Instantiate(*itemTemplate->object, container.Get())->Need<CharacterItemUI>().SetInfo(int(i), singers[i]);
}

void ListCharacterController::UnlockCharacterDefault() const {
    for (std::string_view id : Split(std::string_view(GameConfig::UNLOCK_CHARACTER_ID_DEFAULT), ",")) {
        const auto free = std::ranges::find(characterConfig->characterData, id, &CharacterData::characterID);
        if (free != characterConfig->characterData.end()) Unlock(*free);
    }
}

// ---- the songs of a singer

void CharacterDetailUI::Show(int charIndex, const CharacterData& singer) {
    container->SetActive(true);
    if (std::exchange(charId, charIndex) == charIndex) return;
    icon->picture = singer.characterIcon;
    InScriptTextTranslatorUI::Show(*nameTxt, singer.title);
    while (!listSongContainer->children.empty()) listSongContainer->children.back()->DestroyNow();
    int number = 0;
    for (const std::string& songId : singer.songIds) {
        const SongPtr song = TheLevel().GetSong(songId);
        if (!song) {
            LogWarning("CharacterConfig/{}/songIds: there is no song \"{}\"", singer.characterID, songId);
            continue;
        }
        auto& cell = Instantiate(*songCellTemplate->object, listSongContainer.Get())->Need<CharacterTestSongUI>();
        cell.SetCurrentCharacter(singer);
        cell.SetInfo(std::to_string(++number), song);
    }
}

// ---- the screen

void SelectCharacterController::Start() {
    SceneController::Start();
    TheLevel().SetGameMode(GameMode::CharacterTest);
    LoadingScreen::Hide();
}

void SelectCharacterController::OnBackButtonClick() {
    TheLevel().QuitEventMode();
    LoadScene(SCENE_MODE_SELECT());
}

REGISTER(CharacterItemUI)
REGISTER(ListCharacterController)
REGISTER(CharacterDetailUI)
REGISTER(SelectCharacterController)

}
