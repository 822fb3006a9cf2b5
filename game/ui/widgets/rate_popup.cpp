#include "game/ui/widgets/rate_popup.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/device/device.h"
#include "game/core/game_config.h"
#include "game/core/stored.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/shade.h"

namespace turnsong {

constexpr Stored<int> Rated{"Rated"}; // 1 if the player has opened the store's page

void RatePopup::RandomShow() {
    const bool isRated = Rated() == 1;
    LogInfo(" Is rate {}", isRated ? "True" : "False");
    if (isRated || GameConfig::GAME_URL().empty() || Shade::IsUp() || The<Random>().Range(0, 3) != 0) return;
    ShowLikeQuestion();
    showPopup();
}

// The texts are only keys. The translations that players see, English too, are in content/texts/rating.json.
void RatePopup::Ask(const char* question, const char* yes, Action onYes, const char* no, Action onNo) {
    const auto answer = [&](Button& button, const char* text, Action action) {
        button.object->NeedBelow<Label>().text = Translate(text);
        button.onClick.RemoveAll();
        button.onClick.Add(this, [this, action] { (this->*action)(); });
    };
    status->text = Translate(question);
    answer(*btnYes, yes, onYes);
    answer(*btnNo, no, onNo);
}

void RatePopup::ShowLikeQuestion() {
    Ask("Bạn yêu quí có thích trò chơi này hay cần thêm bài hát không?", "Có chứ <3", &RatePopup::ShowLike, "Ghét vãi",
        &RatePopup::NotRate);
}

void RatePopup::ShowLike() {
    Ask("Hãy bình luận trên trang ứng dụng giúp mình nhé?", "Ngay và luôn", &RatePopup::RateNow, "Biến !!!",
        &RatePopup::RemindLater);
    ReShow();
}

void RatePopup::showUnlike() {
    Ask("Méo thích thì thôi :))", "Ok, sure", &RatePopup::RateNow, "No, thanks", &RatePopup::RemindLater);
    ReShow();
}

void RatePopup::RateNow() {
    Close();
    The<Device>().OpenLink(GameConfig::GAME_URL());
    Rated.Set(1);
}

// Other popups wait until the shade of this one is inactive.
void RatePopup::Close() {
    hidePopup();
    if (popup && popup.Get() != object) popup->SetActive(false);
}

REGISTER(RatePopup)

}
