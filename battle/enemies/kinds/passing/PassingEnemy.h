#pragma once
#include "battle/enemies/Enemy.h"

// Base class for enemies that run past the hero without fighting.
class PassingEnemy : public Enemy {
protected:
    bool CanAttack() const override { return false; }
    bool HasMove() const override { return true; }
    bool CanTeleport() const override { return false; }
    void ApproachTarget() override { RunAction(RunPastHero()); }

    // Places the enemy at an offset from the hero and turns it towards the hero.
    void PlaceBesideHero(float offsetX, float offsetY) {
        Owner().SetWorldPosition(GetHeroPosition() + Vec{offsetX, offsetY});
        direction = {offsetX > 0 ? -1.f : 1.f, 0};
        FaceTowards(direction.X);
    }
    // Performs one complete run past the hero.
    virtual Routine RunPastHero() = 0;
    // Moves the enemy forward for one update and returns the distance.
    float StepForward() { return StepTowards(Position() + direction); }

private:
    Vec direction;
};
