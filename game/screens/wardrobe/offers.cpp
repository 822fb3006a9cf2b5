#include "game/screens/wardrobe/offers.h"
#include "engine/base/service.h"
#include "engine/base/text.h"
#include "engine/store/resources.h"
#include "game/assets/asset_delivery_download.h"
#include "game/catalogue/level_controller.h"
#include "game/core/content_fault.h"
#include "game/core/game_config.h"
#include "game/core/player_data_store.h"
#include "game/core/resource_families.h"
#include "game/cosmetics/wardrobe.h"
#include "game/gameplay/stage/all_mod_loader.h"
#include "game/gameplay/stage/map_data.h"
#include "game/screens/wardrobe/song_sample.h"
#include "game/ui/localisation/text_translator.h"

namespace turnsong {

// ---- songs

namespace {

// The stage of a song, or its music. Without a song, stands for the default: each song's own stage or music.
class SongResource : public CharacterResource {
public:
    SongResource(SongPtr song, bool isForStage) : song(std::move(song)), isForStage(isForStage) {}

    bool IsDownloaded() const override { return true; } // a missing song is downloaded when it starts
    Routine LoadModel(Ref<Component>) override { return Load(song, isForStage); }

private:
    static Routine Load(SongPtr song, bool isForStage) {
        auto model = The<Resources>().Find<Template>(isForStage ? "maps/default-map" : "chars/default-op");
        if (song) {
            if (!AssetDeliveryDownload::IsLoaded(*song)) { // don't download a song only for the preview
                co_yield AssetLoadFailed{};
                co_return;
            }
            co_yield AssetDeliveryDownload::CheckAndDownloadMap(song);
            model = AssetDeliveryDownload::GetMap(*song);
        }
        if (model && isForStage) model = PlaceOf(*model);
        else if (model && song) model = SingerOf(song, model);
        if (model) co_yield AssetLoadResult{model};
        else co_yield AssetLoadFailed{};
    }

    // Returns the stage without its singers, which have many poses to load.
    static std::shared_ptr<Template> PlaceOf(const Template& stage) {
        const auto place = std::make_shared<Template>();
        place->object = Clone(*stage.object);
        for (Character* singer : place->object->GetAllBelow<Character>()) singer->object->SetActive(false);
        return place;
    }

    // Returns the opponent, or null if the player sings alone. If the song changes stages, the opponent is on the first
    // one.
    static Ref<Character> OpponentOf(const Template& stage) {
        if (const auto& own = stage.object->Need<MapData>().opPlayer) return own;
        const auto* wanders = stage.object->Get<AllModLoader>();
        if (!wanders || wanders->listMapId.empty()) return {};
        const auto first = The<Resources>().Find<Template>("maps/" + wanders->listMapId[0].mapId);
        return first ? first->object->Need<MapData>().opPlayer : Ref<Character>();
    }

    static std::shared_ptr<Template> SingerOf(const SongPtr& song, const std::shared_ptr<Template>& stage) {
        const Ref<Character> opponent = OpponentOf(*stage);
        if (!opponent) return nullptr;
        const auto singer = std::make_shared<Template>();
        singer->object = Clone(*opponent->object);
        auto* sample = singer->object->Add<SongSample>();
        sample->song = song;
        sample->stage = stage;
        sample->SetEnabled(false); // until the singer is shown
        return singer;
    }

    SongPtr song;
    bool isForStage;
};

Offer OfferSong(const SongPtr& song, bool isForStage, int price) {
    const auto thing = std::make_shared<SongResource>(song, isForStage);
    thing->id = song->id;
    thing->title = song->songName;
    if (isForStage) thing->iconSprite = The<Resources>().Find<Picture>("art/postcards/" + song->id);
    if (!thing->iconSprite) thing->iconSprite = song->opCharacterIcon; // downloaded songs have no postcard
    const char* text = isForStage ? "The next song is sung on the stage of <color=#ffd04b>{0}</color>."
                                  : "The music of song <color=#ffd04b>{0}</color> will be used for any other songs!";
    return {thing, song->songName, Replace(Translate(text), "{0}", song->songName), price, true, song};
}

Offer OfferUsual(bool isForStage) {
    const auto thing = std::make_shared<SongResource>(nullptr, isForStage);
    thing->id = DefaultId(isForStage ? ItemKind::STAGE : ItemKind::MUSIC);
    thing->iconSprite =
        The<Resources>().Find<Picture>(isForStage ? "art/postcards/default-map" : "art/wardrobe/stranger");
    if (isForStage) return {thing, Translate("Default Map"), Translate("Each song has its own stage.")};
    return {thing, Translate("Default Song"), Translate("Use default song!")};
}

std::vector<Offer> SongOffers(bool isForStages, int price) {
    std::vector<Offer> offers{OfferUsual(isForStages)};
    const auto songs = isForStages ? TheLevel().listAllSongs : *TheLevel().SongsOf(GameMode::FreePlay);
    for (const SongPtr& song : songs)
        if (!isForStages || song->isSelectBackground) offers.push_back(OfferSong(song, isForStages, price));
    return offers;
}

}

// ---- singers and other items

static bool CanBeListed(const std::string& selectId, const CharacterResource& thing) {
    return thing.canUnlockByAds || thing.IsAvaiable() || PlayerDataStore::IsResourceUnlocked(selectId, thing.id);
}

// Every `step`-th singer costs coins, and later ones can cost more. Returns 0 for the others.
static int PriceOfSinger(int index) {
    const int step = GameConfig::NUM_CHARACTER_BEFORE_CHARACTER_MUST_UNLOCK_BY_COIN;
    if (GameConfig::IS_COIN_SYSTEM_ENABLED < 1 || index < 1 || step < 1 || index % step != 0) return 0;
    const int price = GameConfig::NUM_COIN_UNLOCK_CHARACTER_DEFAULT +
                      (index / step - 1) * GameConfig::NUM_COIN_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK;
    const int most = GameConfig::MAX_COIN_NEED_TO_UNLOCK_CHARACTER;
    return most < 1 ? price : std::min(price, most);
}

bool IsSinger(const std::string& kind) {
    return kind == ItemKind::SINGER || kind == ItemKind::COMPANION || kind == ItemKind::OPPONENT;
}

std::vector<Offer> OffersOf(const std::string& selectId, int price) {
    if (selectId == ItemKind::STAGE || selectId == ItemKind::MUSIC)
        return SongOffers(selectId == ItemKind::STAGE, price);
    const bool isOpponent = selectId == ItemKind::OPPONENT, isSinger = IsSinger(selectId);
    std::vector<Offer> offers;
    const auto all = Wardrobe::Instance().Collection(selectId);
    for (const ResourcePtr& thing : all->collection) {
        if (!thing || !CanBeListed(selectId, *thing)) continue;
        if (thing->id.empty() || all->Find(thing->id) != thing)
            LogContentFault(*all, "collection", Format("\"{}\" needs an id of its own", thing->title));
        const int index = int(offers.size());
        Offer& offer = offers.emplace_back(Offer{thing, Translate(thing->title), Translate(thing->description)});
        // Opponents are chosen for one song at a time, so they cost an ad, not coins.
        offer.isForOneSong = isOpponent && index > 0;
        if (thing->canUnlockByAds && !isOpponent) offer.coin = isSinger ? PriceOfSinger(index) : price;
    }
    return offers;
}

}
