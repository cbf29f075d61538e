#pragma once
#include "engine/base/DateTime.h"
#include "engine/world/Routine.h"

// Fetches the dates of events from the server: at the start of each day, and after a failure once per minute.
class EventDatesFetch {
public:
    bool IsDue() const;
    // Starts to fetch the dates. Use `co_await fetch.Start()` to wait until they have arrived, but at most for a few
    // seconds.
    Until Start();

private:
    DateTime dayOfLastAttempt;
    double nextRetry = 0;  // real time
};
