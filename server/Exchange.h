#pragma once
#include <atomic>
#include <chrono>
#include <mutex>

#include "server/Listener.h"

// All requests that are under way.
class Traffic {
public:
    Traffic(const ServerSettings& settings, IAnswerer& answerer)
        : Answerer(answerer), LongestRequest(settings.SecondsToSend) {}

    IAnswerer& Answerer;
    const std::chrono::seconds LongestRequest;
    std::atomic<int> Exchanges = 0;

    // Few large bodies come in at a time, and fewer from one address: they could take all memory. False: he is one too
    // many.
    bool BeginLarge(const std::string& sender);
    void EndLarge(const std::string& sender);

private:
    std::mutex mutex;
    std::vector<std::string> large;  // their senders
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
    void Keep(std::string_view piece);
    void Refuse(int status);

    Traffic& traffic;
    Incoming request;
    size_t largestBody = 0;
    bool isLarge = false;
    int refusal = 0;  // its status; 0 for none
    std::chrono::steady_clock::time_point begin = std::chrono::steady_clock::now();
};
