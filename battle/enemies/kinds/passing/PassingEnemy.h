#pragma once
#include "battle/enemies/Enemy.h"

// Runs past the hero and fights nobody.
class PassingEnemy : public Enemy {
protected:
    bool CanAttack() const override { return false; }
    bool HasMove() const override { return true; }
    bool CanTeleport() const override { return false; }
    void ApproachTarget() override { RunAction(RunPastHero()); }

    // Enters on one side of the hero, and is on its way to the other.
    void PlaceBesideHero(float offsetX, float offsetY) {
        Owner().SetWorldPosition(GetHeroPosition() + Vec{offsetX, offsetY});
        direction = {offsetX > 0 ? -1.f : 1.f, 0};
        FaceTowards(direction.X);
    }
    // Its way across, from beginning to end.
    virtual Routine RunPastHero() = 0;
    // One step ahead; tells how long that was.
    float StepAhead() { return StepTowards(Position() + direction); }

private:
    Vec direction;
};
