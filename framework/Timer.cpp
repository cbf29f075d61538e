#include "framework/Timer.h"

#include "engine/base/Log.h"
#include "engine/world/World.h"

namespace {
// Carries the routines of all timers.
class TimerManager : public Component {
public:
    static TimerManager& S() {
        static Ref<TimerManager> kept;
        if (!kept) kept = World::GetPersistentRoot().AddChild("TimerManager").Add<TimerManager>();
        return *kept;
    }

    Routine Invoke(std::function<void()> callback, float delay) {
        co_await Seconds(delay);
        Call(callback);
    }

    // One that fails must not stop the others.
    static void Call(const std::function<void()>& callback) {
        try {
            if (callback) callback();
        } catch (const std::exception& e) {
            LogException("[TimerManager] A call", e);
        }
    }
};
}  // namespace

void InvokeKey::Register(std::function<void()> callback, float delay, Segment segment) {
    if (delay == -1) return TimerManager::Call(callback);
    TimerManager& manager = TimerManager::S();
    manager.Run(call, manager.Invoke(std::move(callback), delay), {}, segment);
}
