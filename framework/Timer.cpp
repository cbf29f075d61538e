#include "framework/Timer.h"

#include "engine/base/Log.h"
#include "engine/world/World.h"

namespace {
// Runs the routines of all timers.
class TimerManager : public Component {
public:
    static TimerManager& S() {
        static Ref<TimerManager> instance;
        if (!instance) instance = World::GetPersistentRoot().AddChild("TimerManager").AddComponent<TimerManager>();
        return *instance;
    }

    Routine Invoke(std::function<void()> callback, float delay) {
        co_await Seconds(delay);
        Call(callback);
    }

    // Catches exceptions, so that one callback cannot stop the others.
    static void Call(const std::function<void()>& callback) {
        try {
            if (callback) callback();
        } catch (const std::exception& e) {
            LogException("[TimerManager] A call", e);
        }
    }
};
}  // namespace

void InvokeKey::Register(std::function<void()> callback, float delay, Segment updatePhase) {
    constexpr float immediately = -1;
    if (delay == immediately) {
        TimerManager::Call(callback);
        return;
    }
    TimerManager& manager = TimerManager::S();
    manager.Run(call, manager.Invoke(std::move(callback), delay), {}, updatePhase);
}
