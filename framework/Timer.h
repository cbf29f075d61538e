#pragma once
#include <functional>

#include "engine/world/Object.h"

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
