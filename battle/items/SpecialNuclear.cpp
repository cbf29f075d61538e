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
    const char* FindUnavailableReasonKey() const override {
        const bool hasTarget = std::ranges::any_of(Factory::GetCurrent()->GetLivingEnemies(), &Enemy::CanBeHit);
        return hasTarget ? nullptr : "No enemies";
    }
    void ApplySpecialAbility() override {
        Player& player = *Player::S();
        Factory& factory = *Factory::GetCurrent();
        const Template& explosionEffect = *UINuclear;
        Pool::Spawn(explosionEffect, *factory.posEnemy).SetWorldPosition(player.Position());
        const DamageData damage{.Agent = ObjectTag::SpecialNuclear,
                                .Value = Tuning().PerDmgNuclear * player.Dmg,
                                .IsInescapable = true,
                                .Source = &player};
        for (Enemy* enemy : factory.GetLivingEnemies()) enemy->Hit(damage);
    }
};
COMPONENT(SpecialNuclear);
