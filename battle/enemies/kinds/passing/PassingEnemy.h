#pragma once
#include "battle/enemies/Enemy.h"

// Base class for enemies that run past the hero without fighting.
class PassingEnemy : public Enemy {
protected:
    bool CanAttack() const override { return false; }
    bool HasMove() const override { return true; }
    bool CanTeleport() const override { return false; }
    void ApproachTarget() override { RunAction(RunPastHero()); }

    // Places the enemy at an offset from the hero and turns it towards the hero's side.
    void PlaceBesideHero(float offsetX, float offsetY) {
        Owner().SetWorldPosition(GetHeroPosition() + Vec{offsetX, offsetY});
        direction = {offsetX > 0 ? -1.f : 1.f, 0};
        FaceTowards(direction.X);
    }
    // Performs one complete run past the hero.
    virtual Routine RunPastHero() = 0;
    // Moves one step forward and returns its length.
    float StepAhead() { return StepTowards(Position() + direction); }

private:
    Vec direction;
};
