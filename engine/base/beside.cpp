#include "engine/base/beside.h"
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace engine {

constexpr int THREADS = 3;

namespace {

class Workers {
public:
    Workers() {
        for (int i = 0; i < THREADS; ++i) std::thread([this] { Work(); }).detach();
    }

    void Add(std::function<void()> task) {
        const std::lock_guard lock(mutex);
        tasks.push_back(std::move(task));
        hasTask.notify_one();
    }

private:
    [[noreturn]] void Work() {
        for (std::unique_lock lock(mutex);;) {
            hasTask.wait(lock, [this] { return !tasks.empty(); });
            const auto task = std::move(tasks.front());
            tasks.pop_front();
            lock.unlock();
            task();
            lock.lock();
        }
    }

    std::mutex mutex;
    std::condition_variable hasTask;
    std::deque<std::function<void()>> tasks;
};

}

void RunBeside(std::function<void()> task) {
    static Workers& workers = *new Workers; // at work until the program ends
    workers.Add(std::move(task));
}

}
