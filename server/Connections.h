#pragma once
#include <sys/socket.h>

#include <chrono>
#include <condition_variable>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

#include "server/ServerSettings.h"

// Limits the number of open connections and the memory of requests and responses. If a limit is exceeded, closes a
// connection of the client that uses the most, so that slow or hostile clients cannot block others.
class Connections {
public:
    enum class ConnectionState {
        Waiting,      // the server waits until the client has sent its request or received the response
        Processing,   // the server works on a complete request
        Disconnected  // the client has exceeded a limit; the HTTP library will notice that the socket is closed
    };
    // An open connection. It exists until RemoveConnection() is called.
    struct Connection {
        std::string ClientId;
        int Socket;
        std::chrono::steady_clock::time_point WaitingSince;
        size_t Memory = 0;  // 0 unless the connection waits
        ConnectionState State = ConnectionState::Processing;
    };

    // Accepts at most `maxCount` connections.
    Connections(size_t maxCount, const ServerSettings& settings);

    // Returns an ID for the client's address. For IPv6, the ID identifies the client's network, because a client has
    // many addresses in it.
    static std::string GetClientId(const sockaddr* address);
    // Whether the client may open another connection. If several connections are accepted at the same time, the client
    // can briefly exceed the limit, which does no harm.
    bool CanConnect(const std::string& clientId);
    Connection* AddConnection(const std::string& clientId, int socket);
    // Reserves memory for a part of the request. If too little memory is left, closes the connections that use the
    // most, which can include this one.
    void ReserveRequestMemory(Connection* connection, size_t bytes);
    // Called when a request is complete. The connection cannot time out until the response is ready.
    void MarkRequestReceived(Connection* connection);
    // Returns false if memory is low and the client already uses more than its share.
    bool CanSendResponse(Connection* connection);
    // Called before a response is sent. Reserves memory for it. If too little memory is left, closes the connections
    // that use the most. Returns false if `connection` was closed.
    bool StartSendingResponse(Connection* connection, size_t bytes);
    // Must be called before the socket is closed.
    void RemoveConnection(Connection* connection);

private:
    // The public functions and the timeout thread lock `mutex`. The other private functions need this lock.

    struct Client {
        size_t ConnectionCount = 0, Memory = 0;
        std::list<Connection*> WaitingConnections;  // oldest first
    };
    // Starts the connection's timeout.
    void StartWaiting(Connection* connection);
    // Ends the connection's timeout, and releases its memory. Does nothing if the connection is not waiting.
    void StopWaiting(Connection* connection, ConnectionState nextState);
    // Does nothing if the connection is not waiting.
    void AddMemory(Connection* connection, size_t bytes);
    // Disconnects waiting connections until their number and their memory are within the limits. Call this function
    // after StartWaiting() and AddMemory(). It can disconnect any client, also the one that has just called the server.
    void EnforceLimits();
    Connection* GetOldestConnectionOfBusiestClient() const;
    Connection* GetConnectionWithMostMemory() const;
    void Disconnect(Connection* connection);
    void DisconnectTimedOutConnections(const Client& client);
    void DisconnectSlowClients(const std::stop_token& stopToken);

    const size_t maxCount, maxMemory;
    const std::chrono::seconds transferTimeout;
    std::mutex mutex;
    std::condition_variable_any stopSignal;
    std::map<Connection*, std::unique_ptr<Connection>> connections;
    std::map<std::string, Client> clients;
    size_t waitingCount = 0, memory = 0;
    std::jthread timeoutThread;  // declared last, so that the thread stops before the other members are destroyed
};
