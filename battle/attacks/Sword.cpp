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

Sword& Sword::Spawn(const Template& swordTemplate, float size) {
    auto& sword = *Pool::Spawn<Sword>(swordTemplate, World::GetScene());
    sword.Owner().Scale = {size, size};
    return sword;
}

void Sword::Launch(const Strike& strike, Vec startOffset, Ref<Collider> target, const FlightParams& params) {
    Set(strike, UnlimitedHits);
    OnDisappeared.Clear();
    ShrinkAndRelease(Owner(), params.Duration);
    Run(RunFlight(startOffset, target, params));
}

Routine Sword::RunFlight(Vec offset, Ref<Collider> target, FlightParams params) {
    auto* hitArea = GetComponent<Area>();
    hitArea->SetEnabled(false);
    const double launchTime = Time::Now() + Ready;
    while (Time::Now() < launchTime) {
        if (Source) Owner().SetWorldPosition(Source->Position() + offset);
        if (target) Owner().Rotation = (target->Owner().WorldPosition() - Owner().WorldPosition()).AngleDegrees();
        co_await NextStep();
    }
    hitArea->SetEnabled(true);
    if (params.FireDamageFactor > 0) Sound::Play("SFX/Kiếm lửa, nổ kiếm lửa", Owner(), .5f);
    Sound::Play("SFX/Phi kiếm bắn ra", Owner());
    if (params.HuntsEnemies) Run(HuntEnemies(params.Speed * 3));
    else Fly(Owner().Rotation, params.Speed);

    Strike flames{.Agent = Agent, .Source = Source, .Damage = Damage, .Level = Level};
    flames.Damage.Value *= params.FireDamageFactor;
    if (params.FireDamageFactor > 0)
        LeaveFlameTrail(Owner(), *flamePrb, flames, Tuning().DistanceFireThrowKnife, 1, params.FireDuration);
    while (params.BouncesAtViewEdge) {
        BounceAtViewEdge(Owner());
        co_await NextStep();
    }
}

// Flies through the positions of all enemies in range, then searches for enemies again. Flies straight on when there
// are none.
Routine Sword::HuntEnemies(float speed) {
    bool isFirstFlight = true;
    for (;;) {
        auto targets = FindEnemiesToHunt();
        if (targets.empty()) break;
        if (targets.size() == 1 && !isFirstFlight) {
            co_await FlyThroughTargetRepeatedly(targets[0], speed);
        } else {
            std::vector<Point> positions;
            for (auto& target : targets) positions.push_back(target->Owner().WorldPosition());
            for (Point position : positions) co_await FlyToPosition(Owner(), position, speed);
        }
        isFirstFlight = false;
    }
    FlyForward(Owner(), speed);
}

// Attacks a single enemy repeatedly. After the first attack, each attack has a 50 % chance to miss.
Routine Sword::FlyThroughTargetRepeatedly(Ref<Collider> target, float speed) {
    Point start = Owner().WorldPosition();
    Point targetPosition = target->Owner().WorldPosition();
    co_await FlyToPosition(Owner(), targetPosition + Direction(targetPosition - start) * Wander, speed);
    while (target) {
        bool misses = MathExtension::RandomInRange(.5f);
        Point missPosition = Owner().WorldPosition() + GetRandomDirection() * Wander;
        co_await FlyToPosition(Owner(), misses ? missPosition : target->Owner().WorldPosition(), speed);
    }
}

std::vector<Ref<Collider>> Sword::FindEnemiesToHunt() const {
    if (!Source) return {};
    auto colliders = FindHostileFighters(Shape::MakeCircle(Source->Position(), Tuning().RadiusThrowKnife), Source);
    return {colliders.begin(), colliders.end()};
}
