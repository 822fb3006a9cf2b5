#pragma once
#include <chrono>
#include <functional>
#include <future>
#include <memory>
#include <type_traits>

namespace engine {

// A small pool of worker threads, shared by the whole program. Tasks start in the order in which they were added.
// RunBeside returns the task's number, for Hurry and GiveUp.
int RunBeside(std::function<void()> task);
void Hurry(int task);  // moves the task to the front of the queue, unless it has already started
bool GiveUp(int task); // removes the task from the queue; false if it has already started, and then it runs to its end

// True on a worker thread. Slow calls are only allowed there.
inline thread_local bool isBeside = false;

// Runs a slow task on a worker thread. It must not touch any Thing, and whatever it refers to has to outlive it.
template<class F> auto Beside(F run) {
    const auto task = std::make_shared<std::packaged_task<std::invoke_result_t<F>()>>(std::move(run));
    RunBeside([task] { (*task)(); });
    return task->get_future();
}

// True if there is a window. Frames then never wait for background tasks. In a headless run they do, so that every run
// with the same seed is the same.
inline bool isWatched = false;

template<class Future> bool HasEnded(const Future& task) {
    if (!isWatched) task.wait();
    return task.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

}
