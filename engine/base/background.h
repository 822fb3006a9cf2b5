#pragma once
#include <chrono>
#include <functional>
#include <future>
#include <memory>
#include <type_traits>

namespace engine {

// A small pool of worker threads, shared by the whole program. Tasks start in the order in which they were added.
// AddBackgroundTask returns the task's number, for MoveTaskToFront and CancelTask.
int AddBackgroundTask(std::function<void()> task);
void MoveTaskToFront(int task); // moves the task to the front of the queue, unless it has already started
bool CancelTask(int task);      // removes it from the queue; false if it has already started and will run to its end

// True on a worker thread. Slow calls are fine there, because no frame waits for them.
inline thread_local bool isWorkerThread = false;

// Runs a slow task on a worker thread. It must not touch any Thing, and whatever it refers to has to outlive it.
template<class F> auto RunInBackground(F run) {
    const auto task = std::make_shared<std::packaged_task<std::invoke_result_t<F>()>>(std::move(run));
    AddBackgroundTask([task] { (*task)(); });
    return task->get_future();
}

// True if there is a window. Frames then never wait for background tasks. In a headless run they do, so that every run
// with the same seed is the same.
inline bool hasWindow = false;

template<class Future> bool HasEnded(const Future& task) {
    if (!hasWindow) task.wait();
    return task.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

}
