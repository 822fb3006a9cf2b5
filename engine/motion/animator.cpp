#include "engine/motion/animator.h"
#include "engine/base/log.h"
#include "engine/base/register.h"
#include "engine/motion/clip.h"
#include "engine/scene/game.h"
#include <algorithm>

namespace engine {

REGISTER(AnimatorTransition)
REGISTER(AnimatorState)
REGISTER(AnimatorParameter)
REGISTER(AnimationController)
REGISTER(Animator)

constexpr double MAX_ROUNDS = 100; // loops of a clip within one frame for which events are called

static std::vector<Ref<Animator>> running; // in the order in which they were switched on

void StepAnimators() {
    std::erase_if(running, [](const Ref<Animator>& animator) { return !animator; });
    static std::vector<Ref<Animator>> all; // static, so that its memory is reused
    all = running;
    for (const Ref<Animator>& animator : all) {
        if (!animator || !animator->IsOn()) continue;
        Game& game = *animator->object->game;
        const double seconds = animator->isRealTime ? game.clock.unscaledDelta : game.clock.delta;
        game.Guard(*animator, [&] { animator->Advance(float(seconds)); });
    }
}

const AnimatorState* AnimationController::Find(std::string_view state) const {
    const auto found = std::ranges::find(states, state, &AnimatorState::name);
    return found == states.end() ? nullptr : &*found;
}

const AnimatorParameter* AnimationController::FindParameter(std::string_view name) const {
    const auto found = std::ranges::find(parameters, name, &AnimatorParameter::name);
    return found == parameters.end() ? nullptr : &*found;
}

// ---- parameters

bool Animator::HasTrigger(std::string_view name) const {
    if (!controller || name.empty()) return false;
    const auto has = [&](const auto& transitions) {
        return std::ranges::find(transitions, name, &AnimatorTransition::trigger) != transitions.end();
    };
    return has(controller->fromAny) ||
           std::ranges::any_of(controller->states, [&](const AnimatorState& state) { return has(state.transitions); });
}

void Animator::SetTrigger(const std::string& name) {
    TakeController();
    if (HasTrigger(name) && std::ranges::find(triggers, name) == triggers.end()) triggers.push_back(name);
}

void Animator::ResetTrigger(const std::string& name) { std::erase(triggers, name); }

bool Animator::HasFloat(std::string_view name) const { return controller && controller->FindParameter(name); }

void Animator::SetFloat(const std::string& name, float value) { floats[name] = value; }

float Animator::GetFloat(std::string_view name) const {
    const AnimatorParameter* parameter = controller ? controller->FindParameter(name) : nullptr;
    if (!parameter) return 0;
    const auto set = floats.find(name);
    return set == floats.end() ? parameter->value : set->second;
}

// ---- states

void Animator::Enable() {
    running.push_back(this);
    TakeController();
}

void Animator::Disable() {
    std::erase(running, Ref<Animator>(this));
    taken = nullptr;
    triggers.clear();
}

void Animator::SetController(std::shared_ptr<AnimationController> other) {
    controller = std::move(other);
    taken = nullptr;
    TakeController();
}

static void RemoveTransitionsToUnknownStates(AnimationController& controller) {
    const auto isBroken = [&](const AnimatorTransition& transition) {
        if (controller.Find(transition.to)) return false;
        LogError("{} has no state {} to go to", controller.name, transition.to);
        return true;
    };
    std::erase_if(controller.fromAny, isBroken);
    for (AnimatorState& state : controller.states) std::erase_if(state.transitions, isBroken);
}

static void LogUnknownValues(const AnimationController& controller) {
    for (const AnimatorState& state : controller.states) {
        if (!state.clip) continue;
        for (const ClipCurve& curve : state.clip->curves)
            if (!IsClipValue(curve.value))
                LogError("{}/{}: there is no value {} to animate", controller.name, state.name, curve.value);
    }
}

void Animator::TakeController() {
    if (taken == controller) return;
    taken = controller;
    if (taken && !std::exchange(taken->isChecked, true)) {
        RemoveTransitionsToUnknownStates(*taken);
        LogUnknownValues(*taken);
    }
    now = next = {};
    if (taken && !taken->states.empty()) now.state = &taken->states.front();
    triggers.clear();
}

std::string Animator::StateName() const { return taken && now.state ? now.state->name : ""; }

float Animator::StateTime() const { return taken && now.state ? float(now.time) : 0; }

const AnimationClip* Animator::ClipOf(std::string_view name) const {
    const AnimatorState* state = controller ? controller->Find(name) : nullptr;
    return state ? state->clip.get() : nullptr;
}

float Animator::ClipLength(std::string_view name) const {
    const AnimationClip* clip = ClipOf(name);
    return clip ? clip->Length() : 0;
}

void Animator::Play(const std::string& state) { PlayAt(state, 0); }

void Animator::PlayAt(const std::string& name, float time) {
    TakeController();
    const AnimatorState* state = taken ? taken->Find(name) : nullptr;
    if (!state) return LogWarning("{} has no animation {}", object ? PathOf(*object) : "an animator", name);
    now = {state, time, time - 1e-6};
    next = {};
}

// ---- a frame

void Animator::Advance(float seconds) {
    TakeController();
    if (!taken || !now.state) return;
    Events due;
    const double passed = double(seconds) * speed;
    Run(now, passed, due);
    if (next.state) {
        Run(next, passed, due);
        blended += float(passed);
        if (blended >= blend) now = std::exchange(next, {});
    }
    if (!next.state) TakeTransition();
    Show(now, 1);
    if (next.state) Show(next, blended / blend);
    for (const ClipEvent& event : due) Call(event); // last, because they may change everything
}

void Animator::Run(Playing& playing, double seconds, Events& due) const {
    const AnimatorState& state = *playing.state;
    const double length = state.clip ? state.clip->Length() : 0;
    const double pace = state.speed * (state.speedParameter.empty() ? 1 : GetFloat(state.speedParameter));
    if (length > 0) playing.time += seconds * pace / length;
    else playing.time = 1; // a clip without length ends immediately
    if (!state.clip || playing.time <= playing.told) return;
    const double lastRound = state.clip->isLooping ? std::floor(playing.time) : 0;
    for (double round = std::max({0.0, std::floor(playing.told), lastRound - MAX_ROUNDS}); round <= lastRound; ++round)
        for (const ClipEvent& event : state.clip->events) {
            const double at = round + (length > 0 ? event.time / length : 0);
            if (at > playing.told && at <= playing.time) due.push_back(event);
        }
    playing.told = playing.time;
}

void Animator::TakeTransition() {
    const auto isDue = [this](const AnimatorTransition& transition) {
        const bool isAsked =
            transition.trigger.empty() || std::ranges::find(triggers, transition.trigger) != triggers.end();
        return isAsked && now.time >= transition.exitTime;
    };
    const std::vector<AnimatorTransition>* const both[] = {&taken->fromAny, &now.state->transitions};
    for (const auto* transitions : both) {
        const auto found = std::ranges::find_if(*transitions, isDue);
        if (found != transitions->end()) return Enter(*found);
    }
}

void Animator::Enter(const AnimatorTransition& transition) {
    std::erase(triggers, transition.trigger);
    blend = transition.blend;
    blended = 0;
    // Shows how far the old clip has come in this frame. Values that the next state doesn't change stay like that.
    if (blend <= 0) Show(now, 1);
    (blend > 0 ? next : now) = {taken->Find(transition.to)};
}

void Animator::Show(const Playing& playing, float weight) const {
    const auto& clip = playing.state->clip;
    if (!clip) return;
    const double time = clip->isLooping ? playing.time - std::floor(playing.time) : std::clamp(playing.time, 0.0, 1.0);
    ShowClip(*clip, float(time * clip->Length()), *object, weight);
}

void Animator::Call(const ClipEvent& event) const {
    Argument argument = event.argument;
    if (!event.to.empty()) {
        Object* const meant = object->Child(event.to);
        if (!meant) return LogWarning("{} has no {} for {}", PathOf(*object), event.to, event.operation);
        argument = Link{meant->thingId};
    }
    for (std::size_t i = 0; i < object->components.size(); ++i) {
        Component& component = *object->components[i];
        const Operation* operation = component.IsGone() ? nullptr : component.type->FindOperation(event.operation);
        if (!operation) continue;
        const std::string fault = operation->Fault(argument);
        if (!fault.empty()) LogWarning("{}: {}", PathOf(*object), fault);
        object->game->Guard(component, [&] { operation->call(BeginOf(component), argument); });
        return;
    }
    LogWarning("{} has nothing that can {}", PathOf(*object), event.operation);
}

}
