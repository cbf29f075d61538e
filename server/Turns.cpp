/*
 * Worker threads run queued tasks in rounds, so that a caller with many tasks cannot starve the
 * others.
 */
#include "server/Turns.h"

Turns::Turns(unsigned count) {
    for (unsigned i = 0; i < count; i++) threads.emplace_back([this](const std::stop_token& end) { Work(end); });
}

bool Turns::Add(const std::string& caller, Task task) {
    std::lock_guard lock(mutex);
    if (isOver) return false;
    size_t& next = nextOf[caller];
    // If A holds rounds 0 to 4 and round 0 is running, B's first task gets round 0 and precedes
    // A's second.
    next = std::max(next, round);
    rounds.emplace(next++, std::move(task));
    added.notify_one();
    return true;
}

void Turns::End() {
    {
        std::lock_guard lock(mutex);
        isOver = true;
    }
    for (auto& thread : threads) thread.request_stop();
    threads.clear();
}

void Turns::Work(const std::stop_token& end) {
    std::unique_lock lock(mutex);
    // Still true after a stop request while tasks are left, so the threads finish them before
    // End() returns.
    while (added.wait(lock, end, [this] { return !rounds.empty(); })) {
        auto first = rounds.extract(rounds.begin());
        round = first.key();
        if (rounds.empty()) nextOf.clear();
        lock.unlock();
        first.mapped()();
        lock.lock();
    }
}
