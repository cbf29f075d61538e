// Starts, updates and stops the routines of all components. RunningRoutine.cpp runs a single one from wait to wait. A
// routine can end at any time, for example when another one kills it. It stays in its list until Update() removes it,
// so that no list becomes shorter while somebody reads it.
#include "engine/world/Scheduler.h"

#include <array>
#include <memory>
#include <unordered_map>

#include "engine/world/Object.h"
#include "engine/world/RunningRoutine.h"

namespace {
using RoutineList = std::vector<std::unique_ptr<RunningRoutine>>;

// Each segment of a step, such as Update or Late, has its own list of routines.
constexpr size_t SegmentCount = size_t(Segment::Real) + 1;  // `Real` is the last segment
std::array<RoutineList, SegmentCount> routinesBySegment;
std::unordered_map<uint64_t, RunningRoutine*> routinesById;  // the same routines; a RoutineHandle contains only the ID
uint64_t lastId = 0;

// Returns nullptr if the routine is over.
RunningRoutine* FindRunning(uint64_t id) {
    const auto found = routinesById.find(id);
    return found != routinesById.end() && !found->second->IsOver() ? found->second : nullptr;
}

// Uses an index, because `visit` can end routines, and the destructors of their variables can start new ones. An entry
// can be null while the program ends and destroys the lists.
template <class F>
void ForEachRoutine(const F& visit) {
    for (RoutineList& routines : routinesBySegment)
        for (size_t i = 0; i < routines.size(); i++)
            if (routines[i] && !routines[i]->IsOver()) visit(*routines[i]);
}
}  // namespace

void Scheduler::Start(RoutineHandle& handle, Component& owner, Routine routine, Tag tag, Segment segment,
                      Lifetime lifetime) {
    handle.Kill();
    const auto frame = std::exchange(routine.frame, nullptr);  // `routine` would destroy its frame
    RoutineList& routines = routinesBySegment[size_t(segment)];
    routines.push_back(std::make_unique<RunningRoutine>(++lastId, owner, tag, lifetime, frame));
    RunningRoutine& running = *routines.back();
    routinesById[running.Id] = &running;
    handle = RoutineHandle(running.Id);
    running.Resume();
}

void Scheduler::Update(Segment segment, double deltaTime) {
    RoutineList& routines = routinesBySegment[size_t(segment)];
    const size_t count = routines.size();  // skips new routines, which have already run their first step
    for (size_t i = 0; i < count; i++) {
        RunningRoutine& running = *routines[i];
        if (running.IsOver() || running.IsPaused()) continue;
        const bool hasWaitEnded = running.AdvanceWait(deltaTime);
        if (hasWaitEnded) running.Resume();
    }
    // The variables of these routines are already destroyed, so no destructor can start a routine now.
    for (auto& running : routines)
        if (running->IsOver()) routinesById.erase(running->Id);
    std::erase_if(routines, [](auto& running) { return running->IsOver(); });
}

void Scheduler::StopAllRoutines(Component& owner) {
    ForEachRoutine([&](RunningRoutine& running) {
        if (running.Owner == &owner) running.Kill();
    });
}

void Scheduler::StopRoutinesOnDisable(Component& owner) {
    ForEachRoutine([&](RunningRoutine& running) {
        if (running.Owner == &owner && running.Lifetime == Lifetime::WhileEnabled) running.Kill();
    });
}

bool RoutineHandle::IsRunning() const {
    const bool wasEverStarted = id != 0;
    return wasEverStarted && FindRunning(id);
}

ScopedHold RoutineHandle::Pause() const {
    RunningRoutine* running = FindRunning(id);
    if (!running) return {};
    running->Pauses++;
    return ScopedHold([id = id] {
        if (RunningRoutine* paused = FindRunning(id)) paused->Pauses--;
    });
}

void RoutineHandle::Kill() const {
    if (RunningRoutine* running = FindRunning(id)) running->Kill();
}

namespace Routines {
void Kill(const Tag& tag) {
    const TagGroup* group = &TagGroup::Get(tag.Text);
    ForEachRoutine([&](RunningRoutine& running) {
        if (running.Group == group) running.Kill();
    });
}

int GetActiveCount() {
    int count = 0;
    ForEachRoutine([&](RunningRoutine&) { count++; });
    return count;
}
}  // namespace Routines
