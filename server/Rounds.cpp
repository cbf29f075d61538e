/*
 * Runs tasks on several threads so that callers take turns: waiting tasks are sorted by round, and
 * each further task of a caller goes into a later round.
 */
#include "server/Rounds.h"

Rounds::Rounds(unsigned count) {
    for (unsigned i = 0; i < count; i++) threads.emplace_back([this](const std::stop_token& end) { Work(end); });
}

bool Rounds::Add(const std::string& caller, Task task) {
    std::lock_guard lock(mutex);
    if (isOver) return false;
    // If A adds three tasks in round 0 and then B adds one, A has the rounds 0, 1 and 2 and B has
    // 0, so B's goes before A's second.
    size_t& next = nextOf[caller];
    next = std::max(next, round);
    waiting.emplace(next++, std::move(task));
    added.notify_one();
    return true;
}

void Rounds::End() {
    {
        std::lock_guard lock(mutex);
        isOver = true;
    }
    // Even after a stop, `wait` returns true while tasks are left, so these still run before
    // clear() has joined the threads.
    for (auto& thread : threads) thread.request_stop();
    threads.clear();
}

void Rounds::Work(const std::stop_token& end) {
    std::unique_lock lock(mutex);
    while (added.wait(lock, end, [this] { return !waiting.empty(); })) {
        auto first = waiting.extract(waiting.begin());
        round = first.key();
        // With nothing waiting, nobody has to be held back; this also keeps the map from growing
        // with each new caller.
        if (waiting.empty()) nextOf.clear();
        lock.unlock();
        first.mapped()();
        lock.lock();
    }
}
