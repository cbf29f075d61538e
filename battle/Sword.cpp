#include "battle/Sword.h"

#include "battle/Burst.h"
#include "battle/Flight.h"
#include "battle/Human.h"
#include "engine/Camera.h"
#include "engine/Pool.h"
#include "engine/Time.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

COMPONENT(Sword, Bullet)

void Sword::Draw(const Strike& strike, Vec beside, Ref<Collider> target, const Flight& how) {
    Set(strike, Everybody);
    Pool::GiveBack(Owner(), how.Seconds);
    Run(Course(beside, target, how));
}

Routine Sword::Course(Vec beside, Ref<Collider> target, Flight how) {
    auto* edge = Get<Area>();
    edge->SetEnabled(false);
    for (double end = Time::Now() + Ready; Time::Now() < end; co_await NextStep()) {
        if (Source) Owner().SetWorldPosition(Source->Position() + beside);
        if (target) Owner().Rotation = (target->Owner().WorldPosition() - Owner().WorldPosition()).Degrees();
    }
    edge->SetEnabled(true);
    if (how.Hunts) Run(Hunt(how.Speed * 3));
    else Fly(Owner().Rotation, how.Speed);

    Strike flames{.Agent = Agent, .Source = Source, .Damage = Damage};
    flames.Damage.Value *= how.Fire;
    for (Point last = Owner().WorldPosition();; co_await NextStep()) {
        if (how.Bounces) Bounce();
        Point here = Owner().WorldPosition();
        if (how.Fire <= 0 || Distance(here, last) < Tuning().DistanceFireThrowKnife) continue;
        Ignite(*flamePrb, last = here, flames, Owner().Scale.X, how.FireSeconds);
    }
}

Routine Sword::Hunt(float speed) {
    for (;; co_await NextStep()) {
        Point here = Owner().WorldPosition(), home = Source ? Source->Position() : here;
        std::vector<Point> way;
        for (Collider* c : FindTargets(Shape::Circle(home, Tuning().RadiusThrowKnife), Source))
            way.push_back(c->Owner().WorldPosition());
        if (way.empty()) way = {home + Direction::FromDegrees(MathExtension::Random(0.f, 360.f)) * Wander};
        else if (way.size() == 1) way[0] += Direction(way[0] - here) * Wander;  // and back through him the next time
        for (Point next : way) co_await FlyTo(Owner(), next, speed);
    }
}

void Sword::Bounce() {
    if (!Camera::S()) return;
    Rect seen = Camera::S()->Seen();
    Point here = Owner().WorldPosition();
    Vec way = Direction::FromDegrees(Owner().Rotation);
    if (here.X < seen.X ? way.X < 0 : here.X > seen.Right() && way.X > 0) way.X = -way.X;
    if (here.Y < seen.Y ? way.Y < 0 : here.Y > seen.Bottom() && way.Y > 0) way.Y = -way.Y;
    Owner().Rotation = way.Degrees();
}
