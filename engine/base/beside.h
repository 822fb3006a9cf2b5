#pragma once
#include <functional>
#include <future>
#include <memory>
#include <type_traits>

namespace engine {

void RunBeside(std::function<void()> task);

// Does what takes long beside the game, on a few threads that all share. The task touches no things, and whatever it uses
// has to wait for its end.
template<class F> auto Beside(F run) {
    const auto task = std::make_shared<std::packaged_task<std::invoke_result_t<F>()>>(std::move(run));
    RunBeside([task] { (*task)(); });
    return task->get_future();
}

}
