#pragma once
#include "engine/world/Scheduler.h"
#include "engine/world/TagGroup.h"

// A routine that has started, with the routines for which it waits. Used only by the Scheduler.
struct RunningRoutine {
    using Frame = std::coroutine_handle<Routine::Promise>;

    const uint64_t Id;
    Component* const Owner;
    const TagGroup* const Group;  // null if the routine has no tag
    const Scheduler::Lifetime Lifetime;
    std::vector<Frame> CallStack;  // the routine, followed by the routine for which it waits, and so on
    int Pauses = 0;
    bool WasKilled = false;   // whether the routine was stopped before its end
    bool IsStepping = false;  // whether its code is running now, so that its local variables cannot be destroyed

    RunningRoutine(uint64_t id, Component& owner, const Tag& tag, Scheduler::Lifetime lifetime, Frame frame)
        : Id(id),
          Owner(&owner),
          Group(tag.Text.empty() ? nullptr : &TagGroup::Get(tag.Text)),
          Lifetime(lifetime),
          CallStack{frame} {}
    RunningRoutine(const RunningRoutine&) = delete;
    ~RunningRoutine() { DestroyFrames(); }

    bool IsOver() const { return WasKilled || CallStack.empty(); }
    bool IsPaused() const { return Pauses > 0 || (Group && Group->IsPaused()); }
    // Advances the current wait by `deltaTime` seconds. Returns true if it has ended.
    bool AdvanceWait(double deltaTime);
    // Runs the routine, and the routines that it calls, until one of them waits or all have ended.
    void Resume();
    // Ends the routine. A routine that kills itself continues up to its next wait.
    void Kill();

private:
    enum class StopReason { Ended, CalledRoutine, Waits };
    StopReason RunInnermostRoutine();
    void DestroyFrames();
};
