#pragma once
#include "engine/world/Routine.h"

// Runs all routines. Used only by the engine itself.
class Scheduler {
public:
    enum class Lifetime { WithObject, WhileEnabled };
    // Stops the previous routine of the handle and starts a new one. Sets the handle before the first step, so that the
    // routine can already be stopped during this step.
    static void Start(RoutineHandle& handle, Component& owner, Routine routine, Tag tag, Segment segment,
                      Lifetime lifetime);
    // Runs one step of all routines in the segment, except those that start during this step.
    static void Update(Segment segment, double deltaTime);
    // Stops all routines of a component.
    static void StopAllRoutines(Component& owner);
    // Stops the routines that a component runs only while it is enabled.
    static void StopRoutinesOnDisable(Component& owner);
};
