#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/world/Object.h"

class Enemy;

// An object that has appeared during a fight and can announce a hit, such as a marker, a shot or an explosion.
struct Sign {
    std::string Name;
    Point Position;
    int FirstStep = 0, LastStep = 0;  // in which the object was visible
    int LastDangerousStep = 0;        // in which the object can hit
    bool IsWarningStrip = false;
};

// Remembers the signs of a fight until shortly after they have disappeared.
class SignTracker {
public:
    // Objects that are in the scene now will not count as signs.
    void IgnoreExistingObjects();
    // Weapons that the enemy holds now will not count as signs.
    void IgnoreCarriedWeapons(const Enemy& enemy);

    // Must be called in each step. Beams and flames that are part of the enemy count as signs at `targetPosition`.
    // `enemy` is nullptr after its death.
    void Update(const Enemy* enemy, Point targetPosition, int step);
    // Returns the earliest sign that announced a hit at this position, or nullptr.
    const Sign* FindEarliestSign(Point hitPosition, int hitStep) const;

private:
    void Observe(const Object& object, Point position, int step);
    bool IsIgnored(const Object& object) const;

    std::vector<Ref<const Object>> ignoredObjects;
    std::map<const Object*, Sign> signs;  // the current or latest sign of each object
};
