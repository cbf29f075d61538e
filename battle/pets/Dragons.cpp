#include "battle/pets/ThrowingPet.h"
#include "save/Tuning.h"

namespace {
// A dragon whose special attack drops a stone from the sky onto the target.
class Dragon : public ThrowingPet {
public:
    const Template* meteorite = nullptr;
    FIELDS(meteorite)
};
COMPONENT(Dragon, ThrowingPet);

// Drops a hailstone that freezes enemies.
class BlueDragon : public Dragon {
    void UseSkill(Point targetPosition) override {
        const float freezeDuration = Tuning().TimeIceMeteoriteBlueDragon;
        ThrowProjectile(*meteorite, targetPosition, Tuning().SpeedMeteoriteBlueDragon, freezeDuration);
    }
};
COMPONENT(BlueDragon, Dragon);

// Drops a burning stone.
class RedDragon : public Dragon {
    void UseSkill(Point targetPosition) override {
        ThrowProjectile(*meteorite, targetPosition, Tuning().SpeedMeteoriteRedDragon);
    }
};
COMPONENT(RedDragon, Dragon);
}  // namespace
