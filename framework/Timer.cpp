#include "framework/Timer.h"

#include "engine/base/Log.h"
#include "engine/world/World.h"

namespace {
// All that ticks together.
struct Group {
    float Delay;
    Segment In;
    std::vector<TickData*> Members;
    RoutineHandle Beat;
};
std::vector<std::shared_ptr<Group>> groups;

// Carries the routines of all timers.
class TimerManager : public Component {
public:
    static TimerManager& S() {
        static Ref<TimerManager> kept;
        if (!kept) kept = World::Kept().AddChild("TimerManager").Add<TimerManager>();
        return *kept;
    }

    Routine Tick(std::shared_ptr<Group> group) {
        for (;;) {
            co_await Seconds(group->Delay);
            auto members = group->Members;  // they come and go while they are called
            for (TickData* member : members)
                if (std::ranges::count(group->Members, member)) Call(member->Action);
        }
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
            LogError(std::string("[TimerManager] ") + e.what());
        }
    }
};

std::shared_ptr<Group> FindGroup(const TickData& tick) {
    for (auto& group : groups)
        if (group->Delay == tick.Delay && group->In == tick.In) return group;
    return nullptr;
}
}  // namespace

void TickData::Register() {
    if (!Action) return;
    UnRegister();
    auto group = FindGroup(*this);
    if (!group) {
        group = groups.emplace_back(std::make_shared<Group>(Group{Delay, In}));
        group->Beat = TimerManager::S().Run(TimerManager::S().Tick(group), {}, In);
    }
    group->Members.push_back(this);
    if (Delay <= 1) Action();
}

void TickData::UnRegister() {
    auto group = FindGroup(*this);
    if (!group || std::erase(group->Members, this) == 0 || !group->Members.empty()) return;
    group->Beat.Kill();
    std::erase(groups, group);
}

bool TickData::IsRunning() const {
    auto group = FindGroup(*this);
    return group && std::ranges::count(group->Members, this);
}

void InvokeKey::Register(std::function<void()> callback, float delay, Segment segment) {
    if (delay == -1) return TimerManager::Call(callback);
    UnRegister();
    call = TimerManager::S().Run(TimerManager::S().Invoke(std::move(callback), delay), {}, segment);
}
