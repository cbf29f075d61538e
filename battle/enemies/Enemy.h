#pragma once
#include <map>

#include "battle/enemies/BulletEnemy.h"
#include "battle/enemies/EnemyDieData.h"
#include "battle/fight/Detour.h"
#include "battle/fight/Strike.h"
#include "engine/view/Particles.h"
#include "engine/world/Template.h"

// Who comes in waves: appears, walks up to the hero, bites, and hurts by touch. What one kind does beyond that stands
// in its own file. How it walks is in Walking.cpp, and what it strikes with in Striking.cpp.
class Enemy : public Human {
public:
    // Whom their bites, blasts and puddles reach: heroes, and the decoys that stand in for them.
    static constexpr const char *TargetLayers = "HitHero,HitSubtitute", *TargetTags = "Hero,Substitute";

    // Parts of the template.
    Object* rotate = nullptr;    // points at the target whenever it strikes, with all that hangs on it
    Overlap* attack = nullptr;   // what its bite reaches
    Area* touch = nullptr;       // hurts who is in it, at once and every half second
    Particles* puff = nullptr;   // as it appears
    Particles* burst = nullptr;  // in the enemy's own color, as it dies
    Particles* spark = nullptr;  // where a blow lands
    FIELDS(rotate, attack, touch, puff, burst, spark)
    ACTIONS(OnTouch, OnLeave)

    const EnemyEntity* Entity = nullptr;
    float HpBonus = 0, DmgBonus = 0;  // of its wave
    float BodyDamage = 0;
    float RangeAttack = 0;

    // Begins a new life. Nobody can touch or hurt it before it has appeared.
    void Set() override;
    // It has appeared and lives.
    bool IsFighting() const { return phase == Phase::Fighting; }

    // No hit reaches it while it is in the air, under the ground or hidden.
    bool CanBeHit() const;
    void Hit(DamageData damage) override;
    // Ice and stars stop its steps and its moves. What it has set going runs on: a beam, a fuse.
    void Freeze(float duration, ObjectTag agent) override;
    void Stun(float duration) override;
    void Burn(float damageFactor, Human* source) override;

    // Kills it. Nobody need be credited.
    virtual void Die(Human* killer);
    // Clears it away. Nobody is told, but what bursts when it falls does so now, too.
    void Despawn();

protected:
    void GetData() override;
    void Update() override;
    // Whether it is a little faster or slower than its kind, for a crowd in step looks dead.
    virtual bool HasRandomSpeed() const { return true; }

    // Comes up. Nothing happens to it before that is over.
    virtual Routine Appear();
    // The battle has stood still since it came, to announce it, and goes on.
    virtual void OnAnnouncementEnded() {}
    // What it does whenever it is free: the first that fits.
    virtual void ChooseAction();
    // Whether it stands as it likes to for a blow. Those who strike only sideways walk on until it is so.
    virtual bool IsAlignedWithTarget() const { return true; }
    virtual bool CanAttack() const { return IsAlignedWithTarget() && IsInRange(); }
    // Whether it goes on instead of waiting where it stands.
    virtual bool HasMove() const { return !IsAlignedWithTarget() || !IsInRange(); }
    virtual void ApproachTarget();
    // An attack from its first move to the last.
    virtual Routine Attack() {
        return PlayAttack("Attack", [this] { AttackEvent(); });
    }
    virtual void AttackEvent();
    // Whether it appears again beside the player when he has left it far behind.
    virtual bool CanTeleport() const { return true; }
    // How near to him it is then, at the least and at the most.
    virtual Vec GetTeleportDistance() const;
    // Comes up again at another place, in the same life.
    virtual void TelePort(Point position);
    // Whether it steps back, while it is free, from a hero whom it is pushed onto. Who only runs past him does not.
    virtual bool ShouldStepBack() const { return true; }
    // One such step. Whoever is busy for long takes it by itself.
    void StepBackFromHero();

    // It has just lost health, perhaps the last.
    virtual void OnDamaged() {}

    // What happens at the end of its life, in this order.
    // Takes away what hangs on it, however it ends.
    virtual void CleanUp() {}
    // What falls to the ground: a kill brings more than what it always leaves.
    virtual void DropLoot(bool isKilled);
    // What its kind leaves behind, however it ends: a bomb, a pool.
    virtual void SpawnRemains() {}
    // Lets out whom it has carried, if it was killed.
    virtual void ReleaseCarriedEnemies(Human* killer) {}
    virtual void PostDeath(EnemyDieData death);
    // What it does in the middle of its death animation, where that has an "attack", or at its end.
    virtual void OnDeathAnimationEvent() {}

    // Somebody has run into it.
    virtual void OnCollision(Collider& other) {}

    // Plays a move from its beginning to its end; the blow falls when the animation says so.
    Routine PlayAttack(std::string animation, std::function<void()> onStrike);
    // Does something from beginning to end, and nothing else meanwhile. It waits while a boss is announced, and ends
    // with its enemy's life.
    void RunAction(Routine action);
    // Does something beside whatever else it does, until that is over or it dies. What is to outlive it goes by Run.
    void RunParallelAction(Routine action);
    // Ends its own life with that move: it gets away, or blows itself up. That is told as a death; whoever has hastened
    // it is credited.
    void EndOwnLife(std::string animation, Human* killer = nullptr);
    bool IsBusy() const { return acting.IsRunning(); }
    // From now on it can touch and be hurt.
    void StartFighting();
    // Whether there is anything of it that others could touch.
    void SetTangible(bool enabled);
    // Nothing of it is seen any more, nor touched.
    void Hide();
    // Neither ice nor stars take hold of it until the hold is given back.
    Hold BlockFreezeAndStun() { return unstoppable.Acquire(); }

    // What it walks up to and strikes at: the hero, or a decoy that stands in for him.
    Point GetTargetPosition() const { return target; }
    // Where that hero himself is. Decoys mislead neither the skills of bosses who come with an event, nor who only runs
    // past him.
    Point GetHeroPosition() const;
    float GetDistanceToTarget() const { return Distance(Position(), target); }
    bool IsInRange() const { return GetDistanceToTarget() <= RangeAttack; }
    // Its last bite still keeps the hero from all that would come now.
    bool HasJustAttacked() const;
    // Whether the target is that near, or no more than so many degrees above or below its level.
    bool IsNearTarget(float maxDistance, float maxAngle = 20) const;
    // Looks at the target, unless it is frozen or stunned.
    void FaceTarget();
    // Looks at the target, and points its blows at him.
    void AimAtTarget();
    // One step that way at that share of its speed, but not past the goal, and none while it is frozen or stunned.
    // Tells how long the step was.
    float StepTowards(Point position, float speedFactor = 1);
    // Appears again beside the player if he has left it far behind.
    bool TeleportIfLeftBehind();
    // Shows a place on the ground until it is given back.
    static Object& SpawnMarker(const Template& source, Point position, float size = 1);
    // Sets off a blast of its own, or fires a shot: `power` times its damage. Fire and poison last for some seconds.
    void InitStrike(Strike& strike, float damageFactor);
    Overlap* TriggerBlast(const Template* source, Point position, float damageFactor, float size = 1,
                          float duration = 0);
    BulletEnemy* Shoot(const Template* source, Point origin, float angle, float damageFactor, float speed);

    std::string AnimDie;  // drawn for each life

private:
    enum class Phase { Appearing, Fighting, Dying };

    // How a life can end. After each `IsDead()` is true.
    enum class EndReason {
        Killed,     // whoever did it, or nobody: it counts as a kill, and brings all its loot
        ByItself,   // it got away or blew itself up, which is told, too
        Despawned,  // it was cleared away, and nobody is told
    };

    void StartAppearing();
    void EndLife(EndReason reason, Human* killer = nullptr);
    void Stop();
    Routine PlayDeath();
    // Others walk around elites and bosses.
    void AddToHeavyEnemies();
    Direction FindWayAroundEnemies(Vec goalOffset);
    Routine PlayExplosionSound(float delay);
    void SetActionsPaused(bool paused);
    void OnTouch(Collider& other);
    void OnLeave(Collider& other);
    Routine StrikeWhileTouching(Ref<Collider> other);

    Phase phase = Phase::Dying;
    Point target;
    // Whom others hold up presses on less, so that a crowd does not crush itself.
    float pushFactor = 1;
    Point lastStepOrigin;
    Vec lastStep;  // as it was meant
    Detour detour;
    double lastAttack = 0, nextHit = 0, barEnd = 0;
    RoutineHandle acting;
    std::vector<RoutineHandle> parallelActions;  // what else ends with its life
    HeldFlag unstoppable;
    Hold pose, pause;  // while a boss is announced
    std::map<Collider*, RoutineHandle> touched;
};
