#include "game/progression/rewards/reward_system.h"
#include "engine/base/json.h"
#include "engine/device/device.h"
#include "game/catalogue/level_controller.h"
#include "game/core/content_fault.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/core/random_util.h"
#include "game/core/resource_families.h"
#include "game/core/stored.h"
#include "game/cosmetics/wardrobe.h"
#include "game/flow/player_info.h"
#include "game/flow/scene_controller.h"
#include "game/progression/rewards/reward_received_popup.h"
#include "game/ui/loading/scene_loading.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/widgets/kept_object.h"

namespace turnsong {

REGISTER(RewardSystem)

constexpr Stored<std::string> OwedRewards{"owed-rewards"}; // JSON, one reward per line

static Ref<RewardSystem> instance;

RewardSystem* RewardSystem::Shared::operator->() const {
    return &KeptFromTemplate(instance, "templates/Prefabs/RewardSystem");
}

void RewardSystem::Wake() {
    instance = this;
    The<Scenes>().onLoaded.Add(this, [this](const std::string& scene) { FollowScene(scene); });
    GiveAllStored();
    FollowScene(The<Scenes>().ActiveName());
}

// Popups must not cover a song. An open one goes back into the queue, which is shown when the hub is opened.
void RewardSystem::FollowScene(const std::string& scene) {
    if (scene == SceneController::SCENE_MODE_SELECT()) StartRoutine(ShowAboveItsPage());
    if (!IsSongScene(scene)) return;
    for (const auto& popup : {rewardReceivedPopup, rewardReceivedLandscapePopup}) {
        if (!popup || !popup->object->IsActive()) continue;
        popup->object->SetActive(false);
        popupQueue.push_front(shown);
    }
}

// Waits until the hub has opened its page, which would otherwise be above the popup and get the back button first.
Routine RewardSystem::ShowAboveItsPage() {
    co_yield FrameEnd();
    if (!IsShowing()) ShowRewardReceivedPopup();
}

// ---- what can be unlocked

namespace {

// One item that a reward can unlock. Cosmetic items are shown with picture and name, all others with a sentence.
struct Unlock {
    std::string id;
    std::string message;
    ResourcePtr toWear;
};

// The unlockable items of one kind.
struct UnlockSource {
    std::string prefix;             // beginning of the keys under which they are stored
    std::optional<Unlock> named;    // the item that the reward names
    std::vector<Unlock> candidates; // items that the player doesn't have yet
};

std::string Sentence(const char* english, const std::string& name) { return Format(Translate(english), name); }

bool IsSpare(const std::string& prefix, const std::string& id) { // whether it is locked, and isn't a default item
    return !PlayerDataStore::IsResourceUnlocked(prefix, id) && id.find("default-") == id.npos;
}

// Tells players what each kind of cosmetic item is for.
constexpr std::pair<const char*, const char*> uses[] = {
    {ItemKind::SINGER, "Can sing for you"},
    {ItemKind::COMPANION, "Keeps you company on the stage"},
    {ItemKind::OPPONENT, "Somebody to sing against"},
    {ItemKind::NOTES, "Your notes can look like this"},
    {ItemKind::TOUCH_EFFECT, "Flies up from each note that you hit"},
    {ItemKind::COMBO_TEXT, "Words that praise your hits"},
    {ItemKind::HEALTH_BAR, "Your health bar can look like this"},
    {ItemKind::COUNT_DOWN, "Counts you in before a song"}};

// Returns what the item is for, and the names of its skills.
std::string UseOf(const std::string& prefix, const CharacterResource& thing) {
    const auto use = std::ranges::find(uses, prefix, [](const auto& one) { return std::string(one.first); });
    std::string text = use == std::end(uses) ? "" : Translate(use->second);
    for (const auto& skill : thing.UsableSkills()) text += "\n" + Translate(skill->skillName);
    return text;
}

UnlockSource ThingsToWear(const std::string& prefix, const std::string& id) {
    UnlockSource source{prefix};
    if (const ResourcePtr named = Wardrobe::Instance().Find(prefix, id)) source.named = {named->id, "", named};
    for (const ResourcePtr& each : Wardrobe::Instance().GetUnlockableCharacters(prefix))
        source.candidates.push_back({each->id, "", each});
    return source;
}

// If the player has sung at least `num` of these songs, keeps only those, so that random rewards are for songs that they
// know.
void PreferPlayedSongs(std::vector<Unlock>& songs, int num) {
    const auto hasSung = [](const Unlock& song) {
        return PlayerDataStore::GetHighScore(GameMode::FreePlay, song.id) > 0;
    };
    if (std::ranges::count_if(songs, hasSung) >= num) std::erase_if(songs, std::not_fn(hasSung));
}

UnlockSource Stages(IReward& reward) {
    UnlockSource source{ItemKind::STAGE};
    for (const SongPtr& song : TheLevel().songData->listSong) {
        if (!song->isSelectBackground) continue;
        const Unlock stage{song->id, Sentence("You are unlocked the background of song: {0}", song->songName)};
        if (song->id == reward.specialRewardId) source.named = stage;
        if (IsSpare(source.prefix, song->id)) source.candidates.push_back(stage);
    }
    PreferPlayedSongs(source.candidates, reward.num);
    return source;
}

// Songs whose stage can't be chosen are left out if the reward names a song.
UnlockSource Music(IReward& reward) {
    UnlockSource source{ItemKind::MUSIC};
    for (const SongPtr& song : TheLevel().songData->listSong) {
        if (!song->isSelectBackground && !reward.specialRewardId.empty()) continue;
        const Unlock music{song->id, Sentence("You are unlocked the custom music of song: {0}", song->songName)};
        if (song->id == reward.specialRewardId) source.named = music;
        if (!PlayerDataStore::IsResourceUnlocked(source.prefix, song->id)) source.candidates.push_back(music);
    }
    PreferPlayedSongs(source.candidates, reward.num);
    return source;
}

constexpr const char* WEEKS = "week";

UnlockSource Weeks(const std::string& id) {
    UnlockSource source{WEEKS};
    for (const WeekInfo& week : TheLevel().weeksInfo) {
        const Unlock unlock{week.weekId, Sentence("You are unlocked the week {0}", Translate(week.weekName))};
        if (week.weekId == id) source.named = unlock;
        if (!TheLevel().IsWeekUnlocked(GameMode::StoryMode, week.week)) source.candidates.push_back(unlock);
    }
    return source;
}

// If players can choose only a song's stage and not its music, a reward of music gives a stage instead, and the other
// way round.
UnlockSource StagesOrMusic(bool isStageMeant, IReward& reward) {
    const int offered = GameConfig::CUSTOM_MAP_OR_SONG_ENABLE;
    const bool hasStages = offered == GameConfig::ENABLE_ALL || offered == GameConfig::CUSTOM_MAP_ENABLE;
    const bool hasMusic = offered == GameConfig::ENABLE_ALL || offered == GameConfig::CUSTOM_SONG_ENABLE;
    if (!hasStages && !hasMusic) return {};
    return hasStages && (isStageMeant || !hasMusic) ? Stages(reward) : Music(reward);
}

UnlockSource SourceOf(IReward& reward) {
    const std::string& id = reward.specialRewardId;
    switch (reward.rewardType) {
    case RewardType::UNLOCK_CHARACTER_BF: return ThingsToWear(ItemKind::SINGER, id);
    case RewardType::UNLOCK_CHARACTER_GF: return ThingsToWear(ItemKind::COMPANION, id);
    case RewardType::UNLOCK_CHARACTER_OP: return ThingsToWear(ItemKind::OPPONENT, id);
    case RewardType::UNLOCK_NOTE: return ThingsToWear(ItemKind::NOTES, id);
    case RewardType::UNLOCK_TOUCH_EFFECT: return ThingsToWear(ItemKind::TOUCH_EFFECT, id);
    case RewardType::UNLOCK_COMBO_TEXT: return ThingsToWear(ItemKind::COMBO_TEXT, id);
    case RewardType::UNLOCK_HEALTH_BAR: return ThingsToWear(ItemKind::HEALTH_BAR, id);
    case RewardType::UNLOCK_BACKGROUND: return StagesOrMusic(true, reward);
    case RewardType::UNLOCK_MUSIC_SONG: return StagesOrMusic(false, reward);
    case RewardType::UNLOCK_WEEK: return Weeks(id);
    default: return {};
    }
}

constexpr std::pair<const char*, const char*> namesInLog[] = {{ItemKind::NOTES, "NOTE"},
                                                              {ItemKind::TOUCH_EFFECT, "TOUCH EFFECT"},
                                                              {ItemKind::COMBO_TEXT, "COMBO TEXT"},
                                                              {ItemKind::HEALTH_BAR, "HEALTH BAR"},
                                                              {ItemKind::STAGE, "Background"},
                                                              {ItemKind::MUSIC, "Music Song"},
                                                              {WEEKS, "WEEK"}};

bool IsOwned(const std::string& prefix, const std::string& id) {
    if (prefix != WEEKS) return PlayerDataStore::IsResourceUnlocked(prefix, id);
    return TheLevel().IsWeekUnlocked(GameMode::StoryMode, TheLevel().GetWeekByWeekId(id));
}

void Store(const std::string& prefix, const Unlock& unlock) {
    const auto name = std::ranges::find(namesInLog, prefix, [](const auto& one) { return std::string(one.first); });
    if (name == std::end(namesInLog)) DebugLog::Log("REWARD UNLOCK character :: {} -- {}", prefix, unlock.id);
    else DebugLog::Log("REWARD UNLOCK {} :: {}", name->second, unlock.id);
    if (prefix == WEEKS) PlayerDataStore::SetWeekUnlocked(GameMode::StoryMode, unlock.id, 1);
    else PlayerDataStore::SetResourceUnlocked(prefix, unlock.id, 1);
}

}

// ---- granting

void RewardSystem::HandleReceivedReward(IReward& reward) {
    Grant(reward);
    if (!IsShowing()) ShowRewardReceivedPopup();
}

void RewardSystem::HandleReceivedRewards(const Rewards& rewards) {
    for (const auto& reward : rewards)
        if (reward) Grant(*reward);
    if (!IsShowing()) ShowRewardReceivedPopup();
}

void RewardSystem::ClaimReward(std::shared_ptr<RewardData> reward) {
    if (reward) HandleReceivedReward(*reward);
}

void RewardSystem::Grant(IReward& reward) {
    if (reward.num < 0) return LogContentFault(reward, "num", "is below 0, so it gives nothing");
    const std::string amount = "x" + std::to_string(reward.num);
    if (reward.rewardType == RewardType::GET_COIN) {
        PlayerDataStore::AddCoins(reward.num);
        PlayerInfoController::Instance().UpdatePlayerCoin();
        popupQueue.push_back({reward.icon, "", amount, ""});
        return;
    }
    if (reward.rewardType == RewardType::GET_ITEM) {
        PlayerDataStore::AddGachaItems(reward.ItemId(), reward.num);
        const std::string what = Translate(reward.Description());
        popupQueue.push_back({reward.icon, "", amount, what});
        onItemsChanged.Invoke();
        return;
    }
    const UnlockSource source = SourceOf(reward);
    if (!source.named && !source.candidates.empty() && !reward.specialRewardId.empty())
        LogContentFault(reward, "specialRewardId",
                        Format("there is no {} of this kind, so a random one is given", reward.specialRewardId));
    const auto unlocks =
        source.named ? std::vector{*source.named} : RandomUtil::TakeRandom(source.candidates, reward.num);
    for (const Unlock& unlock : unlocks) {
        Store(source.prefix, unlock);
        const ResourcePtr& thing = unlock.toWear;
        if (!thing) popupQueue.push_back({.message = unlock.message});
        else
            popupQueue.push_back(
                {thing->Icon(), "", Translate(thing->title), UseOf(source.prefix, *thing), thing, source.prefix});
    }
    onItemsChanged.Invoke();
}

bool RewardSystem::CanGive(IReward& reward) const {
    if (reward.rewardType == RewardType::GET_COIN || reward.rewardType == RewardType::GET_ITEM) return reward.num > 0;
    const UnlockSource source = SourceOf(reward);
    return source.named ? !IsOwned(source.prefix, source.named->id) : !source.candidates.empty();
}

// ---- rewards that are given later

void RewardSystem::StoreForLater(IReward& reward) { OwedRewards.Set(OwedRewards() + WriteJson(reward) + '\n'); }

// Returns false if the reward was already given.
static bool TakeFromOwed(IReward& reward) {
    std::string owed = OwedRewards();
    const std::string line = WriteJson(reward) + '\n';
    const std::size_t at = owed.find(line);
    if (at == owed.npos) return false;
    OwedRewards.Set(owed.erase(at, line.size()));
    return true;
}

bool RewardSystem::GiveStored(IReward& reward) {
    if (!TakeFromOwed(reward)) return false;
    HandleReceivedReward(reward);
    return true;
}

void RewardSystem::GiveStored(const Rewards& rewards) {
    Rewards given;
    for (const auto& reward : rewards)
        if (TakeFromOwed(*reward)) given.push_back(reward);
    HandleReceivedRewards(given);
}

void RewardSystem::GiveAllStored() {
    // Without songs the game can't continue, so the rewards stay stored for the next start.
    if (LevelController::ins && !TheLevel().songData) return;
    const std::string owed = OwedRewards();
    OwedRewards.Set("");
    JsonContext context;
    context.asset = [](const std::string& path, const Type& wanted) { return The<Resources>().Find(path, wanted); };
    for (const std::string_view line : Split(owed, "\n")) {
        if (line.empty()) continue;
        RewardData reward;
        for (const std::string& fault : ReadJson(line, TypeOf<RewardData>(), BeginOf(reward), context))
            LogError("A reward that was owed: {}", fault);
        Grant(reward);
    }
}

// ---- cosmetic items

Routine RewardSystem::CheckAndDownloadResources() {
    if (isResourceDownloadStarted || !Wardrobe::Instance().HasNewerCollections()) co_return;
    isResourceDownloadStarted = true;
    const auto isSkipped = std::make_shared<bool>(false);
    SceneLoading& loading = SceneLoading::Instance();
    const auto skip = [isSkipped, &loading] {
        *isSkipped = true;
        loading.EndLoading();
    };
    loading.StartLoading();
    loading.OfferToSkipDownload(Translate("Downloading data"), {this, skip});
    co_yield FrameEnd();
    co_yield Wardrobe::Instance().DownloadCollections();
    if (!*isSkipped) loading.EndLoading(); // after a skip, this could close the loading screen of something else
}

// ---- showing

bool RewardSystem::IsShowing() const {
    const auto isShown = [](const Ref<RewardReceivedPopup>& popup) { return popup && popup->object->IsActive(); };
    return isShown(rewardReceivedPopup) || isShown(rewardReceivedLandscapePopup);
}

void RewardSystem::ShowRewardReceivedPopup() {
    if (popupQueue.empty()) return;
    shown = popupQueue.front();
    popupQueue.pop_front();
    RewardReceivedPopup* popup = PopupForScreen();
    if (!popup) return;
    Switch(popup->btnUse, shown.toWear && shown.toWear->IsDownloaded());
    if (shown.message.empty()) popup->ShowRewardPopup(shown.icon, shown.amountText, shown.descriptionText);
    else popup->ShowRewardPopup(shown.message);
}

void RewardSystem::ShowAsReward(const std::string& prefix, const CharacterResource& bought) {
    // `toWear` stays null, because the item is already equipped.
    popupQueue.push_back({bought.Icon(), "", Translate(bought.title), UseOf(prefix, bought)});
    if (!IsShowing()) ShowRewardReceivedPopup();
}

void RewardSystem::PutOnShown() { Wardrobe::Instance().PutOn(shown.prefix, shown.toWear->id); }

RewardReceivedPopup* RewardSystem::PopupForScreen() {
    const bool isLandscape = The<Device>().isLandscape;
    Ref<RewardReceivedPopup>& popup = isLandscape ? rewardReceivedLandscapePopup : rewardReceivedPopup;
    if (!popup) {
        const auto original = The<Resources>().Find<Template>(
            isLandscape ? "templates/Prefabs/RewardReceivedLandscapePopup" : "templates/Prefabs/RewardReceivedPopup");
        if (original) popup = Instantiate(*original->object, object)->Get<RewardReceivedPopup>();
    }
    return popup.Get();
}

}
