#include "battle/enemies/Enemy.h"
#include "battle/enemies/TNT.h"
#include "battle/enemies/Warning.h"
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
        const float fuseTime = config.EnemyHeadBomb_DurationBombExplode;
        const float blastSize = config.EnemyHeadBomb_SizeExplodeBombMul;
        bomb.StartFuse(fuseTime, blastSize);
        const Point landingPosition = DropToGround(bomb.Owner());
        Pool::ReleaseAfter(Warning::MarkBlast(*bomb.blast, landingPosition, blastSize, fuseTime), fuseTime);
    }

private:
    // Returns the position on which the bomb lands.
    static Point DropToGround(Object& bomb) {
        constexpr float maxOffsetY = 1, jumpHeight = 2;
        constexpr float duration = .5f;  // seconds
        const Vec offset{0, MathExtension::Random(-maxOffsetY, maxOffsetY)};
        const Point landingPosition = bomb.Position + offset;
        JumpTo(bomb, landingPosition, jumpHeight, /*jumps=*/1, {.Seconds = duration, .Curve = Ease::Linear});
        return landingPosition;
    }
};
COMPONENT(EnemyHeadBomb, Enemy);
