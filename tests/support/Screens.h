#pragma once
#include <gtest/gtest.h>

#include "engine/world/Template.h"

// All templates of the game's screens, read once for all tests.
inline void LoadScreens() {
    static const std::vector<Fault> faults = [] {
        std::vector<Fault> found;
        Template::Load("assets/screens", found);
        return found;
    }();
    for (auto& f : faults) ADD_FAILURE() << f.ToText();
}
