#include "battle/enemies/Enemy.h"
#include "battle/enemies/TNT.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// An enemy that leaves a bomb when it dies.
class EnemyHeadBomb : public Enemy {
public:
    const Template* bombPrefab = nullptr;
    FIELDS(bombPrefab)

protected:
    void SpawnRemains() override {
        const GameConfig& config = Tuning();
        TNT& bomb = *Pool::Spawn<TNT>(*bombPrefab, World::GetScene());
        bomb.Owner().SetWorldPosition(Position());
        bomb.Owner().Scale = Vec{1, 1} * config.EnemyHeadBomb_SizeBombObjectMul;
        InitStrike(bomb, config.EnemyHeadBomb_DmgExplodeBombMul);
        bomb.StartFuse(config.EnemyHeadBomb_DurationBombExplode, config.EnemyHeadBomb_SizeExplodeBombMul);
        DropToGround(bomb.Owner());
    }

private:
    static void DropToGround(Object& bomb) {
        constexpr float maxOffsetY = 1, jumpHeight = 2;
        constexpr float duration = .5f;  // seconds
        const Vec offset{0, MathExtension::Random(-maxOffsetY, maxOffsetY)};
        JumpTo(bomb, bomb.Position + offset, jumpHeight, /*jumps=*/1, {.Seconds = duration, .Curve = Ease::Linear});
    }
};
COMPONENT(EnemyHeadBomb, Enemy);
