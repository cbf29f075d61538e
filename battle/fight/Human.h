#pragma once
#include "battle/fight/Hit.h"
#include "battle/fight/MoveSpeed.h"
#include "engine/physics/Physics.h"
#include "engine/screen/Image.h"
#include "engine/view/Puppet.h"

ENUM(HumanStatus, None = -1, Idle, Move)
ENUM(TagTeam, Ally, Enemy)

// Everybody who fights, heroes and enemies alike: health, speed, and what can be done to them.
class Human : public Component, public IHit, public ISide {
public:
    // Parts of the template. Who has no ice cannot be frozen, who has no stars over the head cannot be stunned.
    Object* content = nullptr;  // what is seen of the fighter; mirrored to look left
    Puppet* sa = nullptr;
    Object* objHp = nullptr;  // the health bar
    Image* imgHp = nullptr;
    Collider* clHit = nullptr;
    Object* freeze = nullptr;
    Object* stunEf = nullptr;
    Object* burnEf = nullptr;
    std::string AnimMove = "Move";  // how it walks
    Callback<Human&> SetComplete;
    FIELDS(content, sa, objHp, imgHp, clHit, freeze, stunEf, burnEf, AnimMove, SetComplete)

    std::string Identity;  // names the fighter in texts and registers; who is who is a matter of the object
    TagTeam Team = TagTeam::Ally;
    bool IsTitan = false;  // the giant whom all others hunt
    float Hp = 0;
    float MaxHp = 0;
    HeldValue Dmg;
    MoveSpeed SpeedMove;
    HumanStatus Status = HumanStatus::None;

    // Makes the fighter ready for a new life: reads its numbers, fills its health, ends all that lasted.
    virtual void Set();

    bool IsDead() const { return Hp <= 0; }
    // Neither dead, nor frozen, nor stunned.
    bool CanAct() const { return !IsDead() && !IsFrozen() && !IsStunned(); }
    Point Position() const { return Owner().WorldPosition(); }

    // Between nothing and the greatest health; the bar follows.
    void SetHp(float hp);
    void IncreaseHp(float amount) { SetHp(Hp + amount); }
    // One hit takes no more than the mode of battle allows.
    void SubtractHp(float amount);

    // Stands or walks, with the animation that belongs to it; the dead do neither. False: nothing changed.
    virtual bool SetStatus(HumanStatus status);
    void FaceTowards(float directionX);  // right for positive, left for negative, as before for 0
    bool IsFacingRight() const { return isFacingRight; }

    // Whether others can touch and hit it.
    void SetTouchable(bool enabled);
    // Among whom its body is and its hit collider is found: the heroes' layers for Ally, else those of the enemies.
    void SetLayers(TagTeam team);

    void Hit(DamageData damage) override;
    void Freeze(float duration, ObjectTag agent) override;
    void Stun(float duration) override;
    void Burn(float damageFactor, Human* source) override;
    void AddSlow(const SlowData& slow) override;
    void RemoveSlow(ObjectTag agent) override;
    void ExplosionForce(const ExplosionForceData& force) override;
    bool IsAllyOf(const Human* fighter) const override;

    // Burns by that percent of the greatest health again and again, until RemoveBurn. No other burn takes hold
    // meanwhile.
    void BurnTime(float percent);
    void RemoveBurn();

    bool IsFrozen() const { return frozen.IsRunning(); }
    bool IsStunned() const { return stunned.IsRunning(); }
    bool IsBurning() const { return burning.IsRunning() || burningOut.IsRunning(); }
    // Ends freeze, stun, burn and push at once.
    void ClearStatusEffects();

protected:
    // Reads health, damage and speed from wherever this kind of fighter has them.
    virtual void GetData() {}
    // The radius of its body; 0 while nothing stops it.
    float GetBodyRadius() const;
    // The number that rises from who was hit.
    virtual void ShowDamage(const DamageData& damage);
    void ShowDamageNumber(const DamageData& damage, bool isPlayer) const;
    // Stands in the ice for so long.
    virtual Routine StayFrozen(float duration);
    void Update() override;

private:
    struct ActiveSlow {
        SlowData Data;
        Hold SpeedHold, TintHold;
    };
    Routine StayStunned(float duration);
    Routine StayBurning(float damageFactor, Ref<Human> source);
    Routine BurnUntilRemoved(float percent);
    Routine ApplyBurnTick(DamageData damage, double duration);
    Routine ApplyPush(Vec impulse);

    Body* rb = nullptr;  // of the same object
    bool isFacingRight = true;
    RoutineHandle frozen, stunned, burning, burningOut, pushed;
    std::vector<ActiveSlow> slows;  // one for each agent
};
