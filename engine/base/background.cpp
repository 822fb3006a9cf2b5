#include "engine/base/background.h"
#include <algorithm>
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

    int Add(std::function<void()> run) {
        const std::lock_guard lock(mutex);
        tasks.push_back({++last, std::move(run)});
        hasTask.notify_one();
        return last;
    }

    void MoveTaskToFront(int number) {
        const std::lock_guard lock(mutex);
        const auto task = std::ranges::find(tasks, number, &Task::number);
        if (task != tasks.end()) std::rotate(tasks.begin(), task, task + 1);
    }

    bool CancelTask(int number) {
        std::function<void()> dropped; // declared before the lock, so that it is destroyed after unlocking
        const std::lock_guard lock(mutex);
        const auto task = std::ranges::find(tasks, number, &Task::number);
        if (task == tasks.end()) return false;
        dropped = std::move(task->run);
        tasks.erase(task);
        return true;
    }

private:
    struct Task {
        int number;
        std::function<void()> run;
    };

    [[noreturn]] void Work() {
        isWorkerThread = true;
        for (std::unique_lock lock(mutex);;) {
            hasTask.wait(lock, [this] { return !tasks.empty(); });
            auto run = std::move(tasks.front().run);
            tasks.pop_front();
            lock.unlock();
            run();
            run = nullptr; // before locking, because it can take long to free a result that nobody has fetched
            lock.lock();
        }
    }

    std::mutex mutex;
    std::condition_variable hasTask;
    std::deque<Task> tasks;
    int last = 0;
};

// Never destroyed, because the threads run until the program ends.
Workers& All() {
    static Workers& workers = *new Workers;
    return workers;
}

}

int AddBackgroundTask(std::function<void()> task) { return All().Add(std::move(task)); }
void MoveTaskToFront(int task) { All().MoveTaskToFront(task); }
bool CancelTask(int task) { return All().CancelTask(task); }

}
