#pragma once
#include <functional>

#include "engine/world/Object.h"

// A single delayed call. Destroying this object cancels the call.
class InvokeKey {
public:
    InvokeKey() = default;
    InvokeKey(const InvokeKey&) = delete;
    ~InvokeKey() { UnRegister(); }

    // Calls `callback` after `delay` seconds, and cancels the previous call. If the delay is -1, calls it immediately
    // and does not cancel the previous call. Without a callback, the timer serves as a cooldown, which IsRunning()
    // checks.
    void Register(std::function<void()> callback, float delay, Segment segment = Segment::Update);
    void UnRegister() { call.Kill(); }
    bool IsRunning() const { return call.IsRunning(); }

private:
    RoutineHandle call;
};
