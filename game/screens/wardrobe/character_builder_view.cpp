#include "game/screens/wardrobe/character_builder_view.h"
#include "engine/base/register.h"
#include "game/core/common_extensions.h"
#include "game/core/player_storage.h"
#include "game/cosmetics/wardrobe.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

REGISTER(CharacterBuilderView)

void CharacterBuilderView::Start() {
    BPMTick::Start();
    const std::string id = PlayerStorage::InUse("");
    inputFieldId->Set(id);
    const bool isSample = id.empty() && sampleData;
    inputFieldData->Set(isSample ? sampleData->text : RecordOf(id).value_or(character->characterData->ToJson()));
    OnUpdateButtonClick();
}

// Returns the JSON of a saved singer. A file that isn't valid is returned as it is, so that the player can correct it.
std::optional<std::string> CharacterBuilderView::RecordOf(const std::string& id) {
    const auto data = CharacterGifData::Load(id);
    return data ? data->ToJson() : CharacterGifData::TextOf(id);
}

// Reads the data in the text field. If they aren't valid, shows the error and returns null.
std::shared_ptr<CharacterGifData> CharacterBuilderView::Read() {
    try {
        return CharacterGifData::FromJson(inputFieldData->Text());
    } catch (const std::runtime_error& error) {
        statusText->text = error.what();
        return nullptr;
    }
}

void CharacterBuilderView::OnLoadButtonClick() {
    const auto record = RecordOf(inputFieldId->text);
    if (!record) {
        statusText->text = Format(Translate("There is no singer {0}"), inputFieldId->text);
        return;
    }
    inputFieldData->Set(*record);
    OnUpdateButtonClick();
}

void CharacterBuilderView::OnUpdateButtonClick() {
    showing.Stop();
    if (const auto data = Read()) showing = StartRoutine(Show(data, ""));
}

void CharacterBuilderView::OnSaveButtonClick() {
    showing.Stop();
    const auto data = Read();
    if (!data) return;
    data->id = inputFieldId->text;
    if (Save(*data)) showing = StartRoutine(Show(data, Format(Translate("{0} is saved"), data->id)));
    else statusText->text = Format(Translate("{0} can't be saved"), data->id);
}

Routine CharacterBuilderView::Show(std::shared_ptr<CharacterGifData> data, std::string news) {
    character->SetCharacterData(data);
    character->object->position = tFloor->position - data->FootPosition();
    statusText->text = news.empty() ? "…" : news;
    co_yield character->RefreshGif();
    std::string fault = character->GetFault();
    if (fault.empty() && !character->IsLoaded()) fault = Translate("There is no pose \"Idle\"");
    statusText->text = news + (news.empty() || fault.empty() ? "" : "\n") + fault;
}

bool CharacterBuilderView::Save(const CharacterGifData& data) {
    if (!data.Save()) return false;
    auto ids = CommonExtensions::SplitIds(GifBoyfriends());
    if (std::ranges::find(ids, data.id) == ids.end()) ids.push_back(data.id);
    GifBoyfriends.Set(CommonExtensions::JoinIds(ids));
    return true;
}

void CharacterBuilderView::ShowPose(int index) {
    const auto& poses = character->characterData->animations;
    if (poses.empty()) return;
    const int count = int(poses.size());
    animationIndex = index < 0 ? count - 1 : index >= count ? 0 : index;
    const std::string& name = poses[std::size_t(animationIndex)].name;
    character->ShowPose(name);
    statusText->text = Format("{}.{}", animationIndex, name);
}

void CharacterBuilderView::UseThisCharacter() {
    const std::string& id = character->characterData->id;
    if (!Wardrobe::Instance().Find("", id)) {
        statusText->text = Format(Translate("There is no singer {0}"), id);
        return;
    }
    Wardrobe::Instance().PutOn("", id);
    ToastManager::Instance().showToast(Format(Translate("Character changed to {0}"), id));
}

}
