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
    virtual const Template* PickText() const { return nullptr; }

    // What one of its hits is worth, before the critical roll.
    float GetBaseDmg() const;
    // The same without what stars and the titan's form add.
    float SkillDmg() const;
    // How large its objects are that would be of that size without all that makes them larger.
    float GetSize(float size) const;
    // How long that lasts which would last so many seconds.
    float GetDuration(float seconds) const;
    // Seconds until it may act again. Some branches shorten it.
    float GetCooldown(const Evolutions& has) const;

protected:
    // Most rest as long as he is the titan.
    virtual TitanForm AsTitan() const { return TitanForm::Resting(); }
    // It is new, or has risen by a level. Those that only answer to events have nothing to do here.
    virtual void OnLevel() {}

    // What he does: it stands still while his abilities do, also while he lies there, and then goes on.
    void RunWithHero(Routine routine);
    void RunWithHero(RoutineHandle& handle, Routine routine);
    // What he has set going: it runs on, also while he may not begin anything new, and ends when he falls.
    void KeepUp(Routine routine);

    // What an ability of this hero has become.
    Evolutions EvolutionsOf(int abilityIndex) const;
    // What it comes to as he is now.
    TitanForm Form() const;
    // He lies dead, or is the titan and cannot do it.
    bool IsAtRest() const;

    // A strike that is credited to the hero and has his critical stats.
    Strike StrikeOf(float damage) const;
    // One that is never critical.
    Strike PlainStrikeOf(float damage) const;
    // How much of an attack that one takes: an ordinary enemy all of it, others one of these shares.
    static float ShareOf(const Collider& target, float strongEnemy, float hero);
    // Where his shots begin.
    Point Muzzle() const;
    // Whom it could reach. Each may be gone when it is his turn.
    std::vector<Ref<Collider>> Near(float radius) const;
    // The same in any order.
    std::vector<Ref<Collider>> Targets(float radius) const;
    // The nearest fighter to a place, of those who fit.
    Human* Nearest(Point from, float radius, const std::function<bool(const Human&)>& fits = {}) const;

    Hero* hero = nullptr;
    ApplyAbility* host = nullptr;
    float dmgMulInEquipment = 1;

private:
    // The same, and it is seen how far the ability has risen.
    Strike AtItsLevel(Strike strike) const;

    float dmgMulInStar = 1, cooldownBonus = 0;
};

// An ability that acts again and again: it says only what happens each time.
class AbilityCycle : public AbstractAbility {
protected:
    virtual Routine Act(Evolutions has) = 0;
    // Whether there is anything to do. It waits for that, and he moves his hands for nothing else.
    virtual bool IsWanted() { return true; }
    // Seconds until the first time.
    virtual float Delay() const { return Entity->Delay; }
    // Seconds until the next time.
    virtual float Rest(const Evolutions& has) const { return GetCooldown(has); }

private:
    void OnLevel() override;
    Routine Cycle();

    RoutineHandle cycle;
};
