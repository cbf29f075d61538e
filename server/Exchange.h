#pragma once
#include <atomic>

#include "server/Lines.h"
#include "server/Listener.h"

// All requests that are under way.
class Traffic {
public:
    Traffic(IAnswerer& answerer, size_t mostLines, const ServerSettings& settings)
        : Answerer(answerer), OpenLines(mostLines, settings), Now(settings.Now) {}

    IAnswerer& Answerer;
    Lines OpenLines;
    const std::function<DateTime()> Now;
    std::atomic<int> Exchanges = 0;
};

// One request, from the end of its head to the end of its answer.
class Exchange {
public:
    Exchange(Traffic& traffic, Lines::Line* line, Incoming head);
    ~Exchange();

    // He has not even the game's key, so that he gets his answer before he sends more.
    bool IsWithStranger() const;
    // Keeps the next piece of the body. What is refused is not kept, but heard to its end: a game reads no answer
    // before it has sent everything.
    void Hear(std::string_view piece);
    // Once all of it is there.
    Outgoing Answer();

private:
    Outgoing Ask();
    void Refuse(int status);

    Traffic& traffic;
    Lines::Line* line;
    Incoming request;
    size_t largestBody = 0;
    int refusal = 0;  // its status; 0 for none
};
