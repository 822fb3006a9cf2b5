// The receptors, and the layout of lines and notes.
#include "engine/base/log.h"
#include "game/ads/ads_manager.h"
#include "game/core/debug_log.h"
#include "game/core/game_config.h"
#include "game/core/resource_families.h"
#include "game/core/setting_controller.h"
#include "game/cosmetics/wardrobe.h"
#include "game/gameplay/run/lane_game.h"
#include "game/gameplay/run/note_theme_data.h"

namespace turnsong {

constexpr float transparentAlpha = 155 / 255.0f;
constexpr float wideLine = -4;         // units; height of the line on a wide screen, if set to the middle
constexpr float hiddenRowHeight = -10; // units; where hidden rows start to slide in

// Templates are shared, so the player's colours and splashes need a copy.
static std::shared_ptr<Template> Copy(const Template& note) {
    auto copy = std::make_shared<Template>();
    copy->object = Clone(*note.object);
    return copy;
}

static std::shared_ptr<Template> Tinted(const Template& note, const std::vector<Color>& lanes) {
    auto tinted = Copy(note);
    tinted->object->Need<BoxBase>().customColors = lanes;
    return tinted;
}

static std::shared_ptr<Template> WithSplash(const Template& note, const std::shared_ptr<Template>& splash) {
    auto changed = Copy(note);
    changed->object->Need<BoxBase>().touchEffTemplate = splash;
    return changed;
}

Routine LaneGame::SetupTapAreasRoutine() {
    if (mapData->shortNote) boxSquareTemplate = mapData->shortNote;
    if (mapData->longNote) boxSquareLongTemplate = mapData->longNote;
    if (HasLanes()) TakeReceptors();
    if (Wardrobe::HasChosen(ItemKind::NOTES)) TakeNoteSkin();
    if (outfit.touchEffect)
        for (auto* note : {&boxSquareTemplate, &boxSquareLongTemplate})
            if (*note && (*note)->object->Need<BoxBase>().touchEffTemplate)
                *note = WithSplash(**note, outfit.touchEffect);
    co_return;
}

const std::shared_ptr<Template>& LaneGame::StageReceptors() const {
    return mapData->tapArea ? mapData->tapArea : gDefaultTapArea;
}

void LaneGame::TakeReceptors() {
    const auto& receptors = StageReceptors();
    if (!boxSquareTemplate || !boxSquareLongTemplate || !receptors)
        throw std::runtime_error("There is nothing to play with");
    ChangeTapArea(*receptors);
}

// Uses the player's note skin. Objects that the stage has attached to its receptors are moved to the new ones.
void LaneGame::TakeNoteSkin() {
    if (outfit.noteSkin) {
        const NoteThemeData& skin = outfit.noteSkin->object->Need<NoteThemeData>();
        const bool hasUsualRow = !mapData->tapArea || mapData->tapArea->object->Get<TapAreaController>();
        if (HasLanes() && hasUsualRow) ChangeTapArea(*skin.tapArea);
        boxSquareTemplate = skin.shortNote;
        boxSquareLongTemplate = skin.longNote;
    } else {
        LogError("Character selection khong ton tai trong Resources/notes. Kiem tra lai id cua nhan vat trong "
                 "CharacterSelectCell->characterModel (the note skin isn't loaded)");
    }
    const std::vector<Color> colors = LaneColors(Wardrobe::IdInUse(ItemKind::NOTES));
    if (!boxSquareTemplate || !boxSquareLongTemplate) return;
    boxSquareTemplate = Tinted(*boxSquareTemplate, colors);
    boxSquareLongTemplate = Tinted(*boxSquareLongTemplate, colors);
    for (ReceptorRow& row : rows) row.Tint(colors);
}

// Stages can also replace the receptors during a song. In modes without lanes there are none to replace.
void LaneGame::ChangeTapArea(const Template& original) {
    if (!HasLanes()) return;
    rows[1].isUpper = true;
    for (int i = 0; i < (HasSecondTapArea() ? 2 : 1); ++i) {
        const bool hasOwnUpperRow = i == 1 && mapData->perfectArea && &original == StageReceptors().get();
        Object* made = Instantiate(hasOwnUpperRow ? *mapData->perfectArea->object : *original.object, object);
        made->position = {0, i == 0 ? tapAreaPositionY : tapArea2PositionY, 0};
        made->SetActive(hasStarted && isLevelLoaded);
        if (Object* old = rows[i].area.Get()) {
            made->position = old->position;
            if (i == 0) rows[i].MoveAttachments(*made);
            musicController->Remove(old);
            old->DestroyNow();
        }
        rows[i].Take(*made);
        musicController->Add(made);
    }
    SetTapAreaTransparent();
}

void LaneGame::SetTapAreaTransparent() {
    for (ReceptorRow& row : rows) row.SetAlpha(SettingController::TapAreaTransparentEnabled() ? transparentAlpha : 1);
}

void LaneGame::ArrangeLines() {
    lines.clear();
    if (!HasLanes()) return;
    JudgementLine line;
    line.isRising = isNoteDownToUp;
    line.row = isNoteDownToUp ? 1 : 0;
    line.receptorRows = isNoteDownToUp ? std::vector{0, 1} : std::vector{0};
    line.container = boxsContainer;
    line.lanes = defaulBoxPos;
    line.entry = topTransform;
    line.exit = bottom1Transform;
    lines.push_back(line);
}

void LaneGame::LoadTapAreaPositionConfig() {
    tapAreaPositionY = CalculateTapAreaPositionY();
    tapArea2PositionY = GameConfig::PERFECT_LINE_POS_Y;
}

// The low setting keeps the line above an ad banner. On a wide screen, the middle one puts it below the singers' feet.
float LaneGame::CalculateTapAreaPositionY() const {
    if (IsHasNoteDownToUp()) return GameConfig::LINE_POS_Y;
    const Vec2 view = mainCamera->WorldView().Size();
    const int setting = SettingController::TapAreaPositionSetting();
    const float height = view.x > view.y && setting == 1 ? wideLine : SettingController::TapAreaPosition();
    if (setting != 0 || !AdsManager::IsBannerDisplayed()) return height;
    const float share = AdsManager::GetBannerHeight() / The<Renderer>().SafeArea().Size().y;
    const float bannerTop = (share * 2 - 1) * mainCamera->size;
    return std::max(height, bannerTop + GameConfig::LINE_POS_Y_OFFSET_LOW);
}

void LaneGame::ShowTapAreas() {
    for (ReceptorRow& row : rows) {
        if (!row.area || row.area->IsActive()) continue;
        row.area->position.y = hiddenRowHeight;
        row.area->SetActive(true);
    }
    UpdateTapAreaPosition(0.5f);
    PlaceLaneKeys();
}

void LaneGame::PlaceLaneKeys() {
    std::vector<Vec2> keys = LaneKeyPlaces();
    for (Vec2& key : keys) key = mainCamera->ToScreen({key.x, key.y});
    The<Input>().SetLanePlaces(std::move(keys));
}

std::vector<Vec2> LaneGame::LaneKeyPlaces() const {
    std::vector<Vec2> places; // a little below the middle of the screen, where all one-player modes take touches
    for (const auto& lane : defaulBoxPos) places.push_back({lane->WorldPosition().x, -mainCamera->size / 4});
    return places;
}

void LaneGame::UpdateTapAreaPosition(float seconds) {
    const float heights[] = {tapAreaPositionY * screenSizeRatio, tapArea2PositionY * screenSizeRatio};
    for (int i = 0; i < 2; ++i) {
        Object* area = rows[i].area.Get();
        if (!area) continue;
        The<Tweens>().Kill(area);
        if (seconds > 0) MoveLocalY(*area, heights[i], seconds);
        else area->position.y = heights[i];
    }
    for (JudgementLine& line : lines) line.height = heights[line.row];
    if (!lines.empty()) {
        SetDistance(lines[0].Distance());
        DebugLog::Log("distanceMoving :: {}", distanceMoving);
    }
    ScrollNotes(); // moves the notes even if the song is paused
}

void LaneGame::LoadNoteTimeDelayConfig() {
    Performance::LoadNoteTimeDelayConfig();
    PlaceNotes();
}

}
