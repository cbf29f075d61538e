#pragma once
#include "battle/enemies/Enemy.h"

// An enemy that carries pizzas across the map in a straight line. It damages the hero only by contact, and drops the
// pizzas when killed.
class EnemyBattleFood : public Enemy {
public:
    static constexpr float HalfWidth = 1.2f;  // half of the large enemy's width, in units

    // Makes the enemy walk from `fromX` to `toX`. It moves faster outside of this range, and disappears when it has
    // left the screen.
    void SetWalkRange(float fromX, float toX);
    // Pushes the enemy only horizontally, so that it stays in its lane.
    void ExplosionForce(const ExplosionForceData& force) override;

protected:
    void StartNewLife() override;
    // Returns the number of pizzas that the enemy drops when killed. The list has one number for each difficulty.
    virtual const std::vector<int>& GetPizzaCounts() const = 0;

private:
    struct WalkRange {
        float StartX, EndX;
        float Direction;  // 1 = right, -1 = left
    };
    Routine PlaySpawnAnimation() override;
    void StartNextAction() override;
    void WalkOneStep(const WalkRange& range);
    bool ShouldStepBackFromTarget() const override { return false; }
    void DropLootForKill() override;
    bool IsOnScreen() const;
    void Disappear();

    std::optional<WalkRange> walkRange;  // empty until SetWalkRange() is called
};
