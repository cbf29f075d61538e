#pragma once
#include "engine/world/Scheduler.h"
#include "engine/world/TagGroup.h"

// A routine that has started, with the routines for which it waits. Used only by the Scheduler.
struct RunningRoutine {
    using Frame = std::coroutine_handle<Routine::Promise>;

    uint64_t Id = 0;
    Component* Owner = nullptr;
    const TagGroup* Group = nullptr;  // null if the routine has no tag
    Scheduler::Lifetime Lifetime = Scheduler::Lifetime::WithObject;
    std::vector<Frame> CallStack;  // the routine, followed by the routine for which it waits, and so on
    int Pauses = 0;
    bool WasKilled = false;   // whether the routine was stopped before its end
    bool IsStepping = false;  // whether its code is running now, so that its local variables cannot be destroyed

    RunningRoutine() = default;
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
