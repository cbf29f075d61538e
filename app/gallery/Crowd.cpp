/*
 * Fills the scene Crowd with enemies, shots and orbs at random places. The shots return to their
 * start and found orbs are moved rather than removed, so neither kind is used up here.
 */
#include "app/gallery/Crowd.h"

#include "engine/Chance.h"
#include "engine/Physics.h"
#include "engine/Pool.h"
#include "engine/Scene.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "engine/World.h"

namespace {
// Flies straight on, and begins anew once it is far away.
class Shot : public Component {
public:
    float Speed = 10;
    FIELDS(Speed)

private:
    void OnStart() override { from = Owner().Position; }
    void Update() override {
        Owner().Position += Direction::FromDegrees(Owner().Rotation) * (Speed * Time::Delta());
        if (Distance(from, Owner().Position) > 12) Owner().Position = from;
    }
    Point from;
};
COMPONENT(Shot)

// Puts the orbs that it comes across somewhere else.
class Finder : public Component {
public:
    ACTIONS(OnFound)
    void OnFound(Collider& orb) { orb.Owner().Position += Direction(WorldChance().InCircle()) * 8; }
};
COMPONENT(Finder)

void Strew(const char* name, int count) {
    for (int i = 0; i < count; i++) {
        Object& o = Pool::Spawn(*Template::Find(name), World::Scene());
        // The square root makes the area grow with the count, which keeps the density even: 100
        // objects are scaled by 10, and 400 by 20.
        o.Position = Point{} + WorldChance().InCircle() * std::sqrt(float(count));
        o.Rotation = 360 * WorldChance().Fraction();
    }
}
}  // namespace

void BeginCrowd(int enemies) {
    Scenes::Load("Crowd");
    World::Step();
    Strew("Crowd/Enemy", enemies);
    // Integer division rounds down: 100 enemies bring 33 shots, and fewer than 3 bring none.
    Strew("Crowd/Shot", enemies / 3);
    Strew("Crowd/Orb", enemies);
}
