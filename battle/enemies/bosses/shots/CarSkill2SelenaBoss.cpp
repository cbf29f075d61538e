#include "battle/attacks/Blasts.h"
#include "battle/enemies/BulletEnemy.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

// Something heavy that was hurled. Harmless at first, it then goes through all who stand in its way and breaks what
// can be broken, and bursts at the edge of the field.
class CarSkill2SelenaBoss : public BulletEnemy {
public:
    const Template* kaBoomPrb = nullptr;
    Area* collider = nullptr;
    float disEnableCollider = 10;  // how far it flies before it touches anything
    FIELDS(kaBoomPrb, collider, disEnableCollider)

    void HitEnter2D(Collider& other) override {
        if (other.Layer.Intersects({LayerInt::Blur, LayerInt::Bound})) Explode();
        else if (auto* prop = other.Owner().FindInParents<IBreak>()) prop->OnBreak(Damage);
        else ApplyTo(other, Owner().WorldPosition());
    }

protected:
    void OnEnable() override {
        collider->SetEnabled(false);
        start.reset();
    }
    void Update() override {
        Point here = Owner().WorldPosition();
        if (!start) start = here;
        if (Distance(here, *start) >= disEnableCollider) collider->SetEnabled(true);
    }

private:
    void Explode() {
        SpawnBlast(*kaBoomPrb, Owner().WorldPosition(), *this);
        ::Sound::Play("Explosion", Owner());
        Pool::Release(Owner());
    }

    std::optional<Point> start;  // known once it has been put there
};
COMPONENT(CarSkill2SelenaBoss, BulletEnemy)
