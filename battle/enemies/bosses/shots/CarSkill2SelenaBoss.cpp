#include "battle/attacks/Blasts.h"
#include "battle/enemies/BulletEnemy.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

// The large mirror that the boss Selena throws. It damages all targets and breaks all props on its way, and explodes at
// the edge of the field. It is harmless at the start of its flight.
class CarSkill2SelenaBoss : public BulletEnemy {
public:
    const Template* kaBoomPrb = nullptr;
    Area* collider = nullptr;
    float disEnableCollider = 10;  // distance after which the mirror can hit something
    FIELDS(kaBoomPrb, collider, disEnableCollider)

    void HitEnter2D(Collider& touchedTarget) override {
        const bool isEdgeOfField = touchedTarget.Layer.Intersects({LayerInt::Blur, LayerInt::Bound});
        if (isEdgeOfField) Explode();
        else if (auto* prop = touchedTarget.Owner().FindComponentInParents<IBreak>()) prop->OnBreak(Damage);
        else ApplyTo(touchedTarget, Owner().WorldPosition());
    }

protected:
    void OnEnable() override {
        collider->SetEnabled(false);
        start.reset();
    }
    void Update() override {
        const Point position = Owner().WorldPosition();
        if (!start) start = position;
        if (Distance(position, *start) >= disEnableCollider) collider->SetEnabled(true);
    }

private:
    void Explode() {
        SpawnBlast(*kaBoomPrb, Owner().WorldPosition(), *this);
        ::Sound::Play("Explosion", Owner());
        Pool::Release(Owner());
    }

    std::optional<Point> start;  // set in the first update of each flight
};
COMPONENT(CarSkill2SelenaBoss, BulletEnemy);
