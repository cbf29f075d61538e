#pragma once
#include "engine/world/Routine.h"

// Steps the routines; only the engine itself includes this.
class Scheduler {
public:
    enum class Ends { WithObject, WhenSwitchedOff };
    static RoutineHandle Start(Component& owner, Routine routine, Tag tag, Segment segment, Ends ends);
    // One step of all routines of a segment that were there when it began.
    static void Step(Segment segment, double seconds);
    // Ends what a component started; `switchedOff` only what ends when it is.
    static void End(Component& owner, bool switchedOff);
};
