#include "game/progression/achievements/result_filters.h"
#include "engine/base/register.h"
#include "game/ui/widgets/colors.h"
#include <limits>

namespace turnsong {

REGISTER(ScoreFilter)
REGISTER(PerfectFilter)
REGISTER(GoodFilter)
REGISTER(CoolFilter)
REGISTER(MissFilter)
REGISTER(AccuracyFilter)
REGISTER(TopPercentFilter)
REGISTER(MaxTopPercentFilter)

template<class T> std::string NumberFilter<T>::Description() const {
    const Terms terms = GetTerms();
    return Format("{} {} {}", Translated(terms.label),
                  CommonExtensions::GetOperatorText(compareModes, ConditionColors::RED), terms.limit);
}

template<class T> bool NumberFilter<T>::IsBroken(const MatchRecorder& record) const {
    const Terms terms = GetTerms();
    // These numbers only grow during a song, so a limit that was passed stays passed. The only exception is the score,
    // if a stage event takes points away.
    const T value = record.*terms.value;
    if (compareModes == CompareMode::LESS_THAN) return value >= terms.limit;
    return compareModes == CompareMode::EQUALS && value > terms.limit;
}

template<class T> std::string NumberFilter<T>::Describe(const MatchRecorder& record, const char* pattern) const {
    const Terms terms = GetTerms();
    const std::string line = Format(pattern, Translated(terms.label), CommonExtensions::GetOperatorText(compareModes),
                                    terms.limit, record.*terms.value);
    return Colored(ConditionColors::Of(IsMet(record)), line);
}

template class NumberFilter<int>;
template class NumberFilter<float>;

std::string MissFilter::Description() const {
    return totalMiss < 1 ? Translated("No miss") : NumberFilter::Description();
}

bool TopPercentFilter::IsMet(const MatchRecorder& record) const {
    return IsInTop(record.rating) && !dynamic_cast<const DuelMatchRecorder*>(&record);
}

std::string TopPercentFilter::Description() const {
    return Format(Translated("Get into {0}% of top players"), Percent());
}

std::string TopPercentFilter::Describe(bool isMet) const {
    return Colored(ConditionColors::Of(isMet), Format(Translated("{0}% of top players"), Percent()));
}

std::string TopPercentFilter::DescribeForRecord(const MatchRecorder&) const { return Describe(false); }

std::string TopPercentFilter::DescribeForContext(const MatchRecordContext& context) const {
    return Describe(IsMet(*context.Record));
}

}
