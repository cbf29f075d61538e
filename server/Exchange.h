#pragma once
#include <atomic>
#include <chrono>
#include <map>
#include <mutex>

#include "server/Listener.h"

// All requests that are under way, and what they take of the server's memory.
class Traffic {
public:
    Traffic(const ServerSettings& settings, IAnswerer& answerer)
        : Answerer(answerer), LongestRequest(settings.SecondsToSend) {}

    IAnswerer& Answerer;
    const std::chrono::seconds LongestRequest;
    std::atomic<int> Exchanges = 0;

    // False: there is no room for so many bytes more, or that sender has taken his share.
    bool Take(const std::string& sender, size_t bytes);
    void GiveBack(const std::string& sender, size_t bytes);

private:
    std::mutex mutex;
    size_t taken = 0;
    std::map<std::string, size_t> takenBy;
};

// One request, from the end of its head to the end of its answer.
class Exchange {
public:
    Exchange(Traffic& traffic, Incoming head);
    ~Exchange();

    // He has not even the game's key, so that he gets his answer before he sends more.
    bool IsWithStranger() const;
    // Keeps the next piece of the body. What is refused is not kept, but heard to its end: a game reads no answer
    // before it has sent everything. False: he has taken too long.
    bool Hear(std::string_view piece);
    Outgoing Answer();

private:
    void Refuse(int status);
    void Drop();

    Traffic& traffic;
    Incoming request;
    size_t largestBody = 0;
    int refusal = 0;  // its status; 0 for none
    std::chrono::steady_clock::time_point begin = std::chrono::steady_clock::now();
};
