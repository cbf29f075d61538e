#pragma once
#include <map>

#include "battle/Strike.h"
#include "battle/enemies/EnemyDieData.h"
#include "battle/enemies/Skill.h"

// Who comes in waves: appears, walks up to the hero, bites, and hurts by touch. What one kind does beyond that stands
// in its own file.
class Enemy : public Human {
public:
    // Parts of the template.
    Overlap* attack = nullptr;  // what its bite reaches; who shoots has none
    Area* touch = nullptr;      // hurts who is in it, at once and every half second
    FIELDS(attack, touch)
    ACTIONS(OnTouch, OnLeave)

    const EnemyEntity* Entity = nullptr;
    float HpBonus = 0, DmgBonus = 0;  // of its wave
    float BodyDamage = 0;

    // Begins a new life. Nobody can touch or hurt it before it has appeared.
    void Set() override;
    // It has appeared and lives.
    bool IsFighting() const { return phase == Phase::Fights; }

    void Hit(DamageData damage) override;
    void Freeze(const IceData& ice) override;
    void Stun(const StunData& stun) override;
    void Burn(const BurnData& burn) override;

    // Ends its life as a kill, which is announced and counts. Nobody is credited if it does so itself.
    void Die(Human* killer);
    // Ends its life quietly.
    void Leave();

protected:
    void GetData() override;
    void Update() override;

    // What it does whenever it is free: the first that fits.
    virtual void Decide();
    virtual bool CanAttack() const;
    virtual void Approach();
    // An attack from its first move to the last. It strikes when the animation says so.
    virtual Routine Attack();
    virtual void AttackEvent();
    // Far behind the player it appears again beside him.
    virtual bool MayTelePort() const { return true; }
    void TelePort(Point to);

    // Told once for each life; `counts` for a kill.
    virtual void OnDie(bool counts) {}
    // In the middle of the death animation, when that has an "attack", or at its end.
    virtual void DeathEvent() {}
    virtual void TellDeath(const EnemyDieData& death);

    // Does something from beginning to end, and nothing else meanwhile. It stands still with its enemy and ends with
    // its life.
    void Act(Routine what);
    bool IsBusy() const { return acting.IsRunning(); }
    // Beside the bite. Of those that are ready the last one comes first.
    std::vector<Skill> Skills;

    Point Target() const { return target; }
    float DistanceToTarget() const { return Distance(Position(), target); }
    void FaceTarget() { LookTo(target.X - Position().X); }
    void WalkTo(Point goal);
    // Fires a blast of its own somewhere: `power` times its damage.
    Overlap* Blast(const Template* what, Point where, float power, float size = 1);

    std::string AnimDie;  // drawn for each life

private:
    enum class Phase { Appears, Fights, Dies };

    Routine Appear();
    Routine Perform(int skill);
    Routine Dying();
    bool End();
    void SetThere(bool on);
    void HoldStill(bool on);
    void OnTouch(Collider& who);
    void OnLeave(Collider& who);
    Routine Touching(Ref<Collider> who);

    Phase phase = Phase::Dies;
    Point target;
    double nextAttack = 0, nextHit = 0, barEnd = 0;
    RoutineHandle acting;
    Hold pose, pause;  // while it holds still
    std::map<Collider*, RoutineHandle> touched;
};
