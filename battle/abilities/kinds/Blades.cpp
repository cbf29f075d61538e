#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"

// Abilities that add blades around the hero or make them faster.
namespace {
class AbilityOfBlades : public AbstractAbility {
public:
    const Template* effSpeedKnife = nullptr;
    FIELDS(effSpeedKnife)

private:
    const Template* GetSelectionEffect() const override { return effSpeedKnife; }
};
COMPONENT(AbilityOfBlades);

// Adds blades with each pick. The first pick uses the ability's `LevelUp` value, all later picks its `Base` value.
class AbilityMoreBlades : public AbilityOfBlades {
    void OnLevelUp() override {
        auto& bladeCounts = hasBeenPicked ? Entity->Base : Entity->LevelUp;
        hasBeenPicked = true;
        if (!bladeCounts.empty()) AddBlades(int(bladeCounts.front().Value));
    }
    virtual void AddBlades(int count) = 0;
    bool hasBeenPicked = false;
};

class AbilityIncreaseNumberKnifeIn : public AbilityMoreBlades {
    void AddBlades(int count) override { hero->IncreaseKnifeIn(count); }
};
COMPONENT(AbilityIncreaseNumberKnifeIn, AbilityOfBlades);

class AbilityIncreaseNumberKnifeOut : public AbilityMoreBlades {
    void AddBlades(int count) override { hero->IncreaseKnifeOut(count); }
};
COMPONENT(AbilityIncreaseNumberKnifeOut, AbilityOfBlades);

class AbilityIncreaseSpeedKnife : public AbilityOfBlades {
    void OnLevelUp() override { hero->IncreaseSpeedKnife(hero->Entity->RotateSpeed * Attributes.Speed); }
};
COMPONENT(AbilityIncreaseSpeedKnife, AbilityOfBlades);
}  // namespace
