#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "battle/items/SpecialAbilityZB.h"
#include "save/Tuning.h"

// Freezes every enemy, also those who come meanwhile.
class SpecialFreze : public SpecialAbilityZB {
public:
    SpecialItemType SpecItemType() const override { return SpecialItemType::Freeze; }

protected:
    float GetCooldown() const override { return Tuning().CoolDownSpecItemFreeze; }
    // Where nobody is yet, it holds those who come next; once the level is won, nobody comes.
    const char* FindReasonNotToUse() const override { return Player::S()->IsProtected() ? "No enemies" : nullptr; }
    void ApplySpecialAbility() override { Factory::S()->Freeze(Tuning().DurationItemFreeze); }
};
COMPONENT(SpecialFreze)
