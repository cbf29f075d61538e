/*
 * Limits the connections and memory that callers occupy, and hangs up on connections that take too
 * long. A line is awaited from Open() to EndRequest() and again from BeginAnswer() to Close(),
 * unless it is hung up on earlier. Only while it is awaited do its age and memory count. One mutex
 * guards all of this; Await(), Take(), Settle() and HangUp() need it to be locked already.
 */
#include "server/Lines.h"

#include <netinet/in.h>

#include <algorithm>
#include <ranges>

struct Lines::Line {
    std::string Caller;
    int Socket;
    std::chrono::steady_clock::time_point Since;
    size_t Memory = 0;
    bool IsAwaited = false;
};

Lines::Lines(size_t most, const ServerSettings& settings)
    : most(most),
      mostMemory(settings.BytesUnderWay),
      patience(settings.SecondsToSend),
      watch([this](const std::stop_token& end) { HangUpOnSlow(end); }) {}

std::string Lines::CallerAt(const sockaddr* address) {
    constexpr size_t NetworkBytes = 7;  // of 16: what a household gets
    if (address->sa_family == AF_INET) {
        const in_addr& four = reinterpret_cast<const sockaddr_in*>(address)->sin_addr;
        return {reinterpret_cast<const char*>(&four), sizeof four};
    }
    const in6_addr& six = reinterpret_cast<const sockaddr_in6*>(address)->sin6_addr;
    const char* bytes = reinterpret_cast<const char*>(&six);
    // An IPv4 address inside an IPv6 address is reduced to its last 4 bytes, so that it counts as
    // the same caller as in the branch above.
    if (IN6_IS_ADDR_V4MAPPED(&six)) return {bytes + sizeof six - sizeof(in_addr), sizeof(in_addr)};
    return {bytes, NetworkBytes};
}

bool Lines::HasRoomFor(const std::string& caller) {
    constexpr size_t MostEach = 1000;
    std::lock_guard lock(mutex);
    auto known = callers.find(caller);
    // With room for 5000 lines, a caller can have 1000; with room for 400, only 100.
    return known == callers.end() || known->second.Lines < std::min(most / 4, MostEach);
}

Lines::Line* Lines::Open(const std::string& caller, int socket) {
    std::lock_guard lock(mutex);
    Line* line = new Line{caller, socket};
    callers[caller].Lines++;
    Await(line);
    return line;
}

void Lines::TakeMemory(Line* line, size_t bytes) {
    std::lock_guard lock(mutex);
    Take(line, bytes);
}

void Lines::EndRequest(Line* line) {
    std::lock_guard lock(mutex);
    if (line->IsAwaited) Settle(line);
}

bool Lines::MayHaveAnswer(Line* line) {
    std::lock_guard lock(mutex);
    // With a limit of 320 MB, everyone gets an answer below 160 MB. Above that, only callers that
    // hold less than 10 MB do.
    size_t runsShort = mostMemory / 2, fairShare = mostMemory / 32;
    return memory < runsShort || callers[line->Caller].Memory < fairShare;
}

// The line must not be awaited already, or it would be counted twice. Returns false if Await() or
// Take() had to hang up on this very line.
bool Lines::BeginAnswer(Line* line, size_t bytes) {
    std::lock_guard lock(mutex);
    Await(line);
    Take(line, bytes);
    return line->IsAwaited;
}

void Lines::Close(Line* line) {
    std::lock_guard lock(mutex);
    if (line->IsAwaited) Settle(line);
    auto caller = callers.find(line->Caller);
    if (--caller->second.Lines == 0) callers.erase(caller);
    delete line;
}

void Lines::Await(Line* line) {
    line->IsAwaited = true;
    line->Since = std::chrono::steady_clock::now();
    callers[line->Caller].Awaited.push_back(line);
    awaited++;
    // Beyond three quarters of all lines, the caller with the most awaited lines loses its oldest
    // one. New lines are appended, so the oldest is in front.
    if (awaited <= most / 4 * 3) return;
    auto count = [](auto& known) { return known.second.Awaited.size(); };
    HangUp(std::ranges::max_element(callers, {}, count)->second.Awaited.front());
}

void Lines::Take(Line* line, size_t bytes) {
    if (!line->IsAwaited) return;
    line->Memory += bytes;
    callers[line->Caller].Memory += bytes;
    memory += bytes;
    while (memory > mostMemory) {
        auto taken = [](auto& known) { return known.second.Memory; };
        auto his = std::ranges::max_element(callers, {}, taken)->second.Awaited | std::views::reverse;
        // The list is reversed because max_element returns the first of several equal lines, which
        // is then the newest.
        HangUp(*std::ranges::max_element(his, {}, &Line::Memory));  // the last, on which least has been done
    }
}

void Lines::Settle(Line* line) {
    Caller& caller = callers[line->Caller];
    caller.Awaited.remove(line);
    caller.Memory -= line->Memory;
    memory -= line->Memory;
    line->Memory = 0;
    awaited--;
    line->IsAwaited = false;
}

// Whoever waits for the socket then finds it at its end, and closes it.
void Lines::HangUp(Line* line) {
    // Settling takes the line off the list, which lets the loops that call this function end. The
    // line itself exists until Close().
    Settle(line);
    shutdown(line->Socket, SHUT_RDWR);
}

void Lines::HangUpOnSlow(const std::stop_token& end) {
    std::unique_lock lock(mutex);
    // Unlocks the mutex while waiting. Checks the lines about once a second and ends as soon as a
    // stop is requested.
    while (!ending.wait_for(lock, end, std::chrono::seconds(1), [&] { return end.stop_requested(); })) {
        auto latest = std::chrono::steady_clock::now() - patience;
        for (auto& [name, caller] : callers)
            while (!caller.Awaited.empty() && caller.Awaited.front()->Since < latest) HangUp(caller.Awaited.front());
    }
}
