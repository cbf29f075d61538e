#include "battle/sets/AbstractSetEquipmentAbility.h"

// A hero who wears four items of the same set gets one of these bonuses. They improve the hero's stats.
namespace {
class Iron4Ability : public AbstractSetEquipmentAbility {
    void Apply() override { hero->DmgCrit *= 1 + Tuning().Iron4_IncreaseCritDmg / 100; }
};
COMPONENT(Iron4Ability);

class Wukong4Ability : public AbstractSetEquipmentAbility {
    void Apply() override { hero->RateCrit += Tuning().Wukong4_IncreaseRateCrit; }
};
COMPONENT(Wukong4Ability);

class Super4Ability : public AbstractSetEquipmentAbility {
    void Apply() override { hero->Dmg.Base *= 1 + Tuning().Super4_IncreaseDmg / 100; }
};
COMPONENT(Super4Ability);

class Captain4Ability : public AbstractSetEquipmentAbility {
    void Apply() override { hero->DmgCrit += Tuning().Captain4_IncreaseCritDmg; }
};
COMPONENT(Captain4Ability);

// Increases the maximum health and restores full health. The bonus is a share of the health without abilities, so that
// it is the same at the start of a run and after resuming the run.
class Swat4Ability : public AbstractSetEquipmentAbility {
    void Apply() override {
        hero->MaxHp += (hero->MaxHp - hero->BonusMaxHp) * Tuning().Swat4_IncreaseHP / 100;
        hero->SetHp(hero->MaxHp);
    }
};
COMPONENT(Swat4Ability);

class Thor4Ability : public AbstractSetEquipmentAbility {
    void Apply() override { hero->DmgCrit += Tuning().Thor4_IncreaseCritDmg; }
};
COMPONENT(Thor4Ability);

class Bat4Ability : public AbstractSetEquipmentAbility {
    void Apply() override { hero->RateCrit += Tuning().Bat4_IncreaseRateCrit; }
};
COMPONENT(Bat4Ability);
}  // namespace
