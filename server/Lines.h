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
class Lines {
public:
    struct Line;

    // So many at a time.
    Lines(size_t most, const ServerSettings& settings);

    // Who has an address there: for IPv6 the network, as one caller has very many addresses in it.
    static std::string CallerAt(const sockaddr* address);
    // Whether he may have one more.
    bool HasRoomFor(const std::string& caller);
    Line* Open(const std::string& caller, int socket);
    void TakeMemory(Line* line, size_t bytes);
    // The request's turn has come: it takes no more memory, and nobody hangs up on who sent it until his answer is
    // ready.
    void EndRequest(Line* line);
    // Not if he has not taken his earlier answers, and memory runs short.
    bool MayHaveAnswer(Line* line);
    // So much is to go out to him now. False: he has been hung up on for it.
    bool BeginAnswer(Line* line, size_t bytes);
    // Before its socket is closed.
    void Close(Line* line);

private:
    struct Caller {
        size_t Lines = 0, Memory = 0;
        std::list<Line*> Awaited;  // on which he is still to send or to read; for the longest time the first
    };
    void Await(Line* line);
    void Take(Line* line, size_t bytes);
    void Settle(Line* line);
    void HangUp(Line* line);
    void HangUpOnSlow(const std::stop_token& end);

    const size_t most, mostMemory;
    const std::chrono::seconds patience;
    std::mutex mutex;
    std::condition_variable_any ending;
    std::map<std::string, Caller> callers;
    size_t awaited = 0, memory = 0;
    std::jthread watch;  // the last to begin and the first to end
};
