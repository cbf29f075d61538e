#pragma once
#include "battle/fight/Hit.h"
#include "battle/fight/MoveSpeed.h"
#include "engine/physics/Physics.h"
#include "engine/screen/Image.h"
#include "engine/view/Puppet.h"

ENUM(HumanStatus, None = -1, Idle, Move)
ENUM(TagTeam, Ally, Enemy)

// Base class of heroes and enemies, with health, speed and status effects.
class Human : public Component, public IHit, public ISide {
public:
    // Objects and components, set by the template. Fighters without `freeze` or `stunEf` cannot be frozen or stunned.
    Object* content = nullptr;  // visible part; mirrored when the fighter faces left
    Puppet* sa = nullptr;
    Object* objHp = nullptr;  // health bar
    Image* imgHp = nullptr;
    Collider* clHit = nullptr;
    Object* freeze = nullptr;
    Object* stunEf = nullptr;
    Object* burnEf = nullptr;
    std::string AnimMove = "Move";  // walking animation
    Callback<Human&> SetComplete;   // called at the end of StartNewLife()
    FIELDS(content, sa, objHp, imgHp, clHit, freeze, stunEf, burnEf, AnimMove, SetComplete)

    std::string Identity;  // ID for texts and lists; not meant for comparing fighters
    TagTeam Team = TagTeam::Ally;
    bool IsTitan = false;  // whether this hero is the titan, which all other heroes attack
    float Hp = 0;
    float MaxHp = 0;
    HeldValue Dmg;
    MoveSpeed SpeedMove;
    HumanStatus Status = HumanStatus::None;

    // Starts a new life: loads the stats, restores the health and ends all status effects.
    virtual void StartNewLife();
    void Set() { StartNewLife(); }

    bool IsDead() const { return Hp <= 0; }
    // Whether the fighter is alive and neither frozen nor stunned.
    bool CanAct() const { return !IsDead() && !IsFrozen() && !IsStunned(); }
    Point Position() const { return Owner().WorldPosition(); }
    // Returns the animated picture of the fighter, or nullptr if there is none.
    Puppet* GetFigure() const { return sa; }
    // Returns the area of this picture in the world. It is empty if there is no picture.
    Rect GetAreaOfFigure() const;
    // Whether attacks can reach the fighter. They cannot while the fighter is in the air, underground or hidden.
    bool IsWithinReachOfAttacks() const { return clHit->IsActive(); }

    // Sets the health, clamped between 0 and MaxHp, and updates the health bar.
    void SetHp(float hp);
    void IncreaseHp(float amount) { SetHp(Hp + amount); }
    // Removes health, limited by BattleRules::MaxHitFraction.
    void SubtractHp(float amount);

    // Sets the status and plays its animation. The status of dead fighters is always `None`. Returns whether a living
    // fighter has started to walk or to stand.
    virtual bool SetStatus(HumanStatus status);
    // Starts an animation of the figure from its beginning, see Puppet::Play().
    AnimationPlayback PlayAnimation(std::string_view name) { return GetFigure()->Play(name); }
    AnimationPlayback LoopAnimation(std::string_view name) { return GetFigure()->PlayLooping(name); }
    void FaceTowards(float directionX);  // positive = right, negative = left, 0 = no change
    bool IsFacingRight() const { return isFacingRight; }

    // Enables or disables the colliders.
    void SetHitCollidersEnabled(bool isEnabled);
    // Moves the colliders to the layers of heroes (Ally) or enemies (Enemy).
    void SetCollisionLayers(TagTeam team);

    void Hit(DamageData damage) override { DisplayHit(damage); }
    void Freeze(float duration, ObjectTag cause) override;
    void Stun(float duration) override;
    void Burn(float damageFactor, Human* attacker) override;
    void AddSlow(const SlowData& slow) override;
    void RemoveSlow(ObjectTag cause) override;
    void ExplosionForce(const ExplosionForceData& force) override;
    bool IsAllyOf(const Human* fighter) const override;

    // Burns the fighter until death or RemoveBurn(). Removes `healthPercentPerTick` % of the maximum health at regular
    // intervals. Replaces other burns.
    void BurnToDeath(float healthPercentPerTick);
    void BurnTime(float healthPercentPerTick) { BurnToDeath(healthPercentPerTick); }
    void RemoveBurn();

    bool IsFrozen() const { return freezing.IsRunning(); }
    bool IsStunned() const { return stunning.IsRunning(); }
    bool IsBurning() const { return burning.IsRunning() || burningToDeath.IsRunning(); }
    // Ends freezing, stunning, burning and pushes. Also ends slow effects that have a time limit.
    void ClearStatusEffects();

protected:
    // Loads health, damage and speed into this fighter. Called by StartNewLife().
    virtual void LoadStats() {}
    void GetData() { LoadStats(); }
    // Returns the radius of the body, or 0 if obstacles do not stop the fighter.
    float GetBodyRadius() const;
    // Shows a hit and announces it if it is critical. Does not change the health.
    void DisplayHit(const DamageData& damage);
    // Shows the damage of a hit as a number above this fighter.
    virtual void ShowDamage(const DamageData& damage);
    void ShowDamageNumber(const DamageData& damage, bool isOnPlayer) const;
    void ShowHealingNumber(float amount, bool isOnPlayer) const { ShowDamageNumber({.Value = -amount}, isOnPlayer); }
    // Keeps the fighter frozen for `duration` seconds.
    virtual Routine StayFrozen(float duration);
    void Update() override;

private:
    static constexpr Color iceTint{.27f, .53f, 1};  // of frozen and slowed fighters

    struct ActiveSlow {
        SlowData Data;
        ScopedHold SpeedHold, TintHold;
    };
    bool CanSufferEffects() const { return !IsDead() && IsWithinReachOfAttacks(); }
    void StartSlow(const SlowData& slow);
    ActiveSlow* FindSlowEffect(ObjectTag cause);
    Body* GetBody() const { return rb; }
    void SetBody(Body* body) { rb = body; }
    Image* GetHealthBarFill() const { return imgHp; }
    // Calls the listeners of `SetComplete`.
    void AnnounceNewLife() { SetComplete(*this); }
    Routine StayStunned(float duration);
    Routine StayBurning(float damageFactor, Ref<Human> attacker);
    Routine BurnUntilRemoved(float healthPercentPerTick);
    Routine ApplyBurnDamageAndWait(DamageData damage, double duration);
    Routine ApplyPush(Vec impulse);

    Body* rb = nullptr;  // optional
    bool isFacingRight = true;
    RoutineHandle freezing, stunning, burning, burningToDeath, pushing;
    std::vector<ActiveSlow> slows;  // at most one effect for each cause
};
