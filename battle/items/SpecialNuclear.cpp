/*
 * Implements an item that hits every living enemy at once, wherever it stands. The base class
 * calls the availability check first and the effect afterwards, and both go through the living
 * enemies of the current Factory. The explosion is only a visual effect, as the damage is dealt
 * separately in a loop.
 */
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "battle/items/SpecialAbilityZB.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Damages all enemies in the battle, including elites and bosses.
class SpecialNuclear : public SpecialAbilityZB {
public:
    const Template* UINuclear = nullptr;  // explosion effect
    FIELDS(UINuclear)

    SpecialItemType SpecItemType() const override { return SpecialItemType::Nuclear; }

protected:
    float GetCooldown() const override { return Tuning().CoolDownSpecItemNuclear; }
    const char* FindUnavailableReasonTextKey() const override {
        // One enemy that can be hit is enough to allow the item, even if others cannot be hit.
        const bool hasTarget = std::ranges::any_of(Factory::GetCurrent()->GetLivingEnemies(), &Enemy::CanBeHit);
        return hasTarget ? nullptr : "No enemies";
    }
    void ApplySpecialAbility() override {
        Player& player = *GetPlayer();
        ShowExplosion(player.Position());
        // The damage scales with the player's current Dmg: a factor of 5 and a Dmg of 20 give 100
        // for each enemy.
        const DamageData damage{.Agent = ObjectTag::SpecialNuclear,
                                .Value = Tuning().PerDmgNuclear * player.Dmg,
                                .IsInescapable = true,
                                .Source = &player};
        for (Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies()) enemy->Hit(damage);
    }

private:
    void ShowExplosion(Point position) const {
        Object& battlefield = *Factory::GetCurrent()->posEnemy;
        Pool::Spawn(*UINuclear, battlefield).SetWorldPosition(position);
    }
};
COMPONENT(SpecialNuclear);
