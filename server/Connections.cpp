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
    constexpr size_t networkBytes = 7;  // number of bytes of an IPv6 address that identify the network of a household
    if (address->sa_family == AF_INET) {
        const in_addr& ipv4Address = reinterpret_cast<const sockaddr_in*>(address)->sin_addr;
        return {reinterpret_cast<const char*>(&ipv4Address), sizeof ipv4Address};
    }
    const in6_addr& ipv6Address = reinterpret_cast<const sockaddr_in6*>(address)->sin6_addr;
    const char* bytes = reinterpret_cast<const char*>(&ipv6Address);
    if (IN6_IS_ADDR_V4MAPPED(&ipv6Address)) {
        const char* ipv4Bytes = bytes + sizeof ipv6Address - sizeof(in_addr);
        return {ipv4Bytes, sizeof(in_addr)};
    }
    return {bytes, networkBytes};
}

bool Connections::CanConnect(const std::string& clientId) {
    constexpr size_t maxPerClient = 1000;
    std::lock_guard lock(mutex);
    const auto client = clients.find(clientId);
    if (client == clients.end()) return true;
    return client->second.ConnectionCount < std::min(maxCount / 4, maxPerClient);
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
    const size_t lowMemoryThreshold = maxMemory / 2;
    const size_t fairShare = maxMemory / 32;
    return memory < lowMemoryThreshold || clients[connection->ClientId].Memory < fairShare;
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
    Client& client = clients[connection->ClientId];
    client.ConnectionCount--;
    if (client.ConnectionCount == 0) clients.erase(connection->ClientId);
    delete connection;
}

void Connections::StartTimeout(Connection* connection) {
    connection->IsWaiting = true;
    connection->Since = std::chrono::steady_clock::now();
    clients[connection->ClientId].Waiting.push_back(connection);
    waitingCount++;
    const size_t maxWaitingCount = maxCount / 4 * 3;
    if (waitingCount > maxWaitingCount) DisconnectOldestOfBusiestClient();
}

// Closes the oldest waiting connection of the client with the most waiting connections.
void Connections::DisconnectOldestOfBusiestClient() {
    auto getWaitingCount = [](const auto& entry) { return entry.second.Waiting.size(); };
    const Client& busiestClient = std::ranges::max_element(clients, {}, getWaitingCount)->second;
    Disconnect(busiestClient.Waiting.front());
}

void Connections::AddMemoryUsage(Connection* connection, size_t bytes) {
    if (!connection->IsWaiting) return;
    connection->Memory += bytes;
    clients[connection->ClientId].Memory += bytes;
    memory += bytes;
    while (memory > maxMemory) DisconnectLargestConnection();
}

// Closes the connection with the most memory of the client that uses the most memory.
void Connections::DisconnectLargestConnection() {
    auto getClientMemory = [](const auto& entry) { return entry.second.Memory; };
    const Client& largestClient = std::ranges::max_element(clients, {}, getClientMemory)->second;
    // If several connections use the same amount of memory, close the newest, which has the least progress to lose.
    auto newestFirst = largestClient.Waiting | std::views::reverse;
    Connection* largestConnection = *std::ranges::max_element(newestFirst, {}, &Connection::Memory);
    Disconnect(largestConnection);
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
    constexpr std::chrono::seconds checkInterval(1);
    auto isStopRequested = [&stopToken] { return stopToken.stop_requested(); };
    std::unique_lock lock(mutex);
    while (!ending.wait_for(lock, stopToken, checkInterval, isStopRequested)) {
        const auto oldestAllowedStart = std::chrono::steady_clock::now() - transferTimeout;
        for (auto& [clientId, client] : clients)
            while (!client.Waiting.empty() && client.Waiting.front()->Since < oldestAllowedStart)
                Disconnect(client.Waiting.front());
    }
}
