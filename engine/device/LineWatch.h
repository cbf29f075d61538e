#pragma once
#include <atomic>
#include <chrono>
#include <thread>

#include "engine/device/Http.h"

// Watches over a connection that somebody else reads from, and cuts it when too much has come in or it has lasted too
// long. The library that reads asks nobody before it has the whole head of an answer, and a stranger's need not end.
class LineWatch {
public:
    using Steady = std::chrono::steady_clock;

    LineWatch(size_t mostBytes, Steady::time_point end) : mostBytes(mostBytes), end(end) {}
    ~LineWatch();

    // From now on; an earlier one is forgotten.
    void Begin(int socket);
    // Why it was cut, if it was.
    HttpFault Fault() const { return fault; }

private:
    void Watch(std::stop_token stop);

    const size_t mostBytes;
    const Steady::time_point end;
    int line = -1;  // a number of its own for the same connection: the reader's may soon mean another one
    std::atomic<HttpFault> fault = HttpFault::None;
    std::jthread watching;
};
