// More blades that turn around the hero, and faster ones.
#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"

namespace {
// The first pick counts by the steps for levels, all others by what the ability begins with.
class AbilityMoreBlades : public AbstractAbility {
    void OnLevel() override {
        auto& numbers = std::exchange(isKnown, true) ? Entity->Base : Entity->LevelUp;
        if (!numbers.empty()) Add(int(numbers[0].Value));
    }
    virtual void Add(int blades) = 0;
    bool isKnown = false;
};

class AbilityIncreaseNumberKnifeIn : public AbilityMoreBlades {
    void Add(int blades) override { hero->IncreaseKnifeIn(blades); }
};
COMPONENT(AbilityIncreaseNumberKnifeIn)

class AbilityIncreaseNumberKnifeOut : public AbilityMoreBlades {
    void Add(int blades) override { hero->IncreaseKnifeOut(blades); }
};
COMPONENT(AbilityIncreaseNumberKnifeOut)

class AbilityIncreaseSpeedKnife : public AbstractAbility {
    void OnLevel() override { hero->IncreaseSpeedKnife(hero->Entity->RotateSpeed * Attributes.Speed); }
};
COMPONENT(AbilityIncreaseSpeedKnife)
}  // namespace
