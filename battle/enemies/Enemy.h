#pragma once
#include <map>

#include "battle/enemies/BulletEnemy.h"
#include "battle/enemies/EnemyDieData.h"
#include "battle/fight/Strike.h"
#include "engine/view/Particles.h"
#include "engine/world/Template.h"

// Who comes in waves: appears, walks up to the hero, bites, and hurts by touch. What one kind does beyond that stands
// in its own file.
class Enemy : public Human {
public:
    // Parts of the template.
    Overlap* attack = nullptr;   // what its bite reaches; who shoots has none
    Area* touch = nullptr;       // hurts who is in it, at once and every half second
    Particles* puff = nullptr;   // as it comes and goes
    Particles* spark = nullptr;  // where a blow lands
    FIELDS(attack, touch, puff, spark)
    ACTIONS(OnTouch, OnLeave)

    const EnemyEntity* Entity = nullptr;
    float HpBonus = 0, DmgBonus = 0;  // of its wave
    float BodyDamage = 0;
    float RangeAttack = 0;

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

    // Comes up. Nothing happens to it before that is over.
    virtual Routine Appear();
    // What it does whenever it is free: the first that fits.
    virtual void Decide();
    virtual bool CanAttack() const { return DistanceToTarget() <= RangeAttack; }
    // Whether it goes on instead of waiting where it stands.
    virtual bool HasMove() const { return DistanceToTarget() > RangeAttack; }
    virtual void Approach();
    // An attack from its first move to the last.
    virtual Routine Attack() {
        return Swing("Attack", [this] { AttackEvent(); });
    }
    virtual void AttackEvent();
    // Whether it appears again beside the player when he has left it far behind.
    virtual bool MayTelePort() const { return true; }

    // Told once for each life; `counts` for a kill.
    virtual void OnDie(bool counts) {}
    // In the middle of the death animation, where that has an "attack", or at its end.
    virtual void DeathEvent() {}
    virtual void TellDeath(const EnemyDieData& death);
    // Somebody has run into it.
    virtual void OnBump(Collider& who) {}

    // Plays a move from its beginning to its end; the blow falls when the animation says so.
    Routine Swing(std::string move, std::function<void()> blow);
    // Does something from beginning to end, and nothing else meanwhile. It stands still with its enemy and ends with
    // its life.
    void Act(Routine what);
    bool IsBusy() const { return acting.IsRunning(); }
    // From now on it can touch and be hurt.
    void BeginToFight();
    // Whether there is anything of it that others could touch.
    void SetThere(bool on);

    Point Target() const { return target; }
    float DistanceToTarget() const { return Distance(Position(), target); }
    void FaceTarget() { LookTo(target.X - Position().X); }
    // One step that way.
    void WalkTo(Point goal);
    void TelePort(Point to);
    // Appears again beside the player if he has left it far behind.
    bool CatchUp();
    // Shows a place on the ground until it is given back.
    static Object& Mark(const Template& how, Point where, float size = 1);
    // Sets off a blast of its own, or fires a shot: `power` times its damage. Fire and poison last for some seconds.
    void Arm(Strike& strike, float power);
    void Blast(const Template* what, Point where, float power, float size = 1, float seconds = 0);
    BulletEnemy* Shoot(const Template* what, Point from, float degrees, float power, float speed);

    std::string AnimDie;  // drawn for each life

private:
    enum class Phase { Appears, Fights, Dies };

    void Come();
    Routine Dying();
    bool End();
    void GiveWay();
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
