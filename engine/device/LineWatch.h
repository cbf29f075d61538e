#pragma once
#include <chrono>
#include <mutex>

#include "engine/device/Http.h"

// Watches over a connection on which another thread talks, and cuts it when too much has come in or its time is up. The
// library that talks asks nobody before it has the whole head of an answer, and a stranger's need not end.
class LineWatch {
public:
    using Steady = std::chrono::steady_clock;

    LineWatch(size_t mostBytes, Steady::time_point end) : mostBytes(mostBytes), end(end) {}
    ~LineWatch();

    // From now on this is the connection. One that begins after the cut is cut at once.
    void Begin(int socket);
    // Cuts it if that is due, and says why.
    HttpFault Check();

private:
    const size_t mostBytes;
    const Steady::time_point end;
    const Steady::time_point asked = Steady::now();
    std::mutex mutex;
    int line = -1;  // a descriptor of its own: once the talker has closed his, that number may mean another connection
    HttpFault fault = HttpFault::None;
};
