#include "battle/attacks/Sword.h"

#include "battle/attacks/Blasts.h"
#include "battle/fight/Directions.h"
#include "battle/fight/Flight.h"
#include "battle/fight/Human.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

COMPONENT(Sword, Bullet)

Sword& Sword::Spawn(const Template& source, float size) {
    auto& sword = *Pool::Spawn<Sword>(source, World::GetScene());
    sword.Owner().Scale = {size, size};
    return sword;
}

void Sword::Launch(const Strike& strike, Vec offset, Ref<Collider> target, const FlightParams& params) {
    Set(strike, UnlimitedHits);
    OnDisappeared.Clear();
    ShrinkAndRelease(Owner(), params.Duration);
    Run(RunFlight(offset, target, params));
}

Routine Sword::RunFlight(Vec offset, Ref<Collider> target, FlightParams params) {
    auto* edge = Get<Area>();
    edge->SetEnabled(false);
    for (double end = Time::Now() + Ready; Time::Now() < end; co_await NextStep()) {
        if (Source) Owner().SetWorldPosition(Source->Position() + offset);
        if (target) Owner().Rotation = (target->Owner().WorldPosition() - Owner().WorldPosition()).AngleDegrees();
    }
    edge->SetEnabled(true);
    if (params.FireDamageFactor > 0) Sound::Play("SFX/Kiếm lửa, nổ kiếm lửa", Owner(), .5f);
    Sound::Play("SFX/Phi kiếm bắn ra", Owner());
    if (params.HuntsEnemies) Run(HuntEnemies(params.Speed * 3));
    else Fly(Owner().Rotation, params.Speed);

    Strike flames{.Agent = Agent, .Source = Source, .Damage = Damage, .Level = Level};
    flames.Damage.Value *= params.FireDamageFactor;
    if (params.FireDamageFactor > 0)
        LeaveFlameTrail(Owner(), *flamePrb, flames, Tuning().DistanceFireThrowKnife, 1, params.FireDuration);
    for (; params.BouncesAtViewEdge; co_await NextStep()) BounceAtViewEdge(Owner());
}

// From one enemy to the next, where they stood when it set out. With nobody left it flies on as it flew.
Routine Sword::HuntEnemies(float speed) {
    for (bool isFirst = true;; isFirst = false) {
        auto prey = FindEnemiesToHunt();
        if (prey.empty()) break;
        if (prey.size() == 1 && !isFirst) {
            co_await FlyAroundTarget(prey[0], speed);
            continue;
        }
        std::vector<Point> way;
        for (auto& one : prey) way.push_back(one->Owner().WorldPosition());
        for (Point next : way) co_await FlyToPosition(Owner(), next, speed);
    }
    FlyForward(Owner(), speed);
}

// Through a lonely enemy, and back to him or past him.
Routine Sword::FlyAroundTarget(Ref<Collider> target, float speed) {
    Point here = Owner().WorldPosition(), there = target->Owner().WorldPosition();
    co_await FlyToPosition(Owner(), there + Direction(there - here) * Wander, speed);
    while (target) {
        bool strays = MathExtension::RandomInRange(.5f);
        Point aside = Owner().WorldPosition() + GetRandomDirection() * Wander;
        co_await FlyToPosition(Owner(), strays ? aside : target->Owner().WorldPosition(), speed);
    }
}

std::vector<Ref<Collider>> Sword::FindEnemiesToHunt() const {
    if (!Source) return {};
    auto found = FindTargets(Shape::Circle(Source->Position(), Tuning().RadiusThrowKnife), Source);
    return {found.begin(), found.end()};
}
