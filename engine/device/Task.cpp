#include "engine/device/Task.h"

#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace {
struct WaitingTask {
    std::function<bool()> Condition;
    std::coroutine_handle<> Coroutine;
};
std::vector<WaitingTask> waiting;

std::mutex mutex;
std::vector<std::function<void()>> callbacks;
std::vector<std::thread> workers;
}  // namespace

namespace Tasks {
void ResumeWhen(std::function<bool()> condition, std::coroutine_handle<> coroutine) {
    waiting.push_back({std::move(condition), coroutine});
}

void RunOnMainThread(std::function<void()> callback) {
    std::lock_guard lock(mutex);
    callbacks.push_back(std::move(callback));
}

void RunOnWorkerThread(std::function<void()> work, std::function<void()> onFinished) {
    workers.emplace_back([work = std::move(work), callback = std::move(onFinished)] {
        work();
        std::thread::id self = std::this_thread::get_id();
        RunOnMainThread([callback, self] {
            for (std::thread& worker : workers)
                if (worker.get_id() == self) worker.join();
            std::erase_if(workers, [](std::thread& worker) { return !worker.joinable(); });
            callback();
        });
    });
}

void Update() {
    std::vector<std::function<void()>> current;
    {
        std::lock_guard lock(mutex);
        current.swap(callbacks);
    }
    for (auto& callback : current) callback();

    auto checkedTasks = std::exchange(waiting, {});
    for (auto& task : checkedTasks) {
        if (task.Condition()) task.Coroutine.resume();
        else waiting.push_back(std::move(task));
    }
}

void WaitForWorkerThreads() {
    for (auto& worker : workers) worker.join();
    workers.clear();
}

void LogUnhandledError(std::exception_ptr error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        LogException("Task failed", e);
    }
}
}  // namespace Tasks

WaitUntil Delay(double seconds) {
    return {[end = Time::Now() + seconds] { return Time::HasReached(end); }};
}

WaitUntil RealTimeDelay(double seconds) {
    return {[end = Time::NowIncludingPauses() + seconds] { return Time::NowIncludingPauses() >= end; }};
}

WaitUntil NextFrame() {
    return {[start = Time::StepCount()] { return Time::StepCount() > start; }};
}
