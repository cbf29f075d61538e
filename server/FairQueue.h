#pragma once
#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// Runs the tasks of many clients on a few threads. Each client gets one task per round, so that clients with few tasks
// do not wait for those with hundreds.
class FairQueue {
public:
    using Task = std::function<void()>;

    explicit FairQueue(unsigned threads);
    ~FairQueue() { FinishAll(); }

    // Adds a task, which must not throw. Returns false if the queue has finished.
    bool Add(const std::string& client, Task task);
    // Runs all waiting tasks and rejects new ones.
    void FinishAll();

private:
    void RunTasks(const std::stop_token& stopToken);

    std::mutex mutex;
    std::condition_variable_any taskAdded;
    bool isFinished = false;
    std::multimap<size_t, Task> waiting;  // by round
    size_t round = 0;
    std::map<std::string, size_t>
        nextRounds;  // the next round in which each client has a turn; cleared when the queue is empty
    std::vector<std::jthread> threads;
};
