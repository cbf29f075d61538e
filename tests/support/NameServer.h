#pragma once
#include <atomic>

// Replaces the system's name resolution in all tests. Adds the host "loopback", which has the addresses ::1 and
// 127.0.0.1.
namespace NameServer {
inline std::atomic<int> Seconds = 0;  // delay of each lookup, in seconds
}
