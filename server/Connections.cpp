#include "server/Connections.h"

#include <netinet/in.h>

#include <algorithm>
#include <ranges>

struct Connections::Connection {
    std::string Caller;
    int Socket;
    std::chrono::steady_clock::time_point Since;
    size_t Memory = 0;
    bool IsAwaited = false;
};

Connections::Connections(size_t maxCount, const ServerSettings& settings)
    : most(maxCount),
      mostMemory(settings.MaxTransferMemory),
      patience(settings.TransferTimeout),
      watch([this](const std::stop_token& end) { DisconnectSlowClients(end); }) {}

std::string Connections::GetClientId(const sockaddr* address) {
    constexpr size_t NetworkBytes = 7;  // of 16: what a household gets
    if (address->sa_family == AF_INET) {
        const in_addr& four = reinterpret_cast<const sockaddr_in*>(address)->sin_addr;
        return {reinterpret_cast<const char*>(&four), sizeof four};
    }
    const in6_addr& six = reinterpret_cast<const sockaddr_in6*>(address)->sin6_addr;
    const char* bytes = reinterpret_cast<const char*>(&six);
    if (IN6_IS_ADDR_V4MAPPED(&six)) return {bytes + sizeof six - sizeof(in_addr), sizeof(in_addr)};
    return {bytes, NetworkBytes};
}

bool Connections::CanConnect(const std::string& client) {
    constexpr size_t MostEach = 1000;
    std::lock_guard lock(mutex);
    auto known = callers.find(client);
    return known == callers.end() || known->second.Lines < std::min(most / 4, MostEach);
}

Connections::Connection* Connections::Open(const std::string& client, int socket) {
    std::lock_guard lock(mutex);
    Connection* line = new Connection{client, socket};
    callers[client].Lines++;
    StartTimeout(line);
    return line;
}

void Connections::ReserveMemory(Connection* connection, size_t bytes) {
    std::lock_guard lock(mutex);
    AddMemory(connection, bytes);
}

void Connections::MarkRequestReceived(Connection* connection) {
    std::lock_guard lock(mutex);
    if (connection->IsAwaited) StopTimeout(connection);
}

bool Connections::CanSendResponse(Connection* connection) {
    std::lock_guard lock(mutex);
    size_t runsShort = mostMemory / 2, fairShare = mostMemory / 32;
    return memory < runsShort || callers[connection->Caller].Memory < fairShare;
}

bool Connections::BeginResponse(Connection* connection, size_t bytes) {
    std::lock_guard lock(mutex);
    StartTimeout(connection);
    AddMemory(connection, bytes);
    return connection->IsAwaited;
}

void Connections::Close(Connection* connection) {
    std::lock_guard lock(mutex);
    if (connection->IsAwaited) StopTimeout(connection);
    auto caller = callers.find(connection->Caller);
    if (--caller->second.Lines == 0) callers.erase(caller);
    delete connection;
}

void Connections::StartTimeout(Connection* connection) {
    connection->IsAwaited = true;
    connection->Since = std::chrono::steady_clock::now();
    callers[connection->Caller].Awaited.push_back(connection);
    awaited++;
    if (awaited <= most / 4 * 3) return;
    auto count = [](auto& known) { return known.second.Awaited.size(); };
    Disconnect(std::ranges::max_element(callers, {}, count)->second.Awaited.front());
}

void Connections::AddMemory(Connection* connection, size_t bytes) {
    if (!connection->IsAwaited) return;
    connection->Memory += bytes;
    callers[connection->Caller].Memory += bytes;
    memory += bytes;
    while (memory > mostMemory) {
        auto taken = [](auto& known) { return known.second.Memory; };
        auto his = std::ranges::max_element(callers, {}, taken)->second.Awaited | std::views::reverse;
        Disconnect(*std::ranges::max_element(his, {}, &Connection::Memory));  // the last, on which least has been done
    }
}

void Connections::StopTimeout(Connection* connection) {
    Client& caller = callers[connection->Caller];
    caller.Awaited.remove(connection);
    caller.Memory -= connection->Memory;
    memory -= connection->Memory;
    connection->Memory = 0;
    awaited--;
    connection->IsAwaited = false;
}

// Whoever waits for the socket then finds it at its end, and closes it.
void Connections::Disconnect(Connection* connection) {
    StopTimeout(connection);
    shutdown(connection->Socket, SHUT_RDWR);
}

void Connections::DisconnectSlowClients(const std::stop_token& stopToken) {
    std::unique_lock lock(mutex);
    while (!ending.wait_for(lock, stopToken, std::chrono::seconds(1), [&] { return stopToken.stop_requested(); })) {
        auto latest = std::chrono::steady_clock::now() - patience;
        for (auto& [name, caller] : callers)
            while (!caller.Awaited.empty() && caller.Awaited.front()->Since < latest)
                Disconnect(caller.Awaited.front());
    }
}
