#pragma once
#include <httplib.h>

#include <chrono>
#include <list>
#include <mutex>

#include "server/ServerSettings.h"

// Gives each caller a thread, for a time: whoever is slow is hung up on, and so is the one who has been on the line
// longest when there are too many. Others never wait for him.
class Callers : public httplib::ThreadPool {
public:
    explicit Callers(const ServerSettings& settings);

    // One call, from the first byte to the end of the answer.
    class Line {
    public:
        Line(Callers& callers, socket_t socket);
        ~Line();
        // From now on the limit of the whole call holds.
        void OnHeadRead();

    private:
        friend Callers;
        using Steady = std::chrono::steady_clock;

        Callers& callers;
        socket_t socket;
        Steady::time_point begin = Steady::now();
        double limit;  // seconds
    };

    // The library calls these: with each new caller, every second without one, and at the end.
    void enqueue(std::function<void()> serve) override;
    void on_idle() override;
    void shutdown() override;

private:
    void HangUpOnSlow();

    const double headSeconds, callSeconds;
    std::mutex mutex;
    std::list<Line*> lines;  // who called first comes first
    bool isEnding = false;
};
