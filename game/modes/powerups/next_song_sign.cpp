#include "game/modes/powerups/next_song_sign.h"
#include "engine/base/register.h"
#include "engine/store/resources.h"
#include "game/catalogue/level_controller.h"
#include "game/core/language.h"
#include "game/core/objects/parts.h"
#include "game/core/player_storage.h"
#include "game/cosmetics/wardrobe.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

REGISTER(NextSongSign)

constexpr std::size_t maxBesideWords = 5; // with more pictures than this, there is no room for the text `several`

static std::string IdsOfChosen() {
    std::string ids = Language::CurrentCode(); // so that the shown name is updated if the language changes
    for (std::size_t i = 0; i < NamesOf(BoostState::BoostType()).size(); ++i)
        ids += BoostState::IsInEffect(BoostState::BoostType(i)) ? '1' : '0';
    for (const char* prefix : {ItemKind::STAGE, ItemKind::MUSIC, ItemKind::OPPONENT})
        ids += '/' + Wardrobe::IdInUse(prefix);
    return ids;
}

// Returns the picture and name of each choice. For boosts, these are the icon and label of their button in the panel.
std::vector<NextSongSign::Thing> NextSongSign::Chosen() const {
    std::vector<Thing> chosen;
    for (const BoostItem* help : boosts->object->GetAllBelow<BoostItem>(true)) {
        if (!BoostState::IsInEffect(help->boostType)) continue;
        const Ref icon = help->object->Child("icon");
        const Ref label = help->object->Child("label");
        chosen.push_back({icon->Need<Image>().picture, Translate(label->Need<Label>().text)});
    }
    for (const auto& [prefix, kind] : {std::pair(ItemKind::STAGE, "Stage"), std::pair(ItemKind::MUSIC, "Music")}) {
        const SongPtr song = TheLevel().FindSong(Wardrobe::IdInUse(prefix));
        if (!song) continue;
        const bool isStage = prefix == ItemKind::STAGE;
        const auto picture = isStage ? The<Resources>().Find<Picture>("art/postcards/" + song->id) : nullptr;
        chosen.push_back({picture ? picture : song->opCharacterIcon, Translate(kind) + ": " + song->songName});
    }
    if (Wardrobe::HasChosen(ItemKind::OPPONENT))
        if (const ResourcePtr singer = Wardrobe::Instance().InUse(ItemKind::OPPONENT))
            chosen.push_back({singer->Icon(), Translate(singer->title)});
    return chosen;
}

void NextSongSign::Step() {
    std::string ids = IdsOfChosen();
    if (ids == shown) return;
    shown = std::move(ids);
    const std::vector<Thing> chosen = Chosen();
    Switch(gTaken, !chosen.empty());
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        pictures[i]->picture = i < chosen.size() ? chosen[i].picture : usual;
        pictures[i]->object->SetActive(pictures[i]->picture != nullptr);
    }
    Switch(several, chosen.size() > 1 && chosen.size() <= maxBesideWords);
    Switch(single, chosen.size() == 1);
    if (name && chosen.size() == 1) name->text = chosen.front().name;
}

}
