// Runs the routines of components. A routine continues when its current wait has ended and neither its handle nor
// its tag is paused.
#include "engine/world/Scheduler.h"

#include <array>
#include <memory>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/world/Object.h"

namespace {
using Frame = std::coroutine_handle<Routine::Promise>;
constexpr double WaitTolerance = 1e-6;  // seconds; allows for rounding errors

// A tag with its number of pauses. Tags form a tree: "Hero/1" is the parent of "Hero/1/Pet".
struct TagGroup {
    const TagGroup* Parent = nullptr;
    int Pauses = 0;
};

// Returns the group of a tag. Groups are never deleted, because holds can still refer to them when the program ends.
TagGroup& GetGroup(const std::string& tag) {
    static auto& groups = *new std::unordered_map<std::string, TagGroup>;
    auto [entry, isNew] = groups.try_emplace(tag);
    TagGroup& group = entry->second;
    size_t slash = tag.rfind('/');
    if (isNew && slash != std::string::npos) group.Parent = &GetGroup(tag.substr(0, slash));
    return group;
}

struct RunningRoutine {
    uint64_t Id;
    Component* Owner;
    const TagGroup* Group = nullptr;  // null if the routine has no tag
    Scheduler::Lifetime Lifetime;
    std::vector<Frame> CallStack;  // the routine, followed by the routine for which it waits, and so on
    int Pauses = 0;
    bool Killed = false;    // whether the routine was stopped before its end
    bool Stepping = false;  // whether its code is running now, so that its local variables cannot be destroyed

    ~RunningRoutine() { Clear(); }
    void Clear() {
        while (!CallStack.empty()) {  // innermost routine first
            Frame f = CallStack.back();
            CallStack.pop_back();
            f.destroy();
        }
    }
};

constexpr size_t SegmentCount = size_t(Segment::Real) + 1;  // `Real` is the last segment
std::array<std::vector<std::unique_ptr<RunningRoutine>>, SegmentCount> segments;
std::unordered_map<uint64_t, RunningRoutine*> byId;
uint64_t lastId = 0;

enum class StopReason { Ended, CalledRoutine, Waits };

// Runs the routine at the end of the call stack until it stops. If it has called another routine, adds that routine to
// the call stack.
StopReason RunInnermostRoutine(RunningRoutine& running) {
    Frame routine = running.CallStack.back();
    routine.resume();
    if (routine.done()) {
        running.CallStack.pop_back();
        routine.destroy();
        return StopReason::Ended;
    }
    Frame calledRoutine = routine.promise().Child;
    if (!calledRoutine) return StopReason::Waits;
    routine.promise().Child = nullptr;
    running.CallStack.push_back(calledRoutine);
    return StopReason::CalledRoutine;
}

// Runs the routine, and the routines that it calls, until one of them waits or all have ended.
void Resume(RunningRoutine& running) {
    running.Stepping = true;
    try {
        bool isWaiting = false;
        while (!isWaiting && !running.CallStack.empty() && !running.Killed)
            isWaiting = RunInnermostRoutine(running) == StopReason::Waits;
    } catch (const std::exception& error) {
        LogException("Routine of " + running.Owner->Type().Name, error);
        running.Killed = true;
    }
    running.Stepping = false;
    if (running.Killed) running.Clear();  // destroys the local variables, which releases their holds
}

// Advances the current wait by `deltaTime` seconds. Returns true if it has ended.
bool AdvanceWait(Routine::Promise& promise, double deltaTime) {
    if (promise.WaitCondition) {
        const bool isFulfilled = promise.WaitCondition();
        if (isFulfilled) promise.WaitCondition = nullptr;
        return isFulfilled;
    }
    promise.WaitDuration -= deltaTime;
    const bool isStillWaiting = promise.WaitDuration > WaitTolerance;
    return !isStillWaiting;
}

bool IsOver(const RunningRoutine& running) { return running.Killed || running.CallStack.empty(); }

bool IsGroupPaused(const TagGroup* group) {
    for (; group; group = group->Parent)
        if (group->Pauses > 0) return true;
    return false;
}

bool IsRoutinePaused(const RunningRoutine& running) { return running.Pauses > 0 || IsGroupPaused(running.Group); }

// Ends a routine. If it kills itself, its local variables still exist, and Resume() destroys them after this step.
void KillRoutine(RunningRoutine& running) {
    running.Killed = true;
    if (!running.Stepping) running.Clear();
}

template <class F>
void ForEachRoutine(const F& visit) {
    for (auto& segment : segments)
        for (size_t i = 0; i < segment.size(); i++)
            if (segment[i] && !IsOver(*segment[i])) visit(*segment[i]);
}
}  // namespace

void Scheduler::Start(RoutineHandle& handle, Component& owner, Routine routine, Tag tag, Segment updatePhase,
                      Lifetime lifetime) {
    handle.Kill();
    auto& routines = segments[size_t(updatePhase)];
    RunningRoutine& running = *routines.emplace_back(std::make_unique<RunningRoutine>());
    running.Id = ++lastId;
    running.Owner = &owner;
    if (!tag.Text.empty()) running.Group = &GetGroup(tag.Text);
    running.Lifetime = lifetime;
    running.CallStack.push_back(std::exchange(routine.frame, nullptr));
    byId[running.Id] = &running;
    handle = RoutineHandle(running.Id);
    Resume(running);
}

void Scheduler::Update(Segment updatePhase, double deltaTime) {
    auto& routines = segments[size_t(updatePhase)];
    const size_t count = routines.size();  // skips new routines, which have already run their first step
    for (size_t i = 0; i < count; i++) {
        RunningRoutine& running = *routines[i];
        if (IsOver(running) || IsRoutinePaused(running)) continue;
        const bool hasWaitEnded = AdvanceWait(running.CallStack.back().promise(), deltaTime);
        if (hasWaitEnded) Resume(running);
    }
    for (auto& running : routines)
        if (IsOver(*running)) byId.erase(running->Id);
    std::erase_if(routines, [](auto& running) { return IsOver(*running); });
}

void Scheduler::StopAllRoutines(Component& owner) {
    ForEachRoutine([&](RunningRoutine& running) {
        if (running.Owner == &owner) KillRoutine(running);
    });
}

void Scheduler::StopRoutinesOnDisable(Component& owner) {
    ForEachRoutine([&](RunningRoutine& running) {
        if (running.Owner == &owner && running.Lifetime == Lifetime::WhileEnabled) KillRoutine(running);
    });
}

bool RoutineHandle::IsRunning() const {
    if (id == 0) return false;
    auto found = byId.find(id);
    return found != byId.end() && !IsOver(*found->second);
}

ScopedHold RoutineHandle::Pause() const {
    if (!IsRunning()) return {};
    byId[id]->Pauses++;
    return ScopedHold([id = id] {
        if (auto found = byId.find(id); found != byId.end()) found->second->Pauses--;
    });
}

void RoutineHandle::Kill() const {
    if (IsRunning()) KillRoutine(*byId[id]);
}

namespace Routines {
// Also pauses the child tags, such as "Hero/1/Pet" for "Hero/1".
ScopedHold Pause(const Tag& tag) {
    TagGroup* group = &GetGroup(tag.Text);
    group->Pauses++;
    return ScopedHold([group] { group->Pauses--; });
}

bool IsPaused(const Tag& tag) { return IsGroupPaused(&GetGroup(tag.Text)); }

void Kill(const Tag& tag) {
    const TagGroup* group = &GetGroup(tag.Text);
    ForEachRoutine([&](RunningRoutine& running) {
        if (running.Group == group) KillRoutine(running);
    });
}

int GetActiveCount() {
    int count = 0;
    ForEachRoutine([&](RunningRoutine&) { count++; });
    return count;
}
}  // namespace Routines
