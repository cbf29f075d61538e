#pragma once
#include <map>
#include <string>

#include "engine/base/DateTime.h"

// How much of something each may use up within a span of time: guesses, or room on the disk.
class Allowance {
public:
    Allowance(int64_t most, TimeSpan within) : most(most), within(within) {}

    // Whether he has that much left.
    bool Has(const std::string& who, DateTime now, int64_t amount = 1) {
        if (now < since || now >= since + within) {
            used.clear();
            since = now;
        }
        auto found = used.find(who);
        return (found == used.end() ? 0 : found->second) + amount <= most;
    }
    void Use(const std::string& who, int64_t amount = 1) { used[who] += amount; }

private:
    int64_t most;
    TimeSpan within;
    DateTime since;
    std::map<std::string, int64_t> used;
};
