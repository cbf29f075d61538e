#pragma once
#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// What callers wait for, done by a few threads. Everybody gets one turn in each round, so that who has few calls
// waiting comes before who has hundreds.
class FairQueue {
public:
    using Task = std::function<void()>;

    explicit FairQueue(unsigned threads);
    ~FairQueue() { FinishAll(); }

    // It must not throw. False: all turns are over.
    bool Add(const std::string& client, Task task);
    // Does what is waiting, and nothing more.
    void FinishAll();

private:
    void RunTasks(const std::stop_token& stopToken);

    std::mutex mutex;
    std::condition_variable_any added;
    bool isOver = false;
    std::multimap<size_t, Task> waiting;  // by the number of the round
    size_t round = 0;
    std::map<std::string, size_t> nextOf;  // the round in which a caller has his next turn; forgotten in a quiet moment
    std::vector<std::jthread> threads;
};
