#include "game/cosmetics/screens/offers.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/assets/asset_delivery_download.h"
#include "game/catalogue/level_controller.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/player_storage.h"
#include "game/cosmetics/wardrobe.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

// ---- songs

namespace {

// The stage of a song, or its music, for the next one.
class SongResource : public CharacterResource {
public:
    SongPtr song;

    bool IsDownloaded() const override { return true; } // or the run fetches it
    Routine LoadModel(Ref<Component>) override { return LoadStage(song); }

private:
    static Routine LoadStage(SongPtr song) {
        co_yield AssetDeliveryDownload::CheckAndDownloadMap(song);
        if (const auto stage = AssetDeliveryDownload::GetMap(*song)) co_yield AssetLoadResult{stage};
        else co_yield AssetLoadFailed{};
    }
};

struct SongTexts {
    const char *usualId, *usualName, *usual, *other;
};
constexpr SongTexts stageTexts{PlayerStorage::DefaultMapId, "Default Map", "Each song has its own stage.",
                               "The next song is sung on the stage of <color=#ffd04b>{0}</color>."};
constexpr SongTexts musicTexts{"default-song", "Default Song", "Use default song!",
                               "The music of song <color=#ffd04b>{0}</color> will be used for any other songs!"};

std::vector<Offer> SongOffers(bool isForStages) {
    const SongTexts& texts = isForStages ? stageTexts : musicTexts;
    std::vector<Offer> offers;
    const auto add = [&](const SongPtr& song, std::string id, std::string title, std::string description) {
        const auto thing = std::make_shared<SongResource>();
        thing->song = song;
        thing->id = std::move(id);
        thing->title = std::move(title);
        thing->description = std::move(description);
        thing->iconSprite = song->opCharacterIcon;
        offers.push_back({thing});
    };
    for (const SongPtr& song : TheLevel().listSong) {
        if (isForStages && !song->isSelectBackground) continue;
        if (offers.empty()) add(song, texts.usualId, texts.usualName, texts.usual);
        add(song, song->id, song->songName, Replace(Translate(texts.other), "{0}", Translate(song->songName)));
    }
    return offers;
}

}

// ---- singers and things

static bool CanBeListed(const std::string& selectId, const CharacterResource& thing) {
    return thing.canUnlockByAds || thing.IsAvaiable() || PlayerDataStore::IsResourceUnlocked(selectId, thing.id);
}

// Every so many singers one costs coins, and the later ones more.
static int PriceOfSinger(int index) {
    const int step = GameConfig::NUM_CHARACTER_BEFORE_CHARACTER_MUST_UNLOCK_BY_COIN;
    if (GameConfig::IS_COIN_SYSTEM_ENABLED < 1 || index < 1 || step < 1 || index % step != 0) return 0;
    const int price = GameConfig::NUM_COIN_UNLOCK_CHARACTER_DEFAULT +
                      (index / step - 1) * GameConfig::NUM_COIN_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK;
    const int most = GameConfig::MAX_COIN_NEED_TO_UNLOCK_CHARACTER;
    return most < 1 ? price : std::min(price, most);
}

std::vector<Offer> OffersOf(const std::string& selectId, int price) {
    if (selectId == "MAP-" || selectId == "SONG-") return SongOffers(selectId == "MAP-");
    const bool isSinger = selectId.empty() || selectId == "GF-" || selectId == "OP-";
    std::vector<Offer> offers;
    for (const ResourcePtr& thing : Wardrobe::Instance().Collection(selectId)->collection) {
        if (!thing || !CanBeListed(selectId, *thing)) continue;
        const int coin = isSinger ? PriceOfSinger(int(offers.size())) : price;
        offers.push_back({thing, thing->canUnlockByAds ? coin : 0});
    }
    return offers;
}

}
