#include "battle/enemies/BulletEnemy.h"
#include "battle/fight/Flight.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "framework/Events.h"

// The web over a caught hero. Disappears when the hero dies, because a revived hero is free.
class SpiderWebSlowVisual : public Component {
    void OnWake() override { Listen(On::DieHero, &SpiderWebSlowVisual::OnHeroDied); }
    void OnHeroDied() {
        if (IsActive()) Pool::Release(Owner());
    }
};
COMPONENT(SpiderWebSlowVisual);

// A web that stops its target for a while.
class BulletSpiderWeb : public BulletEnemy {
public:
    const Template* webVisual = nullptr;  // shown over the target
    FIELDS(webVisual)

    void HitEnter2D(Collider& touchedTarget) override {
        Object& web = Pool::Spawn(*webVisual, World::GetScene());
        FollowObject(web, touchedTarget.Owner());
        Pool::ReleaseAfter(web, Slow.Duration);
        BulletEnemy::HitEnter2D(touchedTarget);
    }
};
COMPONENT(BulletSpiderWeb, BulletEnemy);
