#pragma once
#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// Runs the tasks of many clients on a few threads. Runs one task of each client per round, so that clients with few
// tasks do not wait for clients with hundreds of tasks.
class FairQueue {
public:
    using Task = std::function<void()>;

    explicit FairQueue(unsigned threadCount);
    ~FairQueue() { FinishAllTasks(); }

    // Adds a task, which must not throw. Returns false if FinishAllTasks() was called.
    bool AddTask(const std::string& clientId, Task task);
    // Runs all waiting tasks and rejects new ones.
    void FinishAllTasks();

private:
    void RunTasks(const std::stop_token& stopToken);
    // Removes the first task of the earliest round and returns it. The caller must hold the lock.
    Task RemoveFirstTask();

    std::mutex mutex;
    std::condition_variable_any taskAdded;
    bool isFinished = false;
    std::multimap<size_t, Task> waitingTasks;  // keyed by round
    size_t currentRound = 0;
    // The round in which the next task of each client will run. Clients without an entry start in the current round.
    // Cleared when the queue is empty, because all clients are equal again.
    std::map<std::string, size_t> nextRounds;
    std::vector<std::jthread> threads;
};
