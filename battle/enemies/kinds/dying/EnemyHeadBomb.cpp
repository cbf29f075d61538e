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
        auto* bomb = Pool::Spawn<TNT>(*bombPrefab, World::GetScene());
        Object& bombObject = bomb->Owner();
        bombObject.SetWorldPosition(Position());
        bombObject.Scale = Vec{1, 1} * config.EnemyHeadBomb_SizeBombObjectMul;
        InitStrike(*bomb, config.EnemyHeadBomb_DmgExplodeBombMul);
        bomb->Set(config.EnemyHeadBomb_DurationBombExplode, config.EnemyHeadBomb_SizeExplodeBombMul);
        JumpTo(bombObject, bombObject.Position + Vec{0, MathExtension::Random(-1.f, 1.f)}, 2, 1,
               {.Seconds = .5f, .Curve = Ease::Linear});
    }
};
COMPONENT(EnemyHeadBomb, Enemy)
