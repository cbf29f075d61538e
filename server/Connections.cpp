// Limits what each client can do to the server. The server waits until a client has sent its request or received the
// response. Such waiting connections have a timeout, see StartWaiting() and StopWaiting() in ConnectionTimeouts.cpp. If
// there are too many of them, or if they need too much memory, the client that uses the most loses one. While the
// server works on a complete request, the connection does not wait: it has no timeout, and its memory does not count.
//
// The server calls the public functions in this order: CanConnect(), AddConnection(), ReserveRequestMemory() for each
// part of the request, MarkRequestReceived(), CanSendResponse(), StartSendingResponse() and RemoveConnection(). Many
// threads call them, so they lock `mutex`. The private functions in this file need this lock.
#include "server/Connections.h"

#include <algorithm>
#include <ranges>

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
    StartWaiting(connection);  // can already disconnect it; the HTTP library then detects this as usual
    return connection;
}

void Connections::ReserveRequestMemory(Connection* connection, size_t bytes) {
    std::lock_guard lock(mutex);
    AddMemoryUsage(connection, bytes);
}

void Connections::MarkRequestReceived(Connection* connection) {
    std::lock_guard lock(mutex);
    if (connection->IsWaiting) StopWaiting(connection);
}

bool Connections::CanSendResponse(Connection* connection) {
    std::lock_guard lock(mutex);
    const size_t lowMemoryThreshold = maxMemory / 2;
    return memory < lowMemoryThreshold || clients[connection->ClientId].Memory < maxMemory / MemoryShare;
}

bool Connections::StartSendingResponse(Connection* connection, size_t bytes) {
    std::lock_guard lock(mutex);
    StartWaiting(connection);
    AddMemoryUsage(connection, bytes);
    const bool wasDisconnected = !connection->IsWaiting;  // both calls above can do this if a limit is exceeded
    return !wasDisconnected;
}

void Connections::RemoveConnection(Connection* connection) {
    std::lock_guard lock(mutex);
    if (connection->IsWaiting) StopWaiting(connection);
    Client& client = clients[connection->ClientId];
    client.ConnectionCount--;
    if (client.ConnectionCount == 0) clients.erase(connection->ClientId);
    connections.erase(connection);
}

// Closes the oldest waiting connection of the client with the most waiting connections. Called by StartWaiting().
void Connections::CloseBusiestClientConnection() {
    auto getWaitingCount = [](const auto& entry) { return entry.second.WaitingConnections.size(); };
    const Client& busiestClient = std::ranges::max_element(clients, {}, getWaitingCount)->second;
    Disconnect(busiestClient.WaitingConnections.front());
}

void Connections::AddMemoryUsage(Connection* connection, size_t bytes) {
    if (!connection->IsWaiting) return;
    connection->Memory += bytes;
    clients[connection->ClientId].Memory += bytes;
    memory += bytes;
    while (memory > maxMemory) CloseConnectionWithMostMemory();  // reduces `memory` each time, see StopWaiting()
}

// Finds the client that uses the most memory, and closes the largest connection of this client.
void Connections::CloseConnectionWithMostMemory() {
    auto getClientMemory = [](const auto& entry) { return entry.second.Memory; };
    const Client& largestClient = std::ranges::max_element(clients, {}, getClientMemory)->second;
    // If several connections use the same amount of memory, close the newest, which has the least progress to lose.
    auto newestFirst = largestClient.WaitingConnections | std::views::reverse;
    Connection* largestConnection = *std::ranges::max_element(newestFirst, {}, &Connection::Memory);
    Disconnect(largestConnection);
}

// Stops the timeout, releases the memory, and shuts down the socket. The HTTP library then detects the end of the
// connection and closes it.
void Connections::Disconnect(Connection* connection) {
    StopWaiting(connection);
    shutdown(connection->Socket, SHUT_RDWR);
}
