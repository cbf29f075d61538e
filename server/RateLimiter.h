#pragma once
#include <map>
#include <string>

#include "engine/base/DateTime.h"

// Limits how much each client may use within a period, such as attempts or disk space.
class RateLimiter {
public:
    RateLimiter(int64_t limit, TimeSpan period) : limit(limit), period(period) {}

    // Whether the client may use this amount in the current period.
    bool IsAllowed(const std::string& clientId, DateTime now, int64_t amount = 1) {
        if (now < since || now >= since + period) {
            used.clear();
            since = now;
        }
        auto found = used.find(clientId);
        return (found == used.end() ? 0 : found->second) + amount <= limit;
    }
    void Consume(const std::string& clientId, int64_t amount = 1) { used[clientId] += amount; }

private:
    int64_t limit;
    TimeSpan period;
    DateTime since;
    std::map<std::string, int64_t> used;
};
