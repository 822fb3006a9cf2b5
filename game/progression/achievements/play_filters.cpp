#include "game/progression/achievements/play_filters.h"
#include "engine/base/register.h"
#include "engine/base/text.h"
#include "game/core/common_extensions.h"
#include "game/core/content_fault.h"
#include "game/progression/activity/action_event.h"
#include "game/ui/widgets/colors.h"

namespace turnsong {

REGISTER(GameModeFilter)
REGISTER(DifficultyModeFilter)
REGISTER(PlayAtDayOfWeekFilter)
REGISTER(LimitLaneFilter)
REGISTER(ActionEventFilter)

std::optional<GameMode> GameModeFilter::Mode() const {
    const auto mode = ValueNamed<GameMode>(gameMode);
    if (!mode) LogContentFault(*this, "gameMode", Format("there is no mode \"{}\"", gameMode));
    return mode;
}

bool GameModeFilter::Fits(const MatchRecorder& record) {
    const auto mode = Mode();
    return mode && (record.GetGameMode() == *mode) == playedInMode;
}

std::string GameModeFilter::NameOfMode() const {
    const auto mode = Mode();
    return mode ? Translated(CommonExtensions::GetDescription(*mode)) : "";
}

std::string GameModeFilter::Description() const { // the translated text contains the colour
    return Format(Translated("Finish song in <color=#00FF00>{0}</color> mode"), NameOfMode());
}

std::string GameModeFilter::ReplaceKeywords(std::string text) const {
    return Replace(std::move(text), "~mode~", Colored(ConditionColors::GREEN, NameOfMode()));
}

std::string DifficultyModeFilter::Description() const {
    return Format(Translated("Play in {0} mode"), Translated(NameOf(difficultMode)));
}

std::string PlayAtDayOfWeekFilter::Description() const {
    return Format(Translated("Playing from {0} to {1} on {2}"), fromHour, toHour, Translated(NameOf(dayOfWeek)));
}

bool PlayAtDayOfWeekFilter::Fits(const MatchRecorder& record) {
    const auto day = std::chrono::floor<std::chrono::days>(record.date);
    const auto hour = float(std::chrono::floor<std::chrono::hours>(record.date - day).count());
    return std::chrono::weekday(day).c_encoding() == unsigned(dayOfWeek) && fromHour <= hour && hour <= toHour;
}

std::string LimitLaneFilter::Description() const { return Format(Translated("Only press on {0} lanes"), limitLane); }

bool ActionEventFilter::Check(const IFilterContext& context) {
    const auto* action = dynamic_cast<const ActionEventActivityData*>(&context);
    return action && action->Event->eventId == eventId;
}

std::string ActionEventFilter::Description() const { return Translated("Hit") + " " + eventId; }

}
