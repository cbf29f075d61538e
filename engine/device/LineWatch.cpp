#include "engine/device/LineWatch.h"

#include <linux/tcp.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {
size_t BytesFrom(int line) {
    tcp_info info{};
    socklen_t size = sizeof info;
    getsockopt(line, IPPROTO_TCP, TCP_INFO, &info, &size);
    return info.tcpi_bytes_received;
}

// Whoever goes on sending is told at once that nobody listens any more.
void Cut(int line) {
    linger atOnce{1, 0};
    setsockopt(line, SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
    shutdown(line, SHUT_RDWR);
}
}  // namespace

LineWatch::~LineWatch() {
    if (line >= 0) close(line);
}

void LineWatch::Begin(int socket) {
    std::lock_guard lock(mutex);
    if (line >= 0) close(line);
    line = dup(socket);
    if (fault != HttpFault::None) Cut(line);
}

HttpFault LineWatch::Check() {
    std::lock_guard lock(mutex);
    // Before there is a line, a name server has yet to say where it leads.
    constexpr std::chrono::duration<double> longestSearch(HttpRequest::ConnectLimit);
    const Steady::time_point now = Steady::now();
    if (now > end || (line < 0 && now > asked + longestSearch)) fault = HttpFault::TimedOut;
    else if (line >= 0 && BytesFrom(line) > mostBytes) fault = HttpFault::TooLarge;
    if (fault != HttpFault::None && line >= 0) Cut(line);
    return fault;
}
