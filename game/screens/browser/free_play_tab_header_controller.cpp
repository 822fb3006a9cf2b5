#include "game/screens/browser/free_play_tab_header_controller.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll.h"
#include "game/assets/song_data_loader_controller.h"
#include "game/catalogue/level_controller.h"
#include "game/screens/browser/free_play_controller.h"
#include "game/ui/localisation/in_script_text_translator_ui.h"
#include "game/ui/widgets/ui_object_utils.h"
#include <cmath>
#include <unordered_set>

namespace turnsong {

void FreePlayTabHeader::FitText() {
    float& width = object->Need<RectArea>().sizeDelta.x;
    if (usualWidth == 0) usualWidth = width;
    const float margins = -text->object->Need<RectArea>().sizeDelta.x;
    width = std::max(usualWidth, std::ceil(text->PreferredSize().x) + margins);
}

static std::string NameOfTab(int tab, const std::string& id) { return Format("Tab_{}{}", tab, id); }

// Returns the first week of each group; for practice, the first that is unlocked in the story. Other lists leave out a
// group whose first week contains only the tutorial.
std::vector<WeekInfo> FreePlayTabHeaderController::GetWeekPerMod() const {
    const LevelController& level = TheLevel();
    std::vector<WeekInfo> weeks;
    std::unordered_set<std::string> known;
    for (const WeekInfo& week : level.weeksInfo) {
        if (isForPractice && !level.IsWeekUnlocked(GameMode::StoryMode, week.week)) continue;
        if (!known.insert(week.modId).second) continue;
        const bool isLesson = week.weekId == "week0" && level.GetWeekSong(week.weekId).size() < 2;
        if (!isLesson || isForPractice) weeks.push_back(week);
    }
    return weeks;
}

void FreePlayTabHeaderController::LoadListTabHeader(FreePlayController& page, int tab, const std::string& id) {
    freePlayController = &page;
    AddTab(*allTemplate, ALL_SONGS, "");
    const SongDataPtr& catalogue = TheLevel().songData;
    if (!isForPractice || (catalogue && !catalogue->listNewSongsID.empty())) AddTab(*newTemplate, NEWS_SONGS, "");
    AddTab(*favoriteTemplate, FAVOURITE_SONGS, "");
    if (const auto& loader = SongDataLoaderController::ins)
        loader->onDownloadedSongData.Add(this, [this] { AddWeeks(); });
    SetTabEnable(tab, id);
}

// Adds tabs for groups that have none yet. Weeks can be unlocked or downloaded at any time.
void FreePlayTabHeaderController::AddWeeks() {
    for (const WeekInfo& week : GetWeekPerMod()) {
        if (HasTab(MOD_SONGS, week.modId)) continue;
        FreePlayTabHeader& header = AddTab(*weekTemplate, MOD_SONGS, week.modId);
        header.setActive(false);
        InScriptTextTranslatorUI::Show(*header.text, week.weekName);
        if (week.iconOP) header.icon->picture = week.iconOP;
        UiObjectUtils::FitHeightToSpriteAspect(*header.icon);
    }
    if (!gSearchBox) return;
    gSearchBox->SetParent(tabs.Get(), false);
    gSearchBox->SetIndex(-1);
}

FreePlayTabHeader& FreePlayTabHeaderController::AddTab(const Template& original, int tab, const std::string& modId) {
    Object* made = Instantiate(*original.object, tabs.Get());
    made->name = NameOfTab(tab, modId);
    auto& header = made->Need<FreePlayTabHeader>();
    header.tab = tab;
    header.modId = modId;
    made->Need<Button>().onClick.Add(
        this, [this, &header] { freePlayController->SelectListSong(header.tab, false, header.modId, 0); });
    tabHeaders.push_back(&header);
    return header;
}

void FreePlayTabHeaderController::SetTabEnable(int tab, const std::string& id) {
    AddWeeks();
    const std::string name = NameOfTab(tab, id);
    for (const auto& header : tabHeaders) {
        const bool isChosen = header->object->name == name;
        header->setActive(isChosen);
        static_cast<FreePlayTabHeader&>(*header).FitText();
        if (isChosen) ScrollTo(*header->object);
    }
}

bool FreePlayTabHeaderController::HasTab(int tab, const std::string& id) const {
    const std::string name = NameOfTab(tab, id);
    return std::ranges::any_of(tabHeaders, [&](const auto& header) { return header->object->name == name; });
}

// Scrolls until the tab and a part of its neighbours are visible.
void FreePlayTabHeaderController::ScrollTo(const Object& tab) {
    tabs->Need<Layout>().Arrange();
    auto& view = object->Need<ScrollView>();
    const float reach = tab.Need<RectArea>().Size().x, middle = tab.position.x;
    const float width = RectangleOf(*object).Size().x;
    view.SetOffset({std::clamp(view.Offset().x, middle + reach - width, middle - reach), 0});
}

REGISTER(FreePlayTabHeader)
REGISTER(FreePlayTabHeaderController)

}
