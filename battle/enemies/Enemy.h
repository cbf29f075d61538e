#pragma once
#include <map>

#include "battle/enemies/BulletEnemy.h"
#include "battle/enemies/EnemyDieData.h"
#include "battle/fight/Detour.h"
#include "battle/fight/Strike.h"
#include "engine/view/Particles.h"
#include "engine/world/Template.h"

// An enemy that spawns in waves, walks to the hero, bites, and damages heroes by touch. Subclasses add the abilities of
// each kind. Walking.cpp contains the movement, Striking.cpp the attacks.
class Enemy : public Human {
public:
    // Layers and tags of the objects that enemies attack: heroes and their decoys.
    static constexpr const char *TargetLayers = "HitHero,HitSubtitute", *TargetTags = "Hero,Substitute";

    // Objects and components, set by the template.
    Object* rotate = nullptr;    // rotated towards the target before each attack
    Overlap* attack = nullptr;   // area of the bite
    Area* touch = nullptr;       // damages heroes inside, immediately and every half second
    Particles* puff = nullptr;   // played when the enemy appears
    Particles* burst = nullptr;  // played in the enemy's color when it dies
    Particles* spark = nullptr;  // played when the enemy is hit
    FIELDS(rotate, attack, touch, puff, burst, spark)
    ACTIONS(OnTouch, OnLeave)

    const EnemyEntity* Entity = nullptr;
    float HpBonus = 0, DmgBonus = 0;  // bonuses of the enemy's wave; .5 = 50 % more
    float BodyDamage = 0;
    float RangeAttack = 0;

    // Prepares the enemy for a fight after it was taken from the pool, and plays its spawn animation. The enemy cannot
    // be hit before the end of this animation.
    void StartNewLife() override;
    // Whether the enemy is alive and its spawn animation has ended.
    bool IsFighting() const { return phase == Phase::Fighting; }

    bool IsElite() const { return Entity->Rarity == MonsterRarity::Elite; }
    bool IsBoss() const { return Entity->Rarity == MonsterRarity::Boss; }
    // Whether hits have an effect. False while the enemy is in the air, underground or hidden.
    bool CanBeHit() const;
    void Hit(DamageData damage) override;
    // Freeze() and Stun() stop the enemy's movement and animations. Active beams and lit fuses continue.
    void Freeze(float duration, ObjectTag cause) override;
    void Stun(float duration) override;
    void Burn(float damageFactor, Human* attacker) override;

    // Kills the enemy. `killer` may be nullptr.
    virtual void Die(Human* killer);
    // Removes the enemy without posting the event `DieEnemy`, so that it does not count as a kill. The enemy still
    // leaves objects behind, for example a bomb.
    void Despawn();

protected:
    void LoadStats() override;
    void Update() override;
    // Whether the speed varies slightly, so that the enemies of a crowd do not move in unison.
    virtual bool ShouldRandomizeSpeed() const { return true; }

    // Plays the spawn animation. The enemy cannot be hit until this routine ends.
    virtual Routine PlaySpawnAnimation();
    // Called when the announcement of this boss ends and the battle continues.
    virtual void OnBossIntroEnded() {}
    // Starts the next action. Called in each update while the enemy is idle.
    virtual void StartNextAction();
    // Whether the enemy can attack in the direction of its target. Enemies that only attack sideways return false if
    // the target is too far above or below.
    virtual bool IsAlignedWithTarget() const { return true; }
    virtual bool CanAttack() const { return IsAlignedWithTarget() && IsTargetInAttackRange(); }
    // Whether the enemy should keep walking instead of waiting.
    virtual bool HasMove() const { return !IsAlignedWithTarget() || !IsTargetInAttackRange(); }
    virtual void ApproachTarget();
    // Performs one attack, from the start to the end of its animation.
    virtual Routine Attack() {
        return PlayAttackAnimation("Attack", [this] { AttackEvent(); });
    }
    virtual void AttackEvent();
    // Whether the enemy teleports close to the player when it is left far behind.
    virtual bool CanTeleport() const { return true; }
    // Returns the minimum and maximum distance to the player after a teleport.
    virtual Vec GetMinMaxTeleportDistance() const;
    // Moves the enemy to `position` and plays its spawn animation again. The enemy keeps its health.
    virtual void TelePort(Point position);
    // Whether an idle enemy steps back after other enemies have pushed it onto its target. False for enemies that only
    // pass by.
    virtual bool ShouldStepBackFromTarget() const { return true; }
    // Moves the enemy away from its target if it is too close. Called automatically only while the enemy is idle.
    void StepBackFromTarget();

    // Called after each loss of health, including a fatal one.
    virtual void OnDamaged() {}

    // Removes the markers and shots of attacks that the enemy cannot finish. Called when the enemy's life ends, before
    // the functions below.
    virtual void CancelAttacks() {}
    // Drops the loot that the enemy only drops when it is killed.
    virtual void DropLootForKill();
    // Drops the loot that the enemy also drops when it escapes or despawns.
    virtual void DropGuaranteedLoot();
    // Spawns objects that the enemy always leaves behind, for example a bomb or a pool.
    virtual void SpawnRemains() {}
    // Spawns the enemies that this enemy carried. Only called if this enemy was killed.
    virtual void SpawnCarriedEnemies(Human* killer) {}
    virtual void PostDeathEvent(EnemyDieData death);
    // Called at the "attack" event of the death animation, or at its end if it has no such event.
    virtual void PerformDeathAttack() {}

    // Called when a target starts to touch this enemy.
    virtual void OnCollision(Collider& other) {}

    // Plays an animation and calls `onStrike` at its "attack" event. Returns when the animation ends.
    Routine PlayAttackAnimation(std::string animation, std::function<void()> onStrike);
    // Replaces the current action. The action pauses while another boss is announced and ends when the enemy dies.
    void RunAction(Routine action);
    // Runs a routine in parallel to the current action, until the enemy dies. Use Run() for routines that should
    // continue after the death.
    void RunParallelAction(Routine action);
    // Plays `animation` and removes the enemy, because it escapes or blows itself up. This does not count as a kill.
    // `lastAttacker` is the fighter who hit the enemy last, or nullptr.
    void EscapeOrExplode(std::string animation, Human* lastAttacker = nullptr);
    bool IsBusy() const { return currentAction.IsRunning(); }
    // Allows the enemy to be hit and to damage heroes. Called when the spawn animation ends.
    void StartFighting();
    // Enables or disables the enemy's colliders, including the one that damages by touch.
    void SetAllCollidersEnabled(bool isEnabled);
    // Makes the enemy invisible and disables its colliders.
    void Hide();
    // Prevents freezing and stunning until the hold is released.
    ScopedHold BlockFreezeAndStun() { return unstoppable.SetTemporarily(); }

    // Returns the position of the enemy's target: the hero or a decoy.
    Point GetTargetPosition() const { return targetPosition; }
    // Returns the position of the hero, ignoring decoys. Used by event bosses and by enemies that only pass by.
    Point GetHeroPosition() const;
    float GetDistanceToTarget() const { return Distance(Position(), targetPosition); }
    bool IsTargetInAttackRange() const { return GetDistanceToTarget() <= RangeAttack; }
    // Whether the last attack was so recent that the hero would still be immune when a new skill strikes.
    bool HasJustAttacked() const;
    // Whether the target is close enough or level enough for an attack to the side. "Close" means within
    // `closeDistance`, in any direction. "Level" means at most `maxAngle` degrees above or below the enemy, at any
    // distance.
    bool IsTargetCloseOrAtSameHeight(float closeDistance, float maxAngle = 20) const;
    // Faces the target, unless the enemy is frozen or stunned.
    void FaceTarget();
    // Faces the target and turns the attack area towards it.
    void AimAtTarget();
    // Moves the enemy towards `position` for one update, but not past it. Returns the length of this step, or 0 if the
    // enemy cannot act.
    float StepTowards(Point position, float speedFactor = 1);
    // Whether the player has left the enemy so far behind that it should teleport. Always false if CanTeleport() is
    // false.
    bool IsTooFarFromPlayer() const;
    void TeleportCloseToPlayer();
    // Plays the spawn animation again at the current position. Used by enemies that were hidden.
    void Reappear() { TelePort(Position()); }
    // Spawns a marker on the ground. The caller has to release it.
    static Object& SpawnMarker(const Template& markerTemplate, Point position, float size = 1);
    // Makes this enemy the source of a strike and sets the damage. All `damageFactor` parameters multiply the enemy's
    // damage.
    void InitStrike(Strike& strike, float damageFactor);
    // Returns a strike with this enemy as the source.
    Strike CreateStrike(float damageFactor);
    // Strikes all targets in an area of this enemy, once or repeatedly, as the area's template defines.
    void StartAreaAttack(Overlap& area, float damageFactor);
    // Parameters of TriggerBlast() and SpawnDamageArea().
    struct AreaParams {
        const Template* Area = nullptr;
        Point Position;
        float DamageFactor = 1;
        float Size = 1;
        std::string Sound = "Explosion";  // sound of a blast; empty = silent
        float Volume = .6f;
    };
    // Spawns a blast that strikes once. Returns nullptr if `Area` is nullptr.
    Overlap* TriggerBlast(const AreaParams& params);
    // Spawns an area that strikes repeatedly for `duration` seconds, for example fire or poison. Returns nullptr if
    // `Area` is nullptr.
    Overlap* SpawnDamageArea(const AreaParams& params, float duration);
    // Parameters of Shoot().
    struct ShotParams {
        const Template* Bullet = nullptr;
        Point Origin;
        float Angle = 0;  // degrees
        float DamageFactor = 1;
        float Speed = 0;  // 0 = the shot stays where it is
    };
    // Fires a shot. Returns nullptr if `Bullet` is nullptr.
    BulletEnemy* Shoot(const ShotParams& params);

    std::string AnimDie;  // death animation, chosen at random for each life

private:
    enum class Phase { Appearing, Fighting, Dying };

    // Reasons for the end of an enemy's life. IsDead() returns true after each of them.
    enum class EndReason {
        Killed,             // counts as a kill and drops all loot, even without a killer
        EscapedOrExploded,  // escaped or blew itself up; does not count as a kill
        Despawned,          // removed without the event `DieEnemy`
    };

    void ResetCombatState();
    void ShowEliteArrivalWarning();
    void StartSpawnAnimation();
    Routine ShowBossIntro();
    void StartNextActionIfIdle();
    bool ShouldKeepWalking() const { return HasMove(); }
    void EndLife(EndReason reason, Human* killer = nullptr);
    void AnnounceDeath(bool countsAsKill, Human* killer);
    void StopFighting();
    void ShowEndEffect(bool wasKilled);
    void StopActions();
    void PlayDeathSound(bool countsAsKill);
    Routine PlayDeathAnimation();
    // Registers this elite or boss, so that other enemies walk around it.
    void RegisterAsObstacle();
    float GetMinDistanceToTarget() const;
    void WalkToTarget();
    bool IsNearAttackRange() const;
    void UpdateSlowdownInCrowd();
    bool CanWalkStraightTo(Point position) const;
    Direction GetWalkingDirection(Vec offsetToGoal);
    Direction GetDirectionAroundLargeEnemies(Vec offsetToGoal) const;
    void FaceWalkingDirection(Direction direction);
    Overlap* SpawnAreaAttack(const AreaParams& params);
    Routine PlayBlastSound(std::string sound, float volume, float delay);
    bool AreActionsPaused() const { return bool(animationPause); }
    void PauseActions();
    void ResumeActions();
    void ShowHit(const DamageData& damage);
    void PlayFlash(const Human* attacker);
    void PlaySpark(const Human* attacker);
    void ShowHealthBar();
    void HideHealthBar();
    void OnTouch(Collider& other);
    void OnLeave(Collider& other);
    Routine DamageWhileTouching(Ref<Collider> other);
    void DamageTouchedTarget(const Collider& target);

    Phase phase = Phase::Dying;
    Point targetPosition;
    // Multiplies the walking speed. Decreases while other enemies block the way, so that a crowd does not compress.
    float crowdSpeedFactor = 1;
    Point lastStepStart;
    Vec lastIntendedStep;               // before collisions with other enemies
    Detour detour;                      // leads around walls and other obstacles
    double lastAttackTime = 0;          // game time of the latest attack
    double invulnerabilityEndTime = 0;  // game time until which the enemy ignores most hits after a hit by a flame
    double healthBarEndTime = 0;        // game time at which the health bar disappears
    double lastSparkTime = 0;           // game time of the last visible hit on a large enemy
    RoutineHandle currentAction;
    std::vector<RoutineHandle> parallelActions;  // stopped when the enemy dies
    HeldFlag unstoppable;
    ScopedHold animationPause, actionPause;  // held while another boss is announced
    std::map<Collider*, RoutineHandle> touchRoutines;
};
