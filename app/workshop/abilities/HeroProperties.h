#pragma once
#include <vector>

class Player;

// A property of the hero, such as the speed, before and after a change.
struct PropertyChange {
    const char* Property;
    float Before, After;
};

// Returns the current values of all properties that abilities can change.
std::vector<float> GetHeroProperties(Player& player);
// Compares two results of GetHeroProperties(). Returns only the properties that differ.
std::vector<PropertyChange> FindPropertyChanges(const std::vector<float>& valuesBefore,
                                                const std::vector<float>& valuesAfter);
