#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "battle/items/SpecialAbilityZB.h"
#include "save/Tuning.h"

// Freezes every enemy, also those who come meanwhile.
class SpecialFreze : public SpecialAbilityZB {
public:
    SpecialItemType SpecItemType() const override { return SpecialItemType::Freeze; }

protected:
    float Cooldown() const override { return Tuning().CoolDownSpecItemFreeze; }
    // Where nobody is yet, it holds those who come next; once the level is won, nobody comes.
    const char* WhyNot() const override { return Player::S()->IsSheltered() ? "No enemies" : nullptr; }
    void ApplySpecialAbility() override { Factory::S()->Freeze(Tuning().DurationItemFreeze); }
};
COMPONENT(SpecialFreze)
