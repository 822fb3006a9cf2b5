#pragma once
#include "engine/base/text.h"
#include "game/core/common_extensions.h"
#include "game/progression/achievements/achievement_filter.h"

namespace turnsong {

// Compares a number of a play's result with the one that content sets. Derived classes select the number.
template<class T> class NumberFilter : public PlayFilter, public IMatchResultFilter {
public:
    CompareMode compareModes = CompareMode::LESS_THAN;

    std::string Description() const override; // for example "Miss < 3"
    bool IsBroken(const MatchRecorder&) const override;
    std::string DescribeForRecord(const MatchRecorder& record) const override {
        return Describe(record, "{0} {1} {2}: {3}");
    }
    std::string DescribeForContext(const MatchRecordContext& context) const override {
        return Describe(*context.Record, "{0} {1} {2}: {3}");
    }

protected:
    struct Terms {
        const char* label;
        T MatchRecorder::* value;
        T limit;
    };
    virtual Terms GetTerms() const = 0;

    bool Fits(const MatchRecorder& record) override { return IsMet(record); }
    std::string Describe(const MatchRecorder&, const char* pattern) const; // fills in label, operator, limit, value

private:
    bool IsMet(const MatchRecorder& record) const {
        return CommonExtensions::Compare(compareModes, record.*GetTerms().value, GetTerms().limit);
    }
};

class ScoreFilter : public NumberFilter<int> {
public:
    int score = 0;

private:
    Terms GetTerms() const override { return {"Score", &MatchRecorder::score, score}; }

    FIELDS(ScoreFilter, PlayFilter, score, compareModes)
};

class PerfectFilter : public NumberFilter<int> {
public:
    int perfect = 0;

private:
    Terms GetTerms() const override { return {"Perfect", &MatchRecorder::perfectCount, perfect}; }

    FIELDS(PerfectFilter, PlayFilter, perfect, compareModes)
};

class GoodFilter : public NumberFilter<int> {
public:
    int good = 0;

private:
    Terms GetTerms() const override { return {"Good", &MatchRecorder::goodCount, good}; }

    FIELDS(GoodFilter, PlayFilter, good, compareModes)
};

class CoolFilter : public NumberFilter<int> {
public:
    int cool = 0;

private:
    Terms GetTerms() const override { return {"Cool", &MatchRecorder::coolCount, cool}; }

    FIELDS(CoolFilter, PlayFilter, cool, compareModes)
};

class MissFilter : public NumberFilter<int> {
public:
    int totalMiss = 0; // compared with the number of misses; for "No miss", use EQUALS and 0

    std::string Description() const override;

private:
    Terms GetTerms() const override { return {"Miss", &MatchRecorder::missCount, totalMiss}; }

    FIELDS(MissFilter, PlayFilter, totalMiss, compareModes)
};

class AccuracyFilter : public NumberFilter<float> {
public:
    float accuracy = 0; // percent

    bool IsBroken(const MatchRecorder&) const override { return false; } // it may rise and fall until the end
    std::string DescribeForRecord(const MatchRecorder& record) const override {
        return Describe(record, "{0} {1} {2}%: {3}%");
    }

private:
    Terms GetTerms() const override { return {"Accuracy", &MatchRecorder::accuracy, accuracy}; }

    FIELDS(AccuracyFilter, PlayFilter, accuracy, compareModes)
};

// Met if the play is among the best `rating` percent. Duels have no rating, so they never meet this.
class TopPercentFilter : public PlayFilter, public IMatchResultFilter {
public:
    float rating = 0; // percent; a play's own rating has to be below it

    std::string Description() const override;
    bool IsBroken(const MatchRecorder&) const override { return false; }
    // Never shows the condition as met, because the rating isn't known before the end of the song.
    std::string DescribeForRecord(const MatchRecorder&) const override;
    std::string DescribeForContext(const MatchRecordContext&) const override;

protected:
    bool Fits(const MatchRecorder& record) override { return IsMet(record); }
    virtual bool IsInTop(int rank) const { return float(rank) < rating; }
    virtual float Percent() const { return rating; }

private:
    bool IsMet(const MatchRecorder&) const;
    std::string Describe(bool isMet) const;

    FIELDS(TopPercentFilter, PlayFilter, rating)
};

// Met by the best possible rating.
class MaxTopPercentFilter : public TopPercentFilter {
    bool IsInTop(int rank) const override { return rank <= 1; }
    float Percent() const override { return 1; }

    FIELDS(MaxTopPercentFilter, TopPercentFilter)
};

}
