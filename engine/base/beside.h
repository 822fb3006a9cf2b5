#pragma once
#include <chrono>
#include <functional>
#include <future>
#include <memory>
#include <type_traits>

namespace engine {

// A few worker threads that all share. Tasks begin in the order in which they were given, and are known by a number.
int RunBeside(std::function<void()> task);
void Hurry(int task);  // it is the next one to be begun, if it wasn't yet
bool GiveUp(int task); // false: it was begun, and will end

// True on a worker thread: only there may a call take long.
inline thread_local bool isBeside = false;

// Runs a slow task on a worker thread. It must not touch any Thing, and whatever it refers to has to outlive it.
template<class F> auto Beside(F run) {
    const auto task = std::make_shared<std::packaged_task<std::invoke_result_t<F>()>>(std::move(run));
    RunBeside([task] { (*task)(); });
    return task->get_future();
}

// True with a window: frames never wait for a task. Without one they do, so that every run is the same.
inline bool isWatched = false;

template<class Future> bool HasEnded(const Future& task) {
    if (!isWatched) task.wait();
    return task.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

}
