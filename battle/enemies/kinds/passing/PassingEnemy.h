#pragma once
#include "battle/enemies/Enemy.h"

// Runs past the hero and fights nobody.
class PassingEnemy : public Enemy {
protected:
    bool CanAttack() const override { return false; }
    bool HasMove() const override { return true; }
    bool MayTelePort() const override { return false; }
    void Approach() override { Act(Pass()); }

    // Enters on one side of the hero, and is on its way to the other.
    void Enter(float aside, float above) {
        Owner().SetWorldPosition(Prey() + Vec{aside, above});
        ahead = {aside > 0 ? -1.f : 1.f, 0};
        LookTo(ahead.X);
    }
    // Its way across, from beginning to end.
    virtual Routine Pass() = 0;
    // One step ahead; tells how long that was.
    float RunOn() { return WalkTo(Position() + ahead); }

private:
    Vec ahead;
};
