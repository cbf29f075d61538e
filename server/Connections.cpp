#include "server/Connections.h"

#include <netinet/in.h>

#include <algorithm>
#include <ranges>

struct Connections::Connection {
    std::string ClientId;
    int Socket;
    std::chrono::steady_clock::time_point Since;
    size_t Memory = 0;
    bool IsWaiting = false;
};

Connections::Connections(size_t maxCount, const ServerSettings& settings)
    : maxCount(maxCount),
      maxMemory(settings.MaxTransferMemory),
      transferTimeout(settings.TransferTimeout),
      timeoutThread([this](const std::stop_token& end) { DisconnectSlowClients(end); }) {}

std::string Connections::GetClientId(const sockaddr* address) {
    constexpr size_t NetworkBytes = 7;  // number of bytes of an IPv6 address that identify the network of a household
    if (address->sa_family == AF_INET) {
        const in_addr& address4 = reinterpret_cast<const sockaddr_in*>(address)->sin_addr;
        return {reinterpret_cast<const char*>(&address4), sizeof address4};
    }
    const in6_addr& address6 = reinterpret_cast<const sockaddr_in6*>(address)->sin6_addr;
    const char* bytes = reinterpret_cast<const char*>(&address6);
    if (IN6_IS_ADDR_V4MAPPED(&address6)) return {bytes + sizeof address6 - sizeof(in_addr), sizeof(in_addr)};
    return {bytes, NetworkBytes};
}

bool Connections::CanConnect(const std::string& clientId) {
    constexpr size_t MaxPerClient = 1000;
    std::lock_guard lock(mutex);
    auto found = clients.find(clientId);
    return found == clients.end() || found->second.ConnectionCount < std::min(maxCount / 4, MaxPerClient);
}

Connections::Connection* Connections::AddConnection(const std::string& clientId, int socket) {
    std::lock_guard lock(mutex);
    Connection* connection = new Connection{clientId, socket};
    clients[clientId].ConnectionCount++;
    StartTimeout(connection);
    return connection;
}

void Connections::ReserveMemory(Connection* connection, size_t bytes) {
    std::lock_guard lock(mutex);
    AddMemoryUsage(connection, bytes);
}

void Connections::MarkRequestReceived(Connection* connection) {
    std::lock_guard lock(mutex);
    if (connection->IsWaiting) StopTimeout(connection);
}

bool Connections::CanSendResponse(Connection* connection) {
    std::lock_guard lock(mutex);
    size_t lowMemory = maxMemory / 2, fairShare = maxMemory / 32;
    return memory < lowMemory || clients[connection->ClientId].Memory < fairShare;
}

bool Connections::ReserveResponseMemory(Connection* connection, size_t bytes) {
    std::lock_guard lock(mutex);
    StartTimeout(connection);
    AddMemoryUsage(connection, bytes);
    return connection->IsWaiting;
}

void Connections::RemoveConnection(Connection* connection) {
    std::lock_guard lock(mutex);
    if (connection->IsWaiting) StopTimeout(connection);
    auto client = clients.find(connection->ClientId);
    if (--client->second.ConnectionCount == 0) clients.erase(client);
    delete connection;
}

void Connections::StartTimeout(Connection* connection) {
    connection->IsWaiting = true;
    connection->Since = std::chrono::steady_clock::now();
    clients[connection->ClientId].Waiting.push_back(connection);
    waitingCount++;
    if (waitingCount <= maxCount / 4 * 3) return;
    auto count = [](auto& found) { return found.second.Waiting.size(); };
    Disconnect(std::ranges::max_element(clients, {}, count)->second.Waiting.front());
}

void Connections::AddMemoryUsage(Connection* connection, size_t bytes) {
    if (!connection->IsWaiting) return;
    connection->Memory += bytes;
    clients[connection->ClientId].Memory += bytes;
    memory += bytes;
    auto getClientMemory = [](const auto& entry) { return entry.second.Memory; };
    while (memory > maxMemory) {
        const Client& largestClient = std::ranges::max_element(clients, {}, getClientMemory)->second;
        // If several connections use the same amount of memory, close the newest, which has the least progress to lose.
        auto newestFirst = largestClient.Waiting | std::views::reverse;
        Connection* largestConnection = *std::ranges::max_element(newestFirst, {}, &Connection::Memory);
        Disconnect(largestConnection);
    }
}

void Connections::StopTimeout(Connection* connection) {
    Client& client = clients[connection->ClientId];
    client.Waiting.remove(connection);
    client.Memory -= connection->Memory;
    memory -= connection->Memory;
    connection->Memory = 0;
    waitingCount--;
    connection->IsWaiting = false;
}

// Shuts down the socket. The HTTP library then detects the end of the connection and closes it.
void Connections::Disconnect(Connection* connection) {
    StopTimeout(connection);
    shutdown(connection->Socket, SHUT_RDWR);
}

void Connections::DisconnectSlowClients(const std::stop_token& stopToken) {
    std::unique_lock lock(mutex);
    while (!ending.wait_for(lock, stopToken, std::chrono::seconds(1), [&] { return stopToken.stop_requested(); })) {
        auto oldestAllowed = std::chrono::steady_clock::now() - transferTimeout;
        for (auto& [name, client] : clients)
            while (!client.Waiting.empty() && client.Waiting.front()->Since < oldestAllowed)
                Disconnect(client.Waiting.front());
    }
}
