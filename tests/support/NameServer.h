#pragma once
#include <atomic>

// Replaces the DNS lookup of the system in all tests. Adds the host "loopback" with the addresses ::1 and 127.0.0.1.
namespace NameServer {
inline std::atomic<int> Seconds = 0;  // delay of each lookup, in seconds
}
