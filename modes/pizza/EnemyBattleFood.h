#pragma once
#include "battle/enemies/Enemy.h"

// Who carries pizza across the field. It walks straight along its lane whatever the hero does, hurts him by touch
// only, and drops its load when it is killed.
class EnemyBattleFood : public Enemy {
public:
    static constexpr float HalfWidth = 1.2f;  // of the big one, to each side

    // It walks level from one x to the other, and hurries on its way there and away, which wide windows show. It is
    // gone once it is past and out of sight. Until it is told, it stands.
    void SetMove(float fromX, float toX);
    // Blasts throw it on or back, but never off its lane: the hero could not follow.
    void ExplosionForce(const ExplosionForceData& force) override;

protected:
    // How many pizzas it carries at each difficulty.
    virtual const std::vector<int>& GetPizzaCounts() const = 0;

private:
    Routine Appear() override;
    void ChooseAction() override;
    bool ShouldStepBack() const override { return false; }
    void DropLoot(bool isKilled) override;
    void Disappear();

    float startX = 0, endX = 0;
    float direction = 0;  // 1 to the right, -1 to the left
};
