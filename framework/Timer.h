#pragma once
#include <functional>

#include "engine/world/Object.h"

// A single delayed call. Destroying this object cancels the call.
class InvokeKey {
public:
    InvokeKey() = default;
    InvokeKey(const InvokeKey&) = delete;
    ~InvokeKey() { UnRegister(); }

    // Cancels the previous call, and calls `callback` after `delay` seconds. If the delay is -1, calls `callback`
    // immediately instead, and does not cancel the previous call. Without a callback, the timer serves as a cooldown,
    // which IsRunning() checks.
    void Register(std::function<void()> callback, float delay, Segment updatePhase = Segment::Update);
    void UnRegister() { call.Kill(); }
    bool IsRunning() const { return call.IsRunning(); }

private:
    RoutineHandle call;
};
