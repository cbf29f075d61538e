// Runs coroutines that wait for something outside of the game's world, such as the server. All of them run on the
// main thread. Only RunOnWorkerThread() uses other threads.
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
// Only the main thread uses these two lists.
std::vector<WaitingTask> waitingTasks;
std::vector<std::thread> workers;

// All threads can add callbacks. The main thread calls them in the next step.
std::mutex callbacksMutex;
std::vector<std::function<void()>> callbacks;

// Waits for the end of a worker thread whose work is finished.
void JoinWorker(std::thread::id id) {
    auto worker = std::ranges::find_if(workers, [id](const std::thread& thread) { return thread.get_id() == id; });
    const bool isAlreadyJoined = worker == workers.end();
    if (isAlreadyJoined) return;
    worker->join();
    workers.erase(worker);
}

void CallPendingCallbacks() {
    std::vector<std::function<void()>> pendingCallbacks;
    {
        std::lock_guard lock(callbacksMutex);
        pendingCallbacks.swap(callbacks);
    }
    for (auto& callback : pendingCallbacks) callback();
}

// Resumes each waiting task whose condition is true. Resumed tasks may start to wait again, so the list is moved first.
// Exceptions end only the task that throws them.
void ResumeReadyTasks() {
    std::vector<WaitingTask> tasks;
    tasks.swap(waitingTasks);
    for (WaitingTask& task : tasks) {
        if (task.Condition()) task.Coroutine.resume();
        else waitingTasks.push_back(std::move(task));
    }
}
}  // namespace

namespace Tasks {
void ResumeWhen(std::function<bool()> condition, std::coroutine_handle<> coroutine) {
    waitingTasks.push_back({std::move(condition), coroutine});
}

void RunOnMainThread(std::function<void()> callback) {
    std::lock_guard lock(callbacksMutex);
    callbacks.push_back(std::move(callback));
}

// `work` must not throw. The function template RunOnWorkerThread() passes exceptions on to the waiting task.
void RunOnWorkerThread(std::function<void()> work, std::function<void()> onFinished) {
    workers.emplace_back([work = std::move(work), onFinished = std::move(onFinished)] {
        work();
        RunOnMainThread([onFinished, workerId = std::this_thread::get_id()] {
            JoinWorker(workerId);
            onFinished();
        });
    });
}

void Update() {
    CallPendingCallbacks();
    ResumeReadyTasks();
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
    } catch (...) {
        LogError("Task failed with an unknown exception");
    }
}
}  // namespace Tasks

WaitUntil Delay(double seconds) {
    return {[end = Time::Now() + seconds] { return Time::HasReached(end); }};
}

WaitUntil RealTimeDelay(double seconds) {
    return {[end = Time::RealTimeNow() + seconds] { return Time::RealTimeNow() >= end; }};
}

WaitUntil NextFrame() {
    return {[start = Time::SimulationStepCount()] { return Time::SimulationStepCount() > start; }};
}
