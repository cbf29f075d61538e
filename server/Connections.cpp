// What the server reports about its connections, in this order: CanConnect(), AddConnection(), ReserveRequestMemory()
// for each part of the request, MarkRequestReceived(), CanSendResponse(), StartSendingResponse() and
// RemoveConnection().
//
// While the server waits for a client, the connection has a timeout, and its memory counts towards a limit. While the
// server works on a complete request, neither applies. WaitingConnections.cpp enforces the limits.
//
// Many threads call these functions, so they lock `mutex`.
#include "server/Connections.h"

#include <algorithm>

namespace {
// Limits for a single client, so that it cannot block others.
constexpr size_t MaxConnectionsPerClient = 1000;  // many players can share an address
constexpr size_t ConnectionShare = 4;             // a client can have a quarter of all connections
// While half of the memory is in use, a client gets a response only if it uses less than 1/32 of all memory. So 16
// clients with large responses fit into the other half.
constexpr size_t MemoryShare = 32;
}  // namespace

Connections::Connections(size_t maxCount, const ServerSettings& settings)
    : maxCount(maxCount),
      maxMemory(settings.MaxTransferMemory),
      transferTimeout(settings.TransferTimeout),
      timeoutThread([this](const std::stop_token& end) { DisconnectSlowClients(end); }) {}

// Several threads can ask this at once, before any of them adds its connection. So a client can briefly exceed the
// limit, which does no harm.
bool Connections::CanConnect(const std::string& clientId) {
    const size_t maxPerClient = std::min(maxCount / ConnectionShare, MaxConnectionsPerClient);
    std::lock_guard lock(mutex);
    const auto client = clients.find(clientId);
    if (client == clients.end()) return true;
    return client->second.ConnectionCount < maxPerClient;
}

Connections::Connection* Connections::AddConnection(const std::string& clientId, int socket) {
    std::lock_guard lock(mutex);
    auto newConnection = std::make_unique<Connection>(Connection{.ClientId = clientId, .Socket = socket});
    Connection* connection = newConnection.get();
    connections[connection] = std::move(newConnection);
    clients[clientId].ConnectionCount++;
    StartWaiting(connection);
    EnforceLimits();
    return connection;
}

void Connections::ReserveRequestMemory(Connection* connection, size_t bytes) {
    std::lock_guard lock(mutex);
    AddMemory(connection, bytes);
    EnforceLimits();
}

void Connections::MarkRequestReceived(Connection* connection) {
    std::lock_guard lock(mutex);
    StopWaiting(connection, ConnectionState::Processing);
}

bool Connections::CanSendResponse(Connection* connection) {
    std::lock_guard lock(mutex);
    const size_t lowMemoryThreshold = maxMemory / 2;
    return memory < lowMemoryThreshold || clients[connection->ClientId].Memory < maxMemory / MemoryShare;
}

bool Connections::StartSendingResponse(Connection* connection, size_t bytes) {
    std::lock_guard lock(mutex);
    if (connection->State == ConnectionState::Disconnected) return false;
    StartWaiting(connection);
    AddMemory(connection, bytes);
    EnforceLimits();
    return connection->State != ConnectionState::Disconnected;
}

void Connections::RemoveConnection(Connection* connection) {
    std::lock_guard lock(mutex);
    StopWaiting(connection, ConnectionState::Disconnected);
    Client& client = clients[connection->ClientId];
    client.ConnectionCount--;
    if (client.ConnectionCount == 0) clients.erase(connection->ClientId);
    connections.erase(connection);
}
