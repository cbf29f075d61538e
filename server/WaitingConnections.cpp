// Protects the server from clients that let it wait. Each waiting connection has a timeout. If too many connections are
// waiting, or if their requests and responses need too much memory, the clients that use the most lose connections.
//
// The callers of these functions have locked `mutex`, except for DisconnectSlowClients(), which runs on its own thread.
#include <algorithm>
#include <ranges>

#include "server/Connections.h"

void Connections::StartWaiting(Connection* connection) {
    connection->State = ConnectionState::Waiting;
    connection->WaitingSince = std::chrono::steady_clock::now();
    clients[connection->ClientId].WaitingConnections.push_back(connection);
    waitingCount++;
}

void Connections::StopWaiting(Connection* connection, ConnectionState nextState) {
    if (connection->State != ConnectionState::Waiting) return;
    connection->State = nextState;
    Client& client = clients[connection->ClientId];
    client.WaitingConnections.remove(connection);
    waitingCount--;
    client.Memory -= connection->Memory;
    memory -= connection->Memory;
    connection->Memory = 0;
}

void Connections::AddMemory(Connection* connection, size_t bytes) {
    if (connection->State != ConnectionState::Waiting) return;
    connection->Memory += bytes;
    clients[connection->ClientId].Memory += bytes;
    memory += bytes;
}

void Connections::EnforceLimits() {
    const size_t maxWaitingCount = maxCount / 4 * 3;  // the rest is for new connections and for complete requests
    while (waitingCount > maxWaitingCount) Disconnect(GetOldestConnectionOfBusiestClient());
    while (memory > maxMemory) Disconnect(GetConnectionWithMostMemory());
}

Connections::Connection* Connections::GetOldestConnectionOfBusiestClient() const {
    auto getWaitingCount = [](const auto& entry) { return entry.second.WaitingConnections.size(); };
    const Client& busiestClient = std::ranges::max_element(clients, {}, getWaitingCount)->second;
    return busiestClient.WaitingConnections.front();
}

// Returns the largest connection of the client that uses the most memory.
Connections::Connection* Connections::GetConnectionWithMostMemory() const {
    auto getClientMemory = [](const auto& entry) { return entry.second.Memory; };
    const Client& largestClient = std::ranges::max_element(clients, {}, getClientMemory)->second;
    // If several connections use the same amount of memory, prefer the newest, which has the least progress to lose.
    auto newestFirst = largestClient.WaitingConnections | std::views::reverse;
    return *std::ranges::max_element(newestFirst, {}, &Connection::Memory);
}

// Shuts down the socket. The HTTP library then detects the end of the connection and calls RemoveConnection().
void Connections::Disconnect(Connection* connection) {
    StopWaiting(connection, ConnectionState::Disconnected);
    shutdown(connection->Socket, SHUT_RDWR);
}

void Connections::DisconnectSlowClients(const std::stop_token& stopToken) {
    constexpr std::chrono::seconds checkInterval(1);
    auto isStopRequested = [&stopToken] { return stopToken.stop_requested(); };
    std::unique_lock lock(mutex);
    while (!stopSignal.wait_for(lock, stopToken, checkInterval, isStopRequested))
        for (auto& [clientId, client] : clients) DisconnectTimedOutConnections(client);
}

void Connections::DisconnectTimedOutConnections(const Client& client) {
    const auto oldestAllowedStart = std::chrono::steady_clock::now() - transferTimeout;
    std::vector<Connection*> timedOutConnections;
    for (Connection* connection : client.WaitingConnections)
        if (connection->WaitingSince < oldestAllowedStart) timedOutConnections.push_back(connection);
    for (Connection* connection : timedOutConnections) Disconnect(connection);
}
