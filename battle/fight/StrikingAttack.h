#pragma once
#include <limits>
#include <optional>

#include "engine/pictures/Picture.h"
#include "engine/world/Object.h"

// Marks the attack that strikes while this scope exists. Enemies that it kills burst in its color. Only hits within
// `starDistance` of the attack show a star.
class StrikingAttackScope {
public:
    static constexpr float Unlimited = std::numeric_limits<float>::infinity();
    explicit StrikingAttackScope(const Object& attack, float starDistance = Unlimited);
    ~StrikingAttackScope();
    StrikingAttackScope(const StrikingAttackScope&) = delete;
    StrikingAttackScope& operator=(const StrikingAttackScope&) = delete;

private:
    const Object* previousAttack;
    float previousStarDistance;
};

// Returns the picture whose main color is the color of the striking attack. Without such an attack, and instead
// of red, which marks dangers for the hero, the color is gold.
Picture GetPictureOfStrikingAttack();
// Returns nullopt if there is no striking attack, for example because the enemy burns.
std::optional<Point> FindPositionOfStrikingAttack();
// Whether a hit at this position shows a star.
bool HasStarOfHit(Point position);
