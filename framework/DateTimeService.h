#pragma once
#include <optional>
#include <string_view>

#include "engine/base/DateTime.h"
#include "framework/Architecture.h"

// Asks a server on the network for the time, until one has answered. All the game's clocks go by that.
class IDateTimeService : public IService {
public:
    virtual DateTime NowUtc() const = 0;
};

// Reads a time server's answer. Nothing if it is none, or if the server does not know the time itself.
std::optional<DateTime> ParseNetworkTime(std::string_view packet);
// Asks "host" or "host:port" at each of its addresses until one answers. It waits for that, so only a worker thread
// calls it.
std::optional<DateTime> RequestNetworkTime(const std::string& server);
