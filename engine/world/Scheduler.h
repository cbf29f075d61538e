#pragma once
#include "engine/world/Routine.h"

// Steps the routines; only the engine itself includes this.
class Scheduler {
public:
    enum class Lifetime { WithObject, WhileEnabled };
    // The handle names the routine before its first step, so that whatever this step sets off can already end it. What
    // still ran under the handle ends.
    static void Start(RoutineHandle& handle, Component& owner, Routine routine, Tag tag, Segment segment,
                      Lifetime lifetime);
    // One step of all routines of a segment that were there when it began.
    static void Update(Segment segment, double seconds);
    // Ends all that a component has started.
    static void StopAll(Component& owner);
    // Ends what a component has started for as long as it is switched on.
    static void StopWhileEnabledRoutines(Component& owner);
};
