#include "engine/device/Task.h"

#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace {
struct Waiting {
    std::function<bool()> Ready;
    std::coroutine_handle<> Then;
};
std::vector<Waiting> waiting;

std::mutex mutex;
std::vector<std::function<void()>> calls;
std::vector<std::thread> workers;
}  // namespace

namespace Tasks {
void ResumeWhen(std::function<bool()> condition, std::coroutine_handle<> coroutine) {
    waiting.push_back({std::move(condition), coroutine});
}

void RunOnMainThread(std::function<void()> callback) {
    std::lock_guard lock(mutex);
    calls.push_back(std::move(callback));
}

void RunOnWorkerThread(std::function<void()> work, std::function<void()> callback) {
    workers.emplace_back([work = std::move(work), then = std::move(callback)] {
        work();
        std::thread::id self = std::this_thread::get_id();
        RunOnMainThread([then, self] {
            for (std::thread& worker : workers)
                if (worker.get_id() == self) worker.join();
            std::erase_if(workers, [](std::thread& worker) { return !worker.joinable(); });
            then();
        });
    });
}

void Update() {
    std::vector<std::function<void()>> now;
    {
        std::lock_guard lock(mutex);
        now.swap(calls);
    }
    for (auto& call : now) call();

    auto asked = std::exchange(waiting, {});
    for (auto& w : asked) {
        if (w.Ready()) w.Then.resume();
        else waiting.push_back(std::move(w));
    }
}

void WaitForWorkers() {
    for (auto& worker : workers) worker.join();
    workers.clear();
}

void LogUnhandledError(std::exception_ptr error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        LogException("a task ended early", e);
    }
}
}  // namespace Tasks

WaitUntil Delay(double seconds) {
    return {[end = Time::Now() + seconds] { return Time::HasReached(end); }};
}

WaitUntil RealDelay(double seconds) {
    return {[end = Time::RealNow() + seconds] { return Time::RealNow() >= end; }};
}

WaitUntil NextFrame() {
    return {[asked = Time::StepCount()] { return Time::StepCount() > asked; }};
}
