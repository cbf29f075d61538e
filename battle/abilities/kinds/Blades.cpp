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

// Adds blades each time the player picks the ability. Contrary to their names, the table column `LevelUp` contains the
// number of blades for the first pick, and `Base` the number for every later pick.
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
