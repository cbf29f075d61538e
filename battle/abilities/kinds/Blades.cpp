// Abilities that add blades around the hero or make them faster.
#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"

namespace {
class AbilityOfBlades : public AbstractAbility {
public:
    const Template* effSpeedKnife = nullptr;
    FIELDS(effSpeedKnife)

private:
    const Template* GetPickEffect() const override { return effSpeedKnife; }
};
COMPONENT(AbilityOfBlades)

// Adds blades with each pick. The first pick uses the values for level-ups, all others the base values.
class AbilityMoreBlades : public AbilityOfBlades {
    void OnLevelUp() override {
        auto& numbers = isKnown ? Entity->Base : Entity->LevelUp;
        isKnown = true;
        if (!numbers.empty()) Add(int(numbers[0].Value));
    }
    virtual void Add(int blades) = 0;
    bool isKnown = false;
};

class AbilityIncreaseNumberKnifeIn : public AbilityMoreBlades {
    void Add(int blades) override { hero->IncreaseKnifeIn(blades); }
};
COMPONENT(AbilityIncreaseNumberKnifeIn, AbilityOfBlades)

class AbilityIncreaseNumberKnifeOut : public AbilityMoreBlades {
    void Add(int blades) override { hero->IncreaseKnifeOut(blades); }
};
COMPONENT(AbilityIncreaseNumberKnifeOut, AbilityOfBlades)

class AbilityIncreaseSpeedKnife : public AbilityOfBlades {
    void OnLevelUp() override { hero->IncreaseSpeedKnife(hero->Entity->RotateSpeed * Attributes.Speed); }
};
COMPONENT(AbilityIncreaseSpeedKnife, AbilityOfBlades)
}  // namespace
