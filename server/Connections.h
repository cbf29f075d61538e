#pragma once
#include <sys/socket.h>

#include <chrono>
#include <condition_variable>
#include <list>
#include <map>
#include <mutex>
#include <string>
#include <thread>

#include "server/ServerSettings.h"

// All lines on which callers are connected, and the memory that requests take while they come in and answers while they
// go out. Nobody takes either from the others by sending or reading slowly, or not at all: once there is no more, who
// has the most is hung up on.
class Connections {
public:
    struct Connection;

    // So many at a time.
    Connections(size_t maxCount, const ServerSettings& settings);

    // Who has an address there: for IPv6 the network, as one caller has very many addresses in it.
    static std::string GetClientId(const sockaddr* address);
    // Whether he may have one more.
    bool CanConnect(const std::string& client);
    Connection* Open(const std::string& client, int socket);
    void ReserveMemory(Connection* connection, size_t bytes);
    // The request's turn has come: it takes no more memory, and nobody hangs up on who sent it until his answer is
    // ready.
    void MarkRequestReceived(Connection* connection);
    // Not if he has not taken his earlier answers, and memory runs short.
    bool CanSendResponse(Connection* connection);
    // So much is to go out to him now. False: he has been hung up on for it.
    bool BeginResponse(Connection* connection, size_t bytes);
    // Before its socket is closed.
    void Close(Connection* connection);

private:
    struct Client {
        size_t Lines = 0, Memory = 0;
        std::list<Connection*> Awaited;  // on which he is still to send or to read; for the longest time the first
    };
    void StartTimeout(Connection* connection);
    void AddMemory(Connection* connection, size_t bytes);
    void StopTimeout(Connection* connection);
    void Disconnect(Connection* connection);
    void DisconnectSlowClients(const std::stop_token& stopToken);

    const size_t most, mostMemory;
    const std::chrono::seconds patience;
    std::mutex mutex;
    std::condition_variable_any ending;
    std::map<std::string, Client> callers;
    size_t awaited = 0, memory = 0;
    std::jthread watch;  // the last to begin and the first to end
};
