#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "battle/items/SpecialAbilityZB.h"
#include "save/Tuning.h"

// Freezes all enemies, including enemies that spawn before the effect ends.
class SpecialFreze : public SpecialAbilityZB {
public:
    SpecialItemType SpecItemType() const override { return SpecialItemType::Freeze; }

protected:
    float GetCooldown() const override { return Tuning().CoolDownSpecItemFreeze; }
    // The hero is protected between the end of a level and the start of the next one. During this time, there are no
    // enemies to freeze.
    const char* FindUnavailableReasonTextKey() const override {
        return GetPlayer()->IsInvulnerable() ? "No enemies" : nullptr;
    }
    void ApplySpecialAbility() override { Factory::GetCurrent()->Freeze(Tuning().DurationItemFreeze); }
};
COMPONENT(SpecialFreze);
