#include "engine/motion/tween.h"
#include "engine/base/log.h"
#include "engine/base/service.h"
#include <algorithm>
#include <limits>

namespace engine {

constexpr double SHORTEST_PASS = 0.0001;       // seconds; a tween with shorter passes ends at once, even if it loops
constexpr std::size_t MAX_NEW_TWEENS = 10'000; // per frame; tweens of length 0 could create each other endlessly

struct Tween::State {
    struct Part {
        double at;
        std::shared_ptr<State> tween;
    };

    Link target, id;
    std::function<void(float)> apply;
    Callback<> onDone, onUpdate;
    std::vector<Part> parts;                  // the tweens of a sequence, sorted by time; otherwise empty
    double start = 0, delay = 0, seconds = 0; // `seconds` is the length of one pass
    int loops = 1, pass = 0;
    Ease ease = Ease::OutQuad;
    bool isPingPong = false, isRealTime = false, isPart = false, isKilled = false, isOver = false;

    double Length() const { return delay + seconds * std::max(loops, 1); }
    bool Concerns(const Thing& targetOrId) const { // false for parts of a sequence, which Tweens::Kill leaves alone
        return !isPart && (target.thingId == targetOrId.thingId || id.thingId == targetOrId.thingId);
    }
    bool IsGone() const;
    void RunTo(double time);
    void RunParts(double time);
    void BeginAgain();
    void Complete();
};

// True if the target is destroyed; for a sequence, if the targets of all its parts are.
bool Tween::State::IsGone() const {
    if (parts.empty()) return target.IsSet() && !target;
    bool movesAny = false;
    for (const Part& part : parts) {
        if (part.tween->parts.empty() && !part.tween->target.IsSet()) continue;
        if (!part.tween->IsGone()) return false;
        movesAny = true;
    }
    return movesAny;
}

// `time` is in seconds since the tween's creation or, in a sequence, since the moment at which the tween begins there.
void Tween::State::RunTo(double time) {
    time -= delay;
    if (isOver || time < 0) return;
    if (IsGone()) {
        isOver = true;
        return;
    }
    const bool isLast = seconds < SHORTEST_PASS || (loops >= 0 && time >= seconds * loops);
    const int reached = isLast ? std::max(loops, 1) - 1 : int(time / seconds);
    if (!parts.empty()) {
        for (; pass < reached && !isOver; ++pass) {
            RunParts(seconds);
            for (const Part& part : parts) part.tween->BeginAgain();
        }
        RunParts(isLast ? seconds : time - seconds * reached);
    } else if (apply) {
        const float t = isLast ? 1 : float(time / seconds - reached);
        apply(Eased(ease, isPingPong && reached % 2 == 1 ? 1 - t : t));
    }
    if (!isOver) onUpdate();
    if (!isLast || isOver) return;
    isOver = true;
    onDone();
}

void Tween::State::RunParts(double time) {
    for (const Part& part : parts)
        if (!isOver && time >= part.at) part.tween->RunTo(time - part.at);
}

void Tween::State::BeginAgain() {
    isOver = isKilled;
    pass = 0;
    for (const Part& part : parts) part.tween->BeginAgain();
}

void Tween::State::Complete() {
    loops = parts.empty() ? std::max(loops, 1) : pass + 1;
    RunTo(std::numeric_limits<double>::infinity());
}

// ---- tweens

Tween& Tween::SetEase(Ease ease) {
    state->ease = ease;
    return *this;
}

Tween& Tween::SetDelay(float seconds) {
    state->delay = seconds;
    return *this;
}

Tween& Tween::SetLoops(int count, bool isPingPong) {
    state->loops = count;
    state->isPingPong = isPingPong;
    return *this;
}

Tween& Tween::SetRealTime() {
    state->isRealTime = true;
    state->start = The<Tweens>().clock.unscaled;
    return *this;
}

Tween& Tween::SetId(const Thing* id) {
    state->id = {id->thingId};
    return *this;
}

Tween& Tween::OnDone(const Thing* owner, std::function<void()> run) {
    state->onDone = {owner, std::move(run)};
    return *this;
}

Tween& Tween::OnUpdate(const Thing* owner, std::function<void()> run) {
    state->onUpdate = {owner, std::move(run)};
    return *this;
}

bool Tween::IsRunning() const { return state && !state->isOver; }

void Tween::Kill(bool completes) const {
    if (!IsRunning()) return;
    if (completes) state->Complete();
    state->isKilled = state->isOver = true;
}

Until Tween::Done() const {
    return {[state = state] { return state->isOver; }};
}

Tween Animate(const Thing* target, float seconds, std::function<void(float)> apply) {
    Tweens& tweens = The<Tweens>();
    Tween tween;
    tween.state = std::make_shared<Tween::State>();
    if (target) tween.state->target = {target->thingId};
    tween.state->seconds = seconds;
    tween.state->apply = std::move(apply);
    tween.state->start = tweens.clock.game;
    tweens.running.push_back(tween.state);
    return tween;
}

Tween Delayed(const Thing* owner, float seconds, std::function<void()> run) {
    return Animate(owner, seconds, nullptr).OnDone(owner, std::move(run));
}

// ---- sequences

Sequence::Sequence() : Tween(Animate(nullptr, 0, nullptr)) {}

Sequence& Sequence::Append(Tween tween) { return Insert(float(state->seconds), std::move(tween)); }

Sequence& Sequence::Join(Tween tween) { return Insert(float(lastAt), std::move(tween)); }

Sequence& Sequence::Insert(float at, Tween tween) {
    lastAt = at;
    tween.state->isPart = true;
    state->seconds = std::max(state->seconds, at + tween.state->Length());
    auto& parts = state->parts;
    parts.insert(std::ranges::upper_bound(parts, double(at), {}, &State::Part::at), {at, tween.state});
    return *this;
}

Sequence& Sequence::AppendInterval(float seconds) {
    state->seconds += seconds;
    return *this;
}

Sequence& Sequence::AppendCall(const Thing* owner, std::function<void()> run) {
    return Append(Delayed(owner, 0, std::move(run)));
}

// ---- all tweens

void Tweens::Step() {
    const std::size_t most = running.size() + MAX_NEW_TWEENS;
    for (std::size_t i = 0; i < running.size() && i < most; ++i) { // includes tweens that are created during the loop
        Tween::State& tween = *running[i];
        if (tween.isOver || tween.isPart) continue;
        try {
            tween.RunTo((tween.isRealTime ? clock.unscaled : clock.game) - tween.start);
        } catch (const std::exception& error) {
            tween.isOver = true;
            LogError("a tween: {}", error.what());
        }
    }
    std::erase_if(running, [](const auto& tween) { return tween->isOver || tween->isPart; });
}

void Tweens::Kill(const Thing* targetOrId, bool completes) {
    if (!targetOrId) return;
    for (std::size_t i = 0, count = running.size(); i < count; ++i) {
        Tween tween;
        tween.state = running[i];
        if (tween.state->Concerns(*targetOrId)) tween.Kill(completes);
    }
}

bool Tweens::IsTweening(const Thing* targetOrId) const {
    return targetOrId && std::ranges::any_of(running, [&](const auto& tween) {
               return !tween->isOver && tween->Concerns(*targetOrId);
           });
}

}
