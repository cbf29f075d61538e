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
void Wait(std::function<bool()> ready, std::coroutine_handle<> then) { waiting.push_back({std::move(ready), then}); }

void OnMain(std::function<void()> call) {
    std::lock_guard lock(mutex);
    calls.push_back(std::move(call));
}

void OnWorker(std::function<void()> work, std::function<void()> then) {
    workers.emplace_back([work = std::move(work), then = std::move(then)] {
        work();
        std::thread::id self = std::this_thread::get_id();
        OnMain([then, self] {
            for (std::thread& worker : workers)
                if (worker.get_id() == self) worker.join();
            std::erase_if(workers, [](std::thread& worker) { return !worker.joinable(); });
            then();
        });
    });
}

void Step() {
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

void Finish() {
    for (auto& worker : workers) worker.join();
    workers.clear();
}

void LogLost(std::exception_ptr error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        LogException("a task ended early", e);
    }
}
}  // namespace Tasks

When Delay(double seconds) {
    return {[end = Time::Now() + seconds] { return Time::HasCome(end); }};
}

When RealDelay(double seconds) {
    return {[end = Time::Real() + seconds] { return Time::Real() >= end; }};
}

When NextFrame() {
    return {[asked = Time::Frame()] { return Time::Frame() > asked; }};
}
