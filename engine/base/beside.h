#pragma once
#include <chrono>
#include <functional>
#include <future>
#include <memory>
#include <type_traits>

namespace engine {

// Tasks are begun in turn, and known by their number.
int RunBeside(std::function<void()> task);
void Hurry(int task);  // it is the next one to be begun, if it wasn't yet
bool GiveUp(int task); // false: it was begun, and will end

// Whether this thread works beside the game, so that it can take its time.
inline thread_local bool isBeside = false;

// Does what takes long beside the game, on a few threads that all share. The task touches no things, and whatever it uses
// has to wait for its end.
template<class F> auto Beside(F run) {
    const auto task = std::make_shared<std::packaged_task<std::invoke_result_t<F>()>>(std::move(run));
    RunBeside([task] { (*task)(); });
    return task->get_future();
}

// Somebody looks on, so no frame waits. A run without a window does, and is the same each time.
inline bool isWatched = false;

template<class Future> bool HasEnded(const Future& task) {
    if (!isWatched) task.wait();
    return task.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

}
