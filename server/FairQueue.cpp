#include "server/FairQueue.h"

FairQueue::FairQueue(unsigned count) {
    for (unsigned i = 0; i < count; i++) threads.emplace_back([this](const std::stop_token& end) { RunTasks(end); });
}

bool FairQueue::AddTask(const std::string& clientId, Task task) {
    std::lock_guard lock(mutex);
    if (isFinished) return false;
    size_t& next = nextRounds[clientId];
    next = std::max(next, round);
    waiting.emplace(next++, std::move(task));
    taskAdded.notify_one();
    return true;
}

void FairQueue::FinishAllTasks() {
    {
        std::lock_guard lock(mutex);
        isFinished = true;
    }
    for (auto& thread : threads) thread.request_stop();
    threads.clear();
}

void FairQueue::RunTasks(const std::stop_token& stopToken) {
    std::unique_lock lock(mutex);
    while (taskAdded.wait(lock, stopToken, [this] { return !waiting.empty(); })) {
        auto next = waiting.extract(waiting.begin());
        round = next.key();
        const Task& task = next.mapped();
        if (waiting.empty()) nextRounds.clear();
        lock.unlock();
        task();
        lock.lock();
    }
}
