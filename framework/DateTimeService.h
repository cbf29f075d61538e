#pragma once
#include <optional>
#include <string_view>

#include "engine/base/DateTime.h"
#include "framework/Architecture.h"

// Synchronizes the game's clock with a time server. Retries until a server responds.
class IDateTimeService : public IService {
public:
    virtual DateTime NowUtc() const = 0;
};

// Parses the response of a time server. Returns nullopt if the packet is invalid or the server is not synchronized.
std::optional<DateTime> ParseNetworkTime(std::string_view ntpPacket);
// Requests the time from each address of "host" or "host:port" until one responds. Blocks, so call it only from a
// worker thread.
std::optional<DateTime> RequestNetworkTime(const std::string& serverAddress);
