#pragma once
#include "battle/abilities/AbilityAtrData.h"
#include "battle/abilities/Evolutions.h"
#include "battle/abilities/TitanModifiers.h"
#include "battle/fight/Strike.h"
#include "content/battle/Ability.h"
#include "engine/world/Template.h"

class ApplyAbility;
class Hero;

// Base class for the abilities that a hero uses automatically. The object is a child of the hero. Subclasses read their
// values each time they activate, so that changes take effect immediately. AbilityTargets.cpp contains the search for
// targets.
class AbstractAbility : public Component {
public:
    const AbilityEntity* Entity = nullptr;
    AbilityAtrData Attributes;

    // Initializes the ability at its first level.
    void Init(ApplyAbility& heroAbilities, const AbilityEntity& entity);
    // Raises the ability by one level.
    void UpLevel();

    // Returns the effect to show beside the ability's icon when the player picks it, or nullptr.
    virtual const Template* GetSelectionEffect() const { return nullptr; }

    // Returns the damage of one hit with all bonuses. Critical hits cause more.
    float GetFullDamage() const;
    float GetBaseDmg() const { return GetFullDamage(); }
    // Returns the damage of one hit without the bonuses from stars and the titan form.
    float GetDamageWithoutBoosts() const;
    float GetFullDamageWithoutEquipment() const { return GetFullDamage() / GetEquipmentFactor(); }
    // Returns `baseSize` with the hero's size bonuses applied. 1 = the size of the effect's template.
    float GetSize(float baseSize = 1) const;
    // Returns `baseSize` * `factor`. The hero's size bonuses increase each of the two numbers, so size bonuses have a
    // stronger effect than in GetSize().
    float GetSizeWithBonusAppliedTwice(float baseSize, float factor) const {
        return GetSize(baseSize) * GetSize(factor);
    }
    // Returns `baseDuration` with the hero's duration bonus applied, in seconds.
    float GetDuration(float baseDuration) const;
    // Returns the cooldown in seconds. Some branches shorten it.
    float GetCooldown(const Evolutions& evolutions) const;

protected:
    // Returns how the ability changes while the hero is a titan. By default, titans cannot use the ability.
    virtual TitanModifiers GetTitanModifiers() const { return TitanModifiers::CreateForDisabledAbility(); }
    // Called when the ability is added and after each level-up.
    virtual void OnLevelUp() {}

    // Runs a routine that pauses whenever the hero's abilities are paused, for example while the hero is dead.
    void RunAbilityRoutine(Routine routine);
    void RunAbilityRoutine(RoutineHandle& handle, Routine routine);
    // Runs the routine until the returned hold is released.
    ScopedHold StartStoppableAbilityRoutine(Routine routine);
    // Runs a routine that continues while abilities are paused, and stops when the hero dies.
    void RunUntilHeroDies(Routine routine);

    // Returns the evolutions that the hero has taken for this ability. Returns no evolutions while the hero is a titan.
    Evolutions GetUnlockedEvolutions() const;
    // Whether the hero has the ultimate of this ability. Titans have no ultimates.
    bool HasUltimate() const { return GetUnlockedEvolutions()[Ultimate]; }
    // Returns how the titan form currently changes this ability. Without the titan form, the ability does not change.
    TitanModifiers GetActiveTitanModifiers() const;
    // Returns how much the titan form enlarges the ability; 1 = normal size.
    float GetSizeFactorInTitanForm() const { return GetActiveTitanModifiers().SizeFactor; }
    // Whether the hero can use this ability now. Dead heroes cannot, and most abilities do not work for titans.
    bool IsUsable() const;

    // Returns the damage factor of the player's equipment. 1 = no bonus.
    float GetEquipmentFactor() const { return dmgMulInEquipment; }
    // Creates a strike that is credited to the hero and can be critical.
    Strike MakeStrike(float damage) const;
    // Creates a strike that is credited to the hero and is never critical.
    Strike MakeNonCriticalStrike(float damage) const;
    // Whether the attack with this number has an effect that only every `interval`-th attack has. Special intervals:
    // -1 = every attack, 0 = no attack.
    static bool IsEveryNth(int attackNumber, int interval) { return interval != 0 && attackNumber % interval == 0; }
    // Returns 1 for normal enemies, `eliteAndBossFactor` for elites and bosses, and `heroFactor` for heroes.
    static float SelectDamageFactor(const Collider& target, float eliteAndBossFactor, float heroFactor);
    // Returns the position at which the hero's projectiles start.
    Point GetProjectileOrigin() const;
    // Returns all targets within `radius` of the hero. A reference becomes null when its target is removed.
    std::vector<Ref<Collider>> FindTargetsInRadius(float radius) const;
    // Returns the targets within `radius` in random order.
    std::vector<Ref<Collider>> FindTargetsInRandomOrder(float radius) const;
    // Returns the living fighter nearest to `position` that passes the filter, or nullptr.
    Human* FindNearestFighter(Point position, float radius, const std::function<bool(const Human&)>& filter = {}) const;

    Hero* hero = nullptr;
    ApplyAbility* host = nullptr;

private:
    void ApplyEquipmentAndArtifacts();
    void SetEquipmentFactor(float damageFactor) { dmgMulInEquipment = damageFactor; }
    // Returns the damage factor of the hero's stars. 1 = no bonus.
    float GetStarFactor() const { return dmgMulInStar; }
    void SetStarFactor(float damageFactor) { dmgMulInStar = damageFactor; }
    // Stores the ability's level in the strike. The level only changes how the attack looks.
    Strike AddLevelToStrike(Strike strike) const;

    float dmgMulInEquipment = 1, dmgMulInStar = 1;
    float cooldownReductionByGear = 0;  // equipment and artifacts; 0 to 1
};

// An ability that activates again after each cooldown.
class RepeatingAbility : public AbstractAbility {
protected:
    virtual Routine Activate(Evolutions evolutions) = 0;
    // Whether the ability can activate. While this is false, the ability waits and the hero does not play the attack
    // pose.
    virtual bool ShouldActivate() { return true; }
    // Returns the seconds until the first activation.
    virtual float GetInitialDelay() const { return Entity->Delay; }
    // Returns the seconds between two activations.
    virtual float GetActivationInterval(const Evolutions& evolutions) const { return GetCooldown(evolutions); }

private:
    void OnLevelUp() override;
    Routine ActivateRepeatedly();
    // Plays the hero's attack pose, except for abilities from cards.
    void PlayAttackPose() const;

    RoutineHandle cycle;
};
