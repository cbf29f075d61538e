/*
 * Implements the healing item, which heals by giving the player loot of the type Hp instead of
 * changing the health itself.
 */
#include "battle/fighters/Player.h"
#include "battle/items/SpecialAbilityZB.h"
#include "content/Loot.h"
#include "save/Tuning.h"

// Restores a share of the maximum health, like a potion.
class SpecialHp : public SpecialAbilityZB {
public:
    SpecialItemType SpecItemType() const override { return SpecialItemType::Hp; }

protected:
    float GetCooldown() const override { return Tuning().CoolDownSpecItemHp; }
    const char* FindUnavailableReasonTextKey() const override {
        // At exactly full health this is false, so Active() shows the text and spends nothing.
        const bool isHurt = GetPlayer()->Hp < GetPlayer()->MaxHp;
        return isHurt ? nullptr : "Full health";
    }
    void ApplySpecialAbility() override { GetPlayer()->Loot({LootType::Hp, Tuning().PercentHpRestore}); }
};
COMPONENT(SpecialHp);
