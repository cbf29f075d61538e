#include "battle/attacks/Sword.h"

#include "battle/attacks/Burst.h"
#include "battle/fight/Flight.h"
#include "battle/fight/Human.h"
#include "battle/fight/Ways.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

COMPONENT(Sword, Bullet)

Sword& Sword::Load(const Template& looks, float size) {
    auto& sword = *Pool::Spawn<Sword>(looks, World::GetScene());
    sword.Owner().Scale = {size, size};
    return sword;
}

void Sword::Draw(const Strike& strike, Vec beside, Ref<Collider> target, const Flight& how) {
    Set(strike, Everybody);
    Gone.Clear();
    EbbAway(Owner(), how.Seconds);
    Run(Course(beside, target, how));
}

Routine Sword::Course(Vec beside, Ref<Collider> target, Flight how) {
    auto* edge = Get<Area>();
    edge->SetEnabled(false);
    for (double end = Time::Now() + Ready; Time::Now() < end; co_await NextStep()) {
        if (Source) Owner().SetWorldPosition(Source->Position() + beside);
        if (target) Owner().Rotation = (target->Owner().WorldPosition() - Owner().WorldPosition()).AngleDegrees();
    }
    edge->SetEnabled(true);
    if (how.Fire > 0) Sound::Play("SFX/Kiếm lửa, nổ kiếm lửa", Owner(), .5f);
    Sound::Play("SFX/Phi kiếm bắn ra", Owner());
    if (how.Hunts) Run(Hunt(how.Speed * 3));
    else Fly(Owner().Rotation, how.Speed);

    Strike flames{.Agent = Agent, .Source = Source, .Damage = Damage, .Level = Level};
    flames.Damage.Value *= how.Fire;
    if (how.Fire > 0) IgniteBehind(Owner(), *flamePrb, flames, Tuning().DistanceFireThrowKnife, 1, how.FireSeconds);
    for (; how.Bounces; co_await NextStep()) BounceInView(Owner());
}

// From one enemy to the next, where they stood when it set out. With nobody left it flies on as it flew.
Routine Sword::Hunt(float speed) {
    for (bool isFirst = true;; isFirst = false) {
        auto prey = Prey();
        if (prey.empty()) break;
        if (prey.size() == 1 && !isFirst) {
            co_await Circle(prey[0], speed);
            continue;
        }
        std::vector<Point> way;
        for (auto& one : prey) way.push_back(one->Owner().WorldPosition());
        for (Point next : way) co_await FlyTo(Owner(), next, speed);
    }
    FlyAhead(Owner(), speed);
}

// Through a lonely enemy, and back to him or past him.
Routine Sword::Circle(Ref<Collider> prey, float speed) {
    Point here = Owner().WorldPosition(), there = prey->Owner().WorldPosition();
    co_await FlyTo(Owner(), there + Direction(there - here) * Wander, speed);
    while (prey) {
        bool strays = MathExtension::RandomInRange(.5f);
        Point aside = Owner().WorldPosition() + AnyWay() * Wander;
        co_await FlyTo(Owner(), strays ? aside : prey->Owner().WorldPosition(), speed);
    }
}

std::vector<Ref<Collider>> Sword::Prey() const {
    if (!Source) return {};
    auto found = FindTargets(Shape::Circle(Source->Position(), Tuning().RadiusThrowKnife), Source);
    return {found.begin(), found.end()};
}
