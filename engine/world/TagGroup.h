#pragma once
#include "engine/world/Routine.h"

// All routines with the same tag, which can be paused together. Tags form a tree: "Hero/1" is the parent of
// "Hero/1/Pet", and pausing a group also pauses its children. Used only by the Scheduler.
struct TagGroup {
    const TagGroup* Parent = nullptr;
    int Pauses = 0;

    bool IsPaused() const { return Pauses > 0 || (Parent && Parent->IsPaused()); }
    // Returns the group of a tag.
    static TagGroup& Get(const std::string& tag);
};
