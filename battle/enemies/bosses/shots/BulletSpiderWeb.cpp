#include "battle/enemies/BulletEnemy.h"
#include "battle/fight/Flight.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

// A web that stops its target for a while.
class BulletSpiderWeb : public BulletEnemy {
public:
    const Template* webVisual = nullptr;  // shown over the target
    FIELDS(webVisual)

    void HitEnter2D(Collider& touchedTarget) override {
        Object& web = Pool::Spawn(*webVisual, World::GetScene());
        FollowObject(web, touchedTarget.Owner());
        Pool::ReleaseAfter(web, Slow.Duration);
        RunEveryStep(web, [&web, target = Ref(touchedTarget)] {
            const bool isTargetDead = !target || !target->IsActive();
            if (isTargetDead) Pool::Release(web);  // a revived hero is free
        });
        BulletEnemy::HitEnter2D(touchedTarget);
    }
};
COMPONENT(BulletSpiderWeb, BulletEnemy);
