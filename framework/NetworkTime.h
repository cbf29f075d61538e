#pragma once
#include <optional>
#include <string>

#include "engine/base/DateTime.h"

// Parses the response of a time server, which uses the Network Time Protocol (NTP). Returns nullopt if the packet is
// invalid or the server is not synchronized.
std::optional<DateTime> ParseNetworkTime(std::string_view ntpPacket);
// Requests the time from each address of "host" or "host:port" until one responds. Blocks, so call it only from a
// worker thread.
std::optional<DateTime> RequestNetworkTime(const std::string& serverAddress);
