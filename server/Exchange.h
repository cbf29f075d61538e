#pragma once
#include <atomic>
#include <optional>

#include "server/Lines.h"
#include "server/Listener.h"
#include "server/Rounds.h"

// All requests that are under way.
class Traffic {
public:
    static constexpr unsigned Threads = 4;  // to hear callers, and as many to answer them

    Traffic(IAnswerer& answerer, size_t mostLines, const ServerSettings& settings)
        : Answerer(answerer), OpenLines(mostLines, settings), Now(settings.Now), Calls(Threads) {}

    IAnswerer& Answerer;
    Lines OpenLines;
    const std::function<DateTime()> Now;
    std::atomic<int> Exchanges = 0;
    Rounds Calls;  // those that are heard to their end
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
    // Whether the answer costs no more time.
    bool IsDecided() const { return refusal != 0 || answer; }
    // Once all of it is there.
    const Outgoing& Answer();
    // What was answered has not been stored.
    void Fail();

private:
    Outgoing Ask();
    void Refuse(int status);

    Traffic& traffic;
    Lines::Line* line;
    Incoming request;
    size_t largestBody = 0;
    int refusal = 0;  // its status; 0 for none
    std::optional<Outgoing> answer;
};
