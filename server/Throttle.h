#pragma once
#include <map>
#include <string>

#include "engine/base/DateTime.h"

// Lets each one do something only so often within a span of time.
class Throttle {
public:
    Throttle(int most, TimeSpan within) : most(most), within(within) {}

    // Whether he has not used up his turns.
    bool Allows(const std::string& who, DateTime now) {
        if (now < since || now >= since + within) {
            counts.clear();
            since = now;
        }
        auto found = counts.find(who);
        return found == counts.end() || found->second < most;
    }
    // Uses up one.
    void Count(const std::string& who) { counts[who]++; }

private:
    int most;
    TimeSpan within;
    DateTime since;
    std::map<std::string, int> counts;
};
