#include "game/screens/home/setting_screen.h"
#include "engine/base/register.h"
#include "engine/device/analytics.h"
#include "engine/device/device.h"
#include "engine/store/settings.h"
#include "game/assets/song_data_loader_controller.h"
#include "game/catalogue/level_controller.h"
#include "game/core/download_folders.h"
#include "game/core/language.h"
#include "game/core/objects/parts.h"
#include "game/core/player_data_store.h"
#include "game/core/setting_controller.h"
#include "game/core/storage_registry.h"
#include "game/cosmetics/wardrobe.h"
#include "game/flow/scene_controller.h"
#include "game/gameplay/hud/game_ui.h"
#include "game/gameplay/run/game_controller.h"
#include "game/services/remote/tester_switches.h"
#include "game/sound/audio_manager2.h"
#include "game/ui/localisation/text_translator.h"
#include "game/ui/localisation/text_translator_ui.h"
#include "game/ui/widgets/common_popup.h"
#include "game/ui/widgets/toast_manager.h"

namespace turnsong {

namespace {

constexpr const char* qualityNames[] = {"Low", "Medium", "High", "Best"};
constexpr const char* tapAreaNames[] = {"LOW", "MEDIUM", "HIGH"};
constexpr int customTapArea = 3;
constexpr int tapsForDebugMode = 5;
constexpr float slideOfLine = 0.5f; // seconds in which the judgement line slides to its new height
constexpr float dim = 0.35f;

constexpr const Stored<bool>* allSwitches[] = {&PlayerSwitches::isSfxOn,
                                               &PlayerSwitches::isBgMusicOn,
                                               &PlayerSwitches::isVibration,
                                               &PlayerSwitches::IsGunSFXOn,
                                               &PlayerSwitches::isDisplayOpNote,
                                               &PlayerSwitches::IsShowHUD,
                                               &PlayerSwitches::IsShowRating,
                                               &PlayerSwitches::IsShowCombo,
                                               &PlayerSwitches::IsShowFPS,
                                               &PlayerSwitches::IsShowSongLength,
                                               &PlayerSwitches::IsShowNoteSplash,
                                               &PlayerSwitches::isFlashLightEnable,
                                               &PlayerSwitches::IsCombineNote,
                                               &PlayerSwitches::TapAreaTransparentEnabled,
                                               &PlayerSwitches::MultiNoteHitEffectEnable,
                                               &PlayerSwitches::HasWirelessHeadphones,
                                               &TesterSwitches::UsesRemoteValues,
                                               &TesterSwitches::FetchesSongs,
                                               &TesterSwitches::DownloadsCosmetics};

const Stored<bool>& SwitchNamed(const std::string& key) {
    const auto found = std::ranges::find(allSwitches, key, [](const auto* one) { return one->key; });
    if (found == std::end(allSwitches)) throw std::runtime_error("there is no setting " + key);
    return **found;
}

void Tell(const std::string& text) { ToastManager::Instance().showToast(text); }

int Next(int value, int way, int count) { return (value + way + count) % count; }

// Returns the frame rates to choose from: 30, 60, and the display's own rate if that is higher.
std::vector<int> FrameRates() {
    std::vector<int> rates{30, std::min(60, SettingController::maxFPS())};
    if (SettingController::maxFPS() > 60) rates.push_back(SettingController::maxFPS());
    return rates;
}

}

// ---- switches

void SettingSwitch::Start() {
    box->Init(SwitchNamed(setting)());
    UpdateDimming();
}

void SettingSwitch::UpdateDimming() {
    const float strength = within.empty() || SwitchNamed(within)() ? 1 : dim;
    for (Drawable* part : object->GetAllBelow<Drawable>(true))
        if (part->object != object) part->color.a = strength;
}

void SettingSwitch::Change() {
    const Stored<bool>& value = SwitchNamed(setting);
    value.Set(!value());
    box->Toggle();
    object->NeedAbove<SettingScreen>().ApplySwitches();
}

void SettingScreen::ApplySwitches() {
    for (SettingSwitch* row : object->GetAllBelow<SettingSwitch>()) row->UpdateDimming();
    AudioManager2& sound = AudioManager2::Instance();
    if (SettingController::isSfxOn() != (sound.sfxVolume() > 0)) sound.EffectOn(SettingController::isSfxOn());
    if (SettingController::isBgMusicOn() != (sound.musicVolume() > 0)) sound.MusicOn(SettingController::isBgMusicOn());
    const std::string output = SettingController::OutputInUse();
    SettingController::ApplyToDevice();
    if (SettingController::OutputInUse() != output)
        SelectOutput(SettingController::OutputInUse()); // shows the delay of the new output
    if (!GameController::THIS) return;
    GameController& run = *GameController::THIS;
    run.SetTapAreaTransparent();
    if (run.musicController->levelData) run.musicController->levelData->SetupNoteMainOrSub();
    if (auto display = The<Game>().Find<GameUI>()) display->ApplySetting();
}

// ---- opening and closing

void SettingScreen::Enable() {
    deviceDelayWhenShown = SettingController::GetTimeNoteDelay("");
    bluetoothDelayWhenShown = SettingController::GetTimeNoteDelay("bluetooth");
    languageWhenShown = Language::Current();
    SelectOutput(SettingController::OutputInUse());
}

void SettingScreen::Start() {
    debugPanel->SetActive(PlayerDataStore::IsDebugMode);
    debugSongDataUrl->Set(TesterSwitches::CatalogueAddress());
    for (const auto& row : listNotInSong) Switch(row, !GameController::THIS);
    OnUpdateLanguageText();
}

void SettingScreen::Disable() {
    if (GameController::THIS) GameController::THIS->LoadNoteTimeDelayConfig();
    if (Language::Current() != languageWhenShown) {
        for (TextTranslatorUI* text : The<Game>().FindAll<TextTranslatorUI>(true)) text->OnUpdateTextLandguage();
        if (auto display = The<Game>().Find<GameUI>()) display->UpdateScoreInfo();
    }
    ReportDelays();
}

void SettingScreen::ReportDelays() const {
    const auto report = [](const char* output, const char* name, float before) {
        const float now = SettingController::GetTimeNoteDelay(output);
        if (now != before) The<Analytics>().Note("AdjustLatency:" + The<Device>().model + name, now);
        return now != before;
    };
    report("", ":device", deviceDelayWhenShown) || report("bluetooth", ":bluetooth", bluetoothDelayWhenShown);
}

void SettingScreen::ShowValues() {
    const int area = SettingController::TapAreaPositionSetting();
    txtTapAreaPositionSetting->text =
        area == customTapArea ? ShowNumber(SettingController::TapAreaPosition()) : Translate(tapAreaNames[area]);
    txtQualitySetting->text = Translate(qualityNames[SettingController::Quality()]);
    txtFPSSetting->text = std::to_string(SettingController::FPS());
    txtPlinkaroPlayerSensitivity->text = ShowNumber(SettingController::PlayerSensitivity());
    txtLanguageSetting->text = GameConfig::LANGUAGES_NAME[std::size_t(Language::Current())];
    txtVersion->text = "v" + GameConfig::GAME_VERSION_STR;
    UpdateDelayTimeText();
}

// ---- the delay of notes

void SettingScreen::SelectOutput(const std::string& output) {
    SettingController::CurrentAudioOutputDeviceSelected = output;
    buttonInternalSpeaker->isVisible = output.empty();
    buttonHeadphones->isVisible = !output.empty();
    UpdateDelayTimeText();
}

void SettingScreen::UpdateDelayTimeText() {
    const float delay = SettingController::GetTimeNoteDelay(SettingController::CurrentAudioOutputDeviceSelected);
    txtDelayTime->text = ShowNumber(delay) + "ms";
}

void SettingScreen::ChangeDelay(int steps) {
    const std::string& output = SettingController::CurrentAudioOutputDeviceSelected;
    const float most = float(GameConfig::MAX_LATENCY_AUDIO_TIME);
    const float delay =
        SettingController::GetTimeNoteDelay(output) + float(steps * GameConfig::ADJUST_LATENCY_TIME_STEP);
    SettingController::SetTimeNoteDelay(std::clamp(delay, -most, most), output);
    UpdateDelayTimeText();
}

// ---- graphics

void SettingScreen::ChangeFPS(int way) {
    const std::vector<int> rates = FrameRates();
    const auto now = std::ranges::find(rates, SettingController::FPS());
    const int count = int(rates.size()), index = int(now - rates.begin());
    const int next = index < count ? Next(index, way, count) : way > 0 ? 0 : count - 1;
    SettingController::SetFPS(rates[std::size_t(next)]);
    ShowValues();
}

void SettingScreen::ChangeQuality(int way) {
    SettingController::SetQuality(Next(SettingController::Quality(), way, int(std::size(qualityNames))));
    ShowValues();
}

// ---- the judgement line and the notes

void SettingScreen::ChangeTapAreaPosition(int way) {
    const int count = SettingController::HasCustomTapAreaPosition() ? customTapArea + 1 : customTapArea;
    SettingController::SetTapAreaPositionSetting(Next(SettingController::TapAreaPositionSetting(), way, count));
    ShowValues();
    if (!GameController::THIS || GameController::THIS->IsHasNoteDownToUp()) return;
    GameController::THIS->LoadTapAreaPositionConfig();
    GameController::THIS->UpdateTapAreaPosition(slideOfLine);
}

void SettingScreen::OnUpdateCustomTapAreaPosition(float height) {
    SettingController::SetCustomTapAreaPosition(height);
    SettingController::SetTapAreaPositionSetting(customTapArea);
    ChangeTapAreaPosition(0);
}

void SettingScreen::OnNoteDirectionClick() {
    SettingController::SetCurrentNoteDirection(1 - SettingController::CurrentNoteDirection());
}

void SettingScreen::ChangeSensitivity(float amount) {
    const float tenths = std::round((SettingController::PlayerSensitivity() + amount) * 10);
    SettingController::SetPlayerSensitivity(tenths / 10);
    ShowValues();
}

// ---- the language. Other screens are updated when this one closes

void SettingScreen::ChangeLanguage(int way) {
    Language::SetCurrent(Next(Language::Current(), way, int(GameConfig::LANGUAGES_CODE.size())));
    OnUpdateLanguageText();
}

void SettingScreen::OnUpdateLanguageText() {
    for (TextTranslatorUI* text : object->GetAllBelow<TextTranslatorUI>(true)) text->OnUpdateTextLandguage();
    ShowValues();
}

// ---- downloads and progress

void SettingScreen::OClearCachedDataButtonClicked() {
    LevelController& level = TheLevel();
    level.ClearAllCachedSongAssets();
    Wardrobe::Instance().DeleteAllDownloadedAssetFiles();
    PlayerStorage& player = StorageRegistry::Instance().GetPlayerStorage();
    player.SetSongDataCachedTime({});
    player.SetSongDataAdsCachedTime({});
    const std::string left = DownloadFolders::Clear();
    Tell(left.empty() ? Translate("Successfully") : Format(Translate("Can't be deleted: {0}"), left));
}

void SettingScreen::OnSongDataUrlChanged() { TesterSwitches::CatalogueAddress.Set(debugSongDataUrl->text); }

void SettingScreen::OnClearData() {
    const auto clear = [] {
        The<Settings>().DeleteAll();
        PlayerDataStore::ResetFlags();
        TheLevel().UnlockFirstWeek();
        TheLevel().ResetDifficultMode();
        TheLevel().currentWeek = 0;
        SceneController::OpenTitle();
    };
    CommonPopup::ins->AskBeforeLoss(Translate("Delete all progress and settings?"), {ForEver(), clear});
}

void SettingScreen::OnRestartApp() {
    if (auto& loader = SongDataLoaderController::ins) {
        loader->isStartDownloadSongData = loader->isDownloadedSongData = false;
        loader->isStartDownloadSongDataAds = loader->isDownloadedSongDataAds = false;
    }
    SceneController::OpenTitle();
}

void SettingScreen::OnClickEnableDebugMode() {
    if (GameConfig::DEBUG_MODE_ENABLE < 1 || ++debugTapCount < tapsForDebugMode) return;
    Tell(Translate("Debug mode enabled!"));
    PlayerDataStore::IsDebugMode = true;
    SceneController::OpenTitle();
}

REGISTER(SettingScreen)
REGISTER(SettingSwitch)

}
