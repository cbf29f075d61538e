#pragma once
#include <gtest/gtest.h>

#include "engine/world/Template.h"

// All that a battle's world is made of, read once for all tests.
inline void LoadBattleTemplates() {
    static const std::vector<Fault> faults = [] {
        std::vector<Fault> found;
        Template::Load("assets/templates/battle", found);
        return found;
    }();
    for (auto& f : faults) ADD_FAILURE() << f.ToText();
}
