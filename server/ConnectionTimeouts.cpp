// Disconnects clients that take too long to send their request or to receive the response.
#include "server/Connections.h"

void Connections::StartWaiting(Connection* connection) {
    connection->IsWaiting = true;
    connection->WaitingSince = std::chrono::steady_clock::now();
    clients[connection->ClientId].WaitingConnections.push_back(connection);
    waitingCount++;
    // Dividing first rounds down: of 10 connections, 6 may wait, not 7. The new connection is
    // already counted, so the seventh triggers the closing.
    const size_t maxWaitingCount = maxCount / 4 * 3;  // the rest is for new connections and for complete requests
    if (waitingCount > maxWaitingCount) CloseBusiestClientConnection();
}

void Connections::StopWaiting(Connection* connection) {
    Client& client = clients[connection->ClientId];
    client.WaitingConnections.remove(connection);
    // Both totals must lose this memory before the connection's own count is cleared, or they
    // would stay too high.
    client.Memory -= connection->Memory;
    memory -= connection->Memory;
    connection->Memory = 0;
    waitingCount--;
    connection->IsWaiting = false;
}

void Connections::DisconnectSlowClients(const std::stop_token& stopToken) {
    constexpr std::chrono::seconds checkInterval(1);
    auto isStopRequested = [&stopToken] { return stopToken.stop_requested(); };
    std::unique_lock lock(mutex);
    // The wait releases the mutex, so other threads can work between the checks, while a check
    // itself holds it. A stop request ends the wait at once, and the loop with it.
    while (!stopSignal.wait_for(lock, stopToken, checkInterval, isStopRequested))
        for (auto& [clientId, client] : clients) DisconnectTimedOutConnections(client);
}

void Connections::DisconnectTimedOutConnections(const Client& client) {
    const auto oldestAllowedStart = std::chrono::steady_clock::now() - transferTimeout;
    // Collected first, so that no loop is walking the client's list if Disconnect() changes it.
    std::vector<Connection*> timedOutConnections;
    for (Connection* connection : client.WaitingConnections)
        if (connection->WaitingSince < oldestAllowedStart) timedOutConnections.push_back(connection);
    for (Connection* connection : timedOutConnections) Disconnect(connection);
}
