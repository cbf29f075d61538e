/*
 * Gives each task a round number when it is added, and lets the threads take the task with the
 * lowest number first.
 */
#include "server/FairQueue.h"

FairQueue::FairQueue(unsigned threadCount) {
    for (unsigned i = 0; i < threadCount; i++)
        threads.emplace_back([this](const std::stop_token& stopToken) { RunTasks(stopToken); });
}

bool FairQueue::AddTask(const std::string& clientId, Task task) {
    std::lock_guard lock(mutex);
    if (isFinished) return false;
    size_t& nextRound = nextRounds[clientId];
    // If round 5 is current, three tasks of a new client get rounds 5, 6 and 7. Another client's
    // first task then gets 5 too, and is taken before the second of these.
    const size_t taskRound = std::max(nextRound, currentRound);
    waitingTasks.emplace(taskRound, std::move(task));
    nextRound = taskRound + 1;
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
    // After a stop request, the wait still returns true while tasks remain, so the threads empty
    // the queue before they end.
    while (taskAdded.wait(lock, stopToken, [this] { return !waitingTasks.empty(); })) {
        const Task task = RemoveFirstTask();
        lock.unlock();
        task();
        lock.lock();
    }
}

FairQueue::Task FairQueue::RemoveFirstTask() {
    auto firstEntry = waitingTasks.extract(waitingTasks.begin());
    currentRound = firstEntry.key();
    const bool isAnyClientWaiting = !waitingTasks.empty();
    if (!isAnyClientWaiting) nextRounds.clear();
    return std::move(firstEntry.mapped());
}
