#pragma once
#include <atomic>

// Stands between all tests and the system's own. It knows a host "loopback", too, which has the addresses ::1 and
// 127.0.0.1.
namespace NameServer {
inline std::atomic<int> Seconds = 0;  // that it takes for an answer
}
