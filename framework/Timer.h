#pragma once
#include <functional>

#include "engine/world/Object.h"

// Something that is done again and again, at the same moments as everything else with the same delay: flames, contact
// damage. It stops with this object.
class TickData {
public:
    // 0 is each step. Real time goes on while the game stands still.
    explicit TickData(float delay, Segment segment = Segment::Update) : Delay(delay), In(segment) {}
    TickData(const TickData&) = delete;
    ~TickData() { UnRegister(); }

    const float Delay;
    const Segment In;
    std::function<void()> Action;

    // Begins, or begins again. Up to a delay of one second the first time is at once, inside this call.
    void Register();
    void UnRegister();
    bool IsRunning() const;
};

// Something that is done once, after a while. It is forgotten with this object.
class InvokeKey {
public:
    InvokeKey() = default;
    InvokeKey(const InvokeKey&) = delete;
    ~InvokeKey() { UnRegister(); }

    // Takes the place of a call that still waits. A delay of -1 calls at once and leaves a waiting call alone. Without
    // a callback the key only says for how long: a cooldown.
    void Register(std::function<void()> callback, float delay, Segment segment = Segment::Update);
    void UnRegister() { call.Kill(); }
    bool IsRunning() const { return call.IsRunning(); }

private:
    RoutineHandle call;
};

// Lets something happen at most once in an interval; what is over is dropped, not saved up.
template <class T>
struct IntervalUpdate {
    T status{};  // for which it counts
    float interval = .02f;
    FIELDS(status, interval)

    // Told each step how much time has passed. True: now.
    bool OnUpdate(float delta) {
        timer += delta;
        if (timer < interval) return false;
        timer = 0;
        return true;
    }

private:
    float timer = 0;
};
