#include "engine/device/LineWatch.h"

#include <linux/tcp.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <condition_variable>

namespace {
size_t BytesFrom(int line) {
    tcp_info info{};
    socklen_t size = sizeof info;
    getsockopt(line, IPPROTO_TCP, TCP_INFO, &info, &size);
    return info.tcpi_bytes_received;
}
}  // namespace

LineWatch::~LineWatch() {
    watching = {};
    if (line >= 0) close(line);
}

void LineWatch::Begin(int socket) {
    watching = {};
    if (line >= 0) close(line);
    line = dup(socket);
    watching = std::jthread([this](std::stop_token stop) { Watch(stop); });
}

void LineWatch::Watch(std::stop_token stop) {
    constexpr std::chrono::milliseconds Pause(20);
    std::mutex mutex;
    std::condition_variable_any stopped;
    std::unique_lock lock(mutex);
    while (!stopped.wait_for(lock, stop, Pause, [] { return false; }) && !stop.stop_requested()) {
        if (BytesFrom(line) > mostBytes) fault = HttpFault::TooLarge;
        else if (Steady::now() > end) fault = HttpFault::TimedOut;
        if (fault != HttpFault::None) return void(shutdown(line, SHUT_RDWR));
    }
}
