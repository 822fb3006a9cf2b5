#include "engine/scene/routine.h"
#include "engine/base/clock.h"

namespace engine {

bool Routine::Step() const {
    if (!IsRunning()) return false;
    const auto keep = state;
    keep->isStepping = true;
    keep->frame.resume();
    keep->isStepping = false;
    const bool goesOn = !keep->frame.done() && !keep->isStopped;
    if (!goesOn) keep->Close();
    if (auto error = std::exchange(keep->error, nullptr)) std::rethrow_exception(error);
    return goesOn;
}

void Routine::Stop() const {
    if (state) state->Stop();
}

// First stops the routine that this one waits for, because it may use local variables of this one.
bool Routine::State::Stop() {
    isStopped = true;
    const bool isIdle = (!inner || inner->Stop()) && !isStepping;
    if (isIdle) Close();
    return isIdle;
}

Routine Routines::Start(Routine routine, const void* host, const void* owner) {
    if (!routine.IsRunning() || routine.state->isHosted) return routine;
    routine.state->isHosted = true;
    jobs.push_back(std::make_unique<Job>());
    Job& job = *jobs.back();
    job.host = host;
    job.owner = owner;
    job.stack.push_back(routine);
    Advance(job);
    return routine;
}

void Routines::StopAllOn(const void* host) { StopAll(&Job::host, host); }
void Routines::StopAllOf(const void* owner) { StopAll(&Job::owner, owner); }

void Routines::StopAll(const void* Job::* of, const void* who) {
    for (std::size_t i = 0; i < jobs.size(); ++i) { // by index, because clean-up code may start other routines
        Job& job = *jobs[i];
        if (job.*of != who || job.isOver) continue;
        job.isOver = true;
        job.stack.front().Stop();
    }
}

void Routines::Advance(Job& job) {
    try {
        // The test belongs to the routine on top. If that was stopped, the one that waits for it continues.
        if (job.test && job.stack.back().IsRunning() && !job.test()) return;
        job.watched = {};
        while (!job.isOver) {
            const Routine top = job.stack.back();
            if (!top.Step()) { // ended: the routine that waited for it continues in the same step
                if (job.stack.size() == 1 || !job.stack.front().IsRunning()) break;
                job.stack.pop_back();
                job.stack.back().state->inner = nullptr;
                continue;
            }
            const Routine* waitedFor = top.As<Routine>();
            if (waitedFor && !waitedFor->IsRunning()) continue;
            if (!waitedFor || waitedFor->state->isHosted) return TakeWait(job);
            top.state->inner = waitedFor->state;
            job.stack.push_back(*waitedFor);
        }
    } catch (...) {
        job.stack.front().Stop();
        if (onError) onError(job.owner, std::current_exception());
    }
    End(job);
}

void Routines::End(Job& job) {
    job.isOver = true;
    for (; job.stack.size() > 1; job.stack.pop_back()) job.stack.back().state->Close();
    const auto ended = job.stack.front().state;
    ended->Close();
    for (std::size_t i = 0; ended->isWatched && i < jobs.size(); ++i)
        if (!jobs[i]->isOver && jobs[i]->watched.state == ended) Advance(*jobs[i]);
}

void Routines::TakeWait(Job& job) {
    const auto lastKind = job.kind;
    const double lastDue = job.due;
    job.test = nullptr;
    job.kind = Wait::Frame;
    job.due = -1;
    job.frame = clock.frame;
    const Routine& top = job.stack.back();
    if (auto other = top.As<Routine>()) {
        job.watched = *other;
        other->state->isWatched = true;
    }
    if (auto until = top.As<Until>()) job.test = until->test;
    auto wait = top.As<Wait>();
    if (!wait) return;
    job.kind = wait->kind;
    if (wait->kind != Wait::Seconds && wait->kind != Wait::RealSeconds) return;

    // A wait that directly follows another one is measured from the time at which that one was due, so that chains of
    // waits don't drift.
    const bool isGameTime = wait->kind == Wait::Seconds;
    const double now = isGameTime ? clock.game : clock.unscaled;
    const double length = isGameTime ? clock.delta : clock.unscaledDelta;
    const bool followsAnother = lastKind == wait->kind && lastDue >= 0 && lastDue > now - length;
    job.due = (followsAnother ? lastDue : now) + wait->seconds;
}

bool Routines::IsDue(const Job& job, Wait::Kind phase) const {
    const bool isFramePhase = job.kind <= Wait::RealSeconds;
    if (phase == Wait::Frame ? !isFramePhase || job.frame == clock.frame : job.kind != phase) return false;
    if (job.kind == Wait::Seconds && clock.game < job.due) return false;
    if (job.kind == Wait::RealSeconds && clock.unscaled < job.due) return false;
    return !job.watched.IsRunning();
}

void Routines::Run(Wait::Kind phase) {
    const std::size_t count = jobs.size(); // routines that start during this call have already run their first step
    for (std::size_t i = 0; i < count; ++i) {
        Job& job = *jobs[i];
        if (job.isOver) continue;
        if (!job.stack.front().IsRunning()) job.isOver = true;
        else if (IsDue(job, phase)) Advance(job);
    }
    if (phase == Wait::FrameEnd) std::erase_if(jobs, [](const auto& job) { return job->isOver; });
}

}
