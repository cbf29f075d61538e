// Runs a single routine from one wait to the next. A routine can wait for another routine, which then becomes the last
// entry of its call stack.
#include "engine/world/RunningRoutine.h"

#include "engine/base/Log.h"
#include "engine/world/Object.h"

// Destroys the local variables of all routines in the call stack, starting with the innermost routine.
void RunningRoutine::DestroyFrames() {
    while (!CallStack.empty()) {
        const Frame frame = CallStack.back();
        CallStack.pop_back();
        frame.destroy();
    }
}

bool RunningRoutine::AdvanceWait(double deltaTime) {
    constexpr double tolerance = 1e-6;  // seconds; allows for rounding errors
    Routine::Promise& promise = CallStack.back().promise();
    if (promise.WaitCondition) {
        const bool isFulfilled = promise.WaitCondition();
        if (isFulfilled) promise.WaitCondition = nullptr;
        return isFulfilled;
    }
    promise.WaitDuration -= deltaTime;
    const bool isStillWaiting = promise.WaitDuration > tolerance;
    return !isStillWaiting;
}

void RunningRoutine::Resume() {
    IsStepping = true;
    try {
        bool isWaiting = false;
        while (!isWaiting && !IsOver()) isWaiting = RunInnermostRoutine() == StopReason::Waits;
    } catch (const std::exception& error) {
        LogException("Routine of " + Owner->Type().Name, error);
        WasKilled = true;
    }
    IsStepping = false;
    if (WasKilled) DestroyFrames();  // also releases the holds in local variables
}

// Runs the last routine of the call stack until it stops. If it has called another routine, adds that routine to the
// call stack.
RunningRoutine::StopReason RunningRoutine::RunInnermostRoutine() {
    const Frame routine = CallStack.back();
    routine.resume();
    if (routine.done()) {
        CallStack.pop_back();
        routine.destroy();
        return StopReason::Ended;
    }
    const Frame calledRoutine = std::exchange(routine.promise().Child, nullptr);
    if (!calledRoutine) return StopReason::Waits;
    CallStack.push_back(calledRoutine);
    return StopReason::CalledRoutine;
}

void RunningRoutine::Kill() {
    WasKilled = true;
    if (!IsStepping) DestroyFrames();  // otherwise, Resume() destroys them after this step
}
