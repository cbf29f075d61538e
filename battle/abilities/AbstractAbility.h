#pragma once
#include "battle/abilities/AbilityAtrData.h"
#include "battle/abilities/Evolutions.h"
#include "battle/abilities/TitanForm.h"
#include "battle/fight/Strike.h"
#include "content/battle/Ability.h"
#include "engine/world/Template.h"

class ApplyAbility;
class Hero;

// Something that a hero can do by himself. It hangs below him from its first level on, and reads all its numbers anew
// whenever it acts, so that whatever he learns counts at once.
class AbstractAbility : public Component {
public:
    const AbilityEntity* Entity = nullptr;
    AbilityAtrData Attributes;

    // The first level, for whoever carries it.
    void Init(ApplyAbility& host, const AbilityEntity& entity);
    // One more level.
    void UpLevel();

    // What rises beside its picture with each new pick; most have nothing.
    virtual const Template* GetPickEffect() const { return nullptr; }

    // What one of its hits is worth, before the critical roll.
    float GetBaseDmg() const;
    // The same without what stars and the titan's form add.
    float GetSkillDmg() const;
    // How large its objects are that would be of that size without all that makes them larger.
    float GetSize(float baseSize) const;
    // How long that lasts which would last so many seconds.
    float GetDuration(float baseDuration) const;
    // Seconds until it may act again. Some branches shorten it.
    float GetCooldown(const Evolutions& evolutions) const;

protected:
    // Most rest as long as he is the titan.
    virtual TitanForm GetTitanForm() const { return TitanForm::Inactive(); }
    // It is new, or has risen by a level. Those that only answer to events have nothing to do here.
    virtual void OnLevelUp() {}

    // What he does: it stands still while his abilities do, also while he lies there, and then goes on.
    void RunPausedWithHero(Routine routine);
    void RunPausedWithHero(RoutineHandle& handle, Routine routine);
    // What he has set going: it runs on, also while he may not begin anything new, and ends when he falls.
    void RunUntilHeroDies(Routine routine);

    // What an ability of this hero has become.
    Evolutions GetEvolutions(int abilityIndex) const;
    // What it comes to as he is now.
    TitanForm GetCurrentForm() const;
    // He lies dead, or is the titan and cannot do it.
    bool IsInactive() const;

    // A strike that is credited to the hero and has his critical stats.
    Strike MakeStrike(float damage) const;
    // One that is never critical.
    Strike MakeNonCriticalStrike(float damage) const;
    // How much of an attack that one takes: an ordinary enemy all of it, others one of these shares.
    static float GetDamageFactor(const Collider& target, float strongEnemyFactor, float heroFactor);
    // Where his shots begin.
    Point GetShotOrigin() const;
    // Whom it could reach. Each may be gone when it is his turn.
    std::vector<Ref<Collider>> FindTargetsInRadius(float radius) const;
    // The same in any order.
    std::vector<Ref<Collider>> FindShuffledTargets(float radius) const;
    // The nearest fighter to a place, of those who fit.
    Human* FindNearestFighter(Point position, float radius, const std::function<bool(const Human&)>& filter = {}) const;

    Hero* hero = nullptr;
    ApplyAbility* host = nullptr;
    float dmgMulInEquipment = 1;

private:
    // The same, and it is seen how far the ability has risen.
    Strike WithAbilityLevel(Strike strike) const;

    float dmgMulInStar = 1, cooldownBonus = 0;
};

// An ability that acts again and again: it says only what happens each time.
class AbilityCycle : public AbstractAbility {
protected:
    virtual Routine Activate(Evolutions evolutions) = 0;
    // Whether there is anything to do. It waits for that, and he moves his hands for nothing else.
    virtual bool ShouldActivate() { return true; }
    // Seconds until the first time.
    virtual float GetFirstDelay() const { return Entity->Delay; }
    // Seconds until the next time.
    virtual float GetInterval(const Evolutions& evolutions) const { return GetCooldown(evolutions); }

private:
    void OnLevelUp() override;
    Routine ActivateRepeatedly();

    RoutineHandle cycle;
};
